using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Match3;

public enum PixelShapes { Square, Circle }

/// How an explosion pushes what stands around it.
public sealed class ForceExplosionAsset
{
    Cell[]? cells;

    /// How far a cell is pushed, in cells, from the moment the wave reaches it.
    public required Curve Motion { get; init; }

    public PixelShapes Shape { get; init; } = PixelShapes.Circle;
    public int Radius { get; init; } = 1;

    /// The weight beside the centre, and what is lost with each cell of distance.
    public float Power { get; init; } = 1;
    public float PowerDecrement { get; init; }

    /// Seconds until the wave starts, and for each cell of its way.
    public float StartDelay { get; init; }
    public float WaveDelay { get; init; }

    /// The cells it reaches, as steps from its centre.
    public ReadOnlySpan<Cell> Cells => cells ??= [.. Fill()];

    IEnumerable<Cell> Fill()
    {
        switch (Shape)
        {
            case PixelShapes.Square: return PixelGeometryHelper.FillSquare(Radius);
            case PixelShapes.Circle: return PixelGeometryHelper.FillCircle(Radius);
            default:
                Log.Error($"Explosion shape {Shape} in not supported or invalid.");
                return [];
        }
    }
}
