/*
 * Plays one pooled effect from its EffectLook. Init places and activates it, Run starts the clock
 * and sets off the wave and the cell lights, and Update then advances time and throws the bursts
 * that are due. Draw evaluates each light at the current time. Release makes it available again;
 * between Release and the next Run, running is null and nothing is updated or drawn.
 */
using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// Plays one explosion or hit as its look says: lights that swell and fade, sparks, a wave through the pieces, lit cells.
public sealed class ExplosionAnim(EffectLook look) : Drawable, IPoolAnimation, IUpdated
{
    [Inject] readonly Board board = null!;
    [Inject] readonly Pictures pictures = null!;

    Sprite[] sprites = [];
    Match3AnimationContext? running;
    /// <summary>
    /// Time is in seconds of the look and already scaled by speed, so the curves and bursts need no
    /// scaling of their own.
    /// </summary>
    float time, speed = 1;
    int burstsDone;

    public AnimationId Id => look.Id;

    /// At the speed it was drawn for.
    public float AnimationLength { get; } = look.Length;
    public bool IsAvailable => running is null;

    protected override void Created()
    {
        SortingOrder = BoardOrder.Explosions;
        // Keeps the order of look.Lights, as Draw pairs the two by index.
        sprites = [.. look.Lights.Select(light => pictures[light.Picture])];
    }

    public void Init(Vector3 position)
    {
        UpdatePosition(position);
        speed = board.Settings.GetParam(look.SpeedParam, 1);
        Object.Active = true;
    }

    /// <summary>
    /// The look's offset is in cells and is turned into world units here.
    /// </summary>
    public void UpdatePosition(Vector3 position) =>
        Object.WorldPosition = position with { Z = 0 } + new Vector3(look.Offset * board.Positions.CellSize, 0);

    public void Run(Match3AnimationContext context)
    {
        // As far as the pieces that it hits: its own first update comes in the next frame.
        (running, time, burstsDone) = (context, board.SeenOfNew * speed, 0);
        // Taken from the position that Init has set, with the look's offset included, so Init must
        // come before Run.
        var cell = board.Positions.GetTile(Object.WorldPosition);
        if (look.ForceExplosion is { } force)
            context.CurveFieldController.AddExplosion(cell, force);
        look.CellsHighlight?.HighlightArea(context.FieldHighlights, cell);
        Throw();
    }

    public void Release()
    {
        running = null;
        Object.Active = false;
    }

    void IPoolAnimation.Destroy() => Object.Destroy();

    public void Update()
    {
        if (running is null)
            return;
        time += Time.Delta * speed;
        Throw();
    }

    /// <summary>
    /// Throws each burst once and stops at the first that is not yet due, so the look must list
    /// them in order of time. After a long frame it catches up: from 0.05 to 0.25 it throws those
    /// at 0.1 and 0.2 together.
    /// </summary>
    void Throw()
    {
        for (; burstsDone < look.Bursts.Length && look.Bursts[burstsDone].Time <= time; burstsDone++)
        {
            var burst = look.Bursts[burstsDone];
            if (burst.Sparks != null)
                running!.Sparks.Emit(burst.Sparks, burst.Number, Object.WorldPosition);
            if (burst.Shake > 0)
                running!.Camera?.Shake(burst.Shake);
        }
    }

    protected override Texture? MainTexture => sprites.Length > 0 ? sprites[0].Texture : null;

    protected override void Draw(DrawList list)
    {
        if (running is null)
            return;
        var place = Object.WorldPosition;
        for (var i = 0; i < sprites.Length; i++)
        {
            var light = look.Lights[i];
            var opacity = light.Opacity.Evaluate(time);
            var size = light.Size.Evaluate(time);
            // The test on the start keeps a light hidden before its size curve begins, whatever
            // the curve yields there.
            if (opacity <= 0 || size <= 0 || time < light.Size.Start)
                continue;
            // Stretched before it is turned, so the long side turns along with the light.
            var matrix = Matrix3x2.CreateScale(size * light.Stretch, size) * Matrix3x2.CreateRotation(float.DegreesToRadians(light.Angle + light.Turn * time));
            (matrix.M31, matrix.M32) = (place.X, place.Y);
            list.Use(sprites[i].Texture, Material, Own);
            list.Quad(matrix, Rect.Around(Vector2.Zero, Vector2.One), sprites[i].Picture, new Look(light.Tint.WithAlpha(opacity)) { Glow = light.Glow });
        }
    }
}
