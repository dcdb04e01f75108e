/*
 * Opens a map with a panel of buttons that drive one inhabitant by hand. The fields of Person hold
 * the button texts and the values one can edit, and each attribute names the method its button
 * runs. A press looks up the person by the name in the Show field, then passes on the value of its
 * own field. Since nothing is remembered between presses, the buttons can be used in any order.
 */
using System.Numerics;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Gallery.Diagnostics;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Map;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Npcs;
using Cloudlift.Game.Map.Screen;

namespace Cloudlift.Gallery.Pages;

/// Somebody of the island does what one presses, with what stands in the fields.
public sealed class PeopleButtons : IGalleryPage
{
    [Inject] readonly AssetStore assets = null!;

    public float SecondsToPicture => 4;

    public IEnumerable<SceneObject> Build()
    {
        yield return DialogsController.Build();
        yield return new SceneObject("Map", new LevelController(GameLevelSettings.Parse(assets.Content.ReadText("map/Kettle.json"), "map/Kettle.json")), new WithoutTalks(), new Person());
    }

    sealed class Person : Component
    {
        [Inject] readonly NpcHub npcHub = null!;
        [Inject] readonly IGamePopUps popUps = null!;
        [Inject] readonly LevelController level = null!;

        /// <summary>
        /// This name serves the other buttons too: whoever is entered here is the one that walks,
        /// turns or speaks.
        /// </summary>
        [MethodClicker(nameof(Show))] readonly MethodArgs<string> who = new() { ButtonText = "Show", Value1 = "Mara", Value1Label = "Who" };
        [MethodClicker(nameof(Hide))] readonly MethodArgs hide = new() { ButtonText = "Hide" };
        [MethodClicker(nameof(Walk))] readonly MethodArgs<Vector2> walk = new() { ButtonText = "Walk to a cell", Value1 = new(7, 7) };
        [MethodClicker(nameof(Teleport))] readonly MethodArgs<Vector2> teleport = new() { ButtonText = "Be at a cell", Value1 = new(5, 5) };
        [MethodClicker(nameof(Rotate))] readonly MethodArgs<int> rotate = new() { ButtonText = "Turn", Value1 = 180 };
        [MethodClicker(nameof(Animate))] readonly MethodArgs<string> animation = new() { ButtonText = "Do", Value1 = StandardAnimations.Sit };
        [MethodClicker(nameof(Say))] readonly MethodArgs<string> bubble = new() { ButtonText = "Say", Value1 = "Is it teatime yet?" };

        /// <summary>
        /// Looked up at each use, so a changed name counts from the next press. If nobody is found,
        /// the press does nothing.
        /// </summary>
        NpcVisual? Npc => npcHub.Find(who.Value1);

        protected override void Created()
        {
            // The panel gets a canvas of its own, with the tutorial's sorting order.
            Object.Add(new SceneObject("Buttons", new Canvas { SortingOrder = Layers.Tutorial }, MethodButtons.Build(this).Corner(Anchors.Right, 30)));
            // The map's own controls can be hidden only once the level has loaded, hence the
            // event.
            level.OnAfterLevelLoaded += level.HideHud;
        }

        void Show() => Npc?.Show();
        void Hide() => Npc?.Hide();
        /// <summary>
        /// Walking takes the cell itself, while Teleport below needs the cell's centre in world
        /// coordinates.
        /// </summary>
        void Walk() => Npc?.MoveByTile(new(CellOf(walk)), NpcLayer.Important);
        void Teleport() => Npc?.MoveImmediately(ExplorationTilePosition.CellCenterToWorld(CellOf(teleport)), NpcLayer.Important);
        void Rotate() => Npc?.Rotate(new(rotate.Value1), NpcLayer.Important);
        void Animate() => Npc?.ShowAnimation(new(animation.Value1), NpcLayer.Important);

        void Say()
        {
            // The person is looked up once and kept, because the bubble needs a pivot to hang on
            // and can't be made without one.
            if (Npc is { } npc)
                popUps.CreateTextBubble(npc.Pivot, bubble.Value1);
        }

        /// <summary>
        /// The cast cuts off the fraction and doesn't round: 7.9 becomes 7.
        /// </summary>
        static MapCell CellOf(MethodArgs<Vector2> args) => new((int)args.Value1.X, (int)args.Value1.Y);
    }
}
