namespace Cloudlift.Game.Match3;

/// Lights the cells of an explosion ring by ring. Times are in seconds.
public sealed class BombExplosionCellsHighlight(BombArea area)
{
    /// The bomb's own cell darkens first, and lights up as its shadow goes.
    public bool HasShadow { get; init; } = true;
    public float ShadowDelay { get; init; }
    public float ShadowDuration { get; init; } = 0.5f;

    /// Before the first ring, and for each ring from the first one on.
    public float HighlightStartDelay { get; init; }
    public float HighlightDistanceDelay { get; init; } = 0.1f;
    public float HighlightDuration { get; init; } = 1;

    public void HighlightArea(IFieldHighlights lights, Cell centre)
    {
        foreach (var (offset, ring) in area.Cells)
            lights.Highlight(centre + offset, HighlightDuration, HighlightStartDelay + HighlightDistanceDelay * ring);
        if (!HasShadow)
            return;
        lights.Shadow(centre, ShadowDuration, ShadowDelay);
        lights.Highlight(centre, lights.FadeDuration + ShadowDuration, ShadowDuration + ShadowDelay - lights.FadeDuration);
    }
}
