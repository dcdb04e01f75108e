using System.Numerics;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Interface;

/// Moves its area sideways when a hole of the display would cover it. Desktop windows have none;
/// simulated ones show how the interface copes.
public sealed class ScreenCutoutsPadding : Component, IUpdated
{
    Vector2 startPosition, curScreenSize;

    public bool SimulateCutouts { get; init; }

    protected override void Started() => startPosition = Area.Of(Object).Offset;

    public void Update()
    {
        if (curScreenSize == Stage.Input.ScreenSize)
            return;
        curScreenSize = Stage.Input.ScreenSize;
        if (SimulateCutouts)
            Place([new Rect(0, 100, 100, 400), new Rect(curScreenSize.X - 100, 100, 100, 400)]);
    }

    /// Only the first hole that is in the way counts.
    void Place(ReadOnlySpan<Rect> cutouts)
    {
        var area = Area.Of(Object);
        area.Offset = startPosition;
        foreach (var cutout in cutouts)
        {
            var covered = Rect.Between(area.FromScreen(cutout.Min), area.FromScreen(cutout.Max)).Intersect(area.Rect);
            if (covered.Width <= 0 || covered.Height <= 0)
                continue;
            var isLeft = cutout.X < curScreenSize.X / 2;
            area.Offset = startPosition + new Vector2(isLeft ? covered.Width : -covered.Width, 0);
            return;
        }
    }
}
