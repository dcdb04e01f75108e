using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;

namespace Cloudlift.Gallery.Pages;

/// Dusk over everything but a spot, as the first steps of a player use it: around things of the world and of the interface.
sealed class Spotlight : IGalleryPage
{
    [Inject] readonly Pictures pictures = null!;


    public IEnumerable<SceneObject> Build()
    {
        yield return new SceneObject("Camera", new Camera { Size = 4.5f, Background = Color.Parse("#4a6a96") });
        for (var i = 0; i < 84; i++)
            yield return new SceneObject($"Piece {i}", new SpriteRenderer(pictures[i % 5 == 0 ? "board/chip_red" : i % 3 == 0 ? "board/chip_blue" : "board/chip_green"]),
                new TouchShape(Outline.Box(default, new(1.2f)))) { Position = new(i % 12 * 1.2f - 6.6f, i / 12 * 1.2f - 3.6f, 0) };
        var button = Widgets.Button("PLAY", null, Style.Good).Corner(Anchors.BottomRight, 60);
        yield return new SceneObject("Canvas", new Canvas(), button);
        yield return new SceneObject("Lamps", new Canvas { SortingOrder = Layers.Tutorial }, TutorialProjector.Build(), TutorialProjector.Build(), new Lamps(button));
    }

    /// Two at once: each darkens what the other one lights.
    sealed class Lamps(SceneObject button) : Component
    {
        protected override void Started()
        {
            var (round, square) = (Object.Children[0].Need<TutorialProjector>(), Object.Children[1].Need<TutorialProjector>());
            round.Projector(ProjectorType.Circle, Stage.Find("Piece 28")!);
            square.Projector(ProjectorType.RoundedRect, button, new(10, 10, 10, 10));
        }
    }
}
