using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// A small comet that runs over the ground the way things fall, and shows itself only while it runs.
public sealed class GravityBolideView : Component, ILateUpdated
{
    /// How far the tail hangs behind, in seconds; and the size of the comet that has none, in units.
    const float Lag = 0.08f, Length = 0.65f, Width = 0.45f;

    /// It fades as its tail becomes shorter than the one, and has gone with the other.
    const float Short = 0.2f, Gone = 0.1f;

    BolideVisualFactory factory = null!;
    GravityBolide? marker;
    SpriteRenderer comet = null!;
    Vector2 head, tail;
    bool isMoving;
    float waited;

    internal static SceneObject Build(Sprite comet) => new("GravityBolide", new GravityBolideView(),
        new SpriteRenderer(comet) { SortingOrder = BoardOrder.Fixtures, Tint = Color.Parse("#d8f2ff"), Glow = 1 });

    internal void Init(BolideVisualFactory owner, GravityBolide what)
    {
        (factory, marker, head, tail, isMoving) = (owner, what, what.Position, what.Position, false);
        comet = Object.Need<SpriteRenderer>();
        Show();
    }

    public void LateUpdate()
    {
        if (marker is null)
            return;
        if (marker.IsOver)
        {
            marker = null;
            factory.Free(this);
            return;
        }
        // Where it rests it fades, though its marker may have gone home already.
        if (marker.IsMoving)
            (head, tail) = (marker.Position, isMoving ? tail : marker.Position);
        isMoving = marker.IsMoving;
        waited += Time.Delta;
        if (!Ambience.Steps(Time))
            return;
        if (tail != head)
        {
            tail = Vector2.Lerp(head, tail, MathF.Exp(-waited / Lag));
            Show();
        }
        waited = 0;
    }

    void Show()
    {
        var way = head - tail;
        var length = way.Length();
        if (length < Gone && !isMoving)
            tail = head;
        comet.Enabled = length > Gone;
        comet.Opacity = Math.Min(1, (length - Gone) / (Short - Gone));
        comet.Size = new(Length + length, Width);
        Object.Position = new(head, 0);
        Object.Rotation = MathF.Atan2(way.Y, way.X) * (180 / MathF.PI);
    }
}
