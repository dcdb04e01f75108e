using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;

namespace Cloudlift.Game.Map.Windows.Collections;

/// A piece of the torn picture. What has been found flies in from beside the window, grows straight, and fits.
/// <param name="place">from the middle of the whole picture</param>
public sealed class PuzzleItem(int id, Sprite picture, Vector2 place, bool isActive) : Component
{
    /// Colours show through those that are still missing.
    const float Hides = 0.74f;

    readonly Picture puzzleIcon = new() { Sprite = picture, KeepsAspect = true, TakesPointer = false };
    readonly Shine shine = new(picture) { Color = Color.Clear };
    readonly Animator motion = new() { Unscaled = true };
    SceneObject face = null!;
    SceneObject? buyItemPanel;

    /// The collection's item that it stands for.
    public int PuzzleId => id;

    /// The player has it, though it may still be on its way.
    public bool IsActive { get; private set; } = isActive;

    /// It lies in its place.
    public bool Fits { get; private set; } = isActive;

    internal SceneObject Build(Vector2 size, SceneObject? price)
    {
        // The gap stays where it is while the piece flies in.
        face = new("Face", new Area(size.X, size.Y), new SceneObject("Picture", Area.Fill(), puzzleIcon, shine));
        CollectionTab.Show(puzzleIcon, IsActive, Hides);
        motion.Layer().State("Rest");
        motion.Layer().State("Fits", new Clip("Fits")
            .Value(light => shine.Color = Color.White.WithAlpha(light), (0, 0), (0.05f, 0.55f, Ease.Linear), (0.4f, 0, Ease.Out))
            .Scale(face, (0, 1), (0.08f, 0.95f, Ease.Out), (0.35f, 1, Ease.Overshoot))).Then("Rest");
        var piece = new SceneObject(picture.Name, new Area(size.X, size.Y), this, motion, face.At(Anchors.Center));
        buyItemPanel = price;
        if (price is not null)
            piece.Add(price.At(Anchors.Center));
        return piece.At(Anchors.Center);
    }

    internal void Spread(float apart) => Area.Of(Object).Offset = place * apart;

    internal void Arrive(float after, Action fits)
    {
        if (buyItemPanel is not null)
            buyItemPanel.Active = false;
        (IsActive, Fits) = (true, false);
        var size = Area.Of(face).Size;
        var gap = new SceneObject("Gap", new Area(size.X, size.Y),
            new Picture { Sprite = picture, KeepsAspect = true, TakesPointer = false, Fill = Style.PaleInk.WithAlpha(Hides), Color = Color.White.WithAlpha(0.35f) });
        Object.Add(gap.At(Anchors.Center));
        gap.MoveToFirst();
        Object.MoveToLast();
        CollectionTab.Show(puzzleIcon, isThere: true);
        face.Add(new Arrival(new(900 - place.X, 260), new(-60, 150), after, () =>
        {
            gap.Destroy();
            Fits = true;
            motion.Play("Fits");
            Object.Add(Burst.Of(16, size.X * 0.6f).At(Anchors.Center));
            fits();
        }));
    }
}
