namespace Cloudlift.Game.Match3;

/// Light and shadow that pass over the ground of single cells. Times are in seconds.
public interface IFieldHighlights
{
    /// How long a light takes to come, and to go.
    float FadeDuration { get; }

    void Highlight(Cell cell, float duration, float delay);
    void Shadow(Cell cell, float duration, float delay);
}
