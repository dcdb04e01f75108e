namespace Cloudlift.Game.Match3;

/// Where one to three goals stand beside each other in a window.
public static class GoalsPositionHelper
{
    public const int EnterLevelGoals = 0, LoseBubbleGoals = 1, FieldGoals = 2;

    /// The places of three goals, the middle one also for a single goal; then those of two.
    static readonly float[][] Layouts =
    [
        [-144.9f, 0, 144.9f, -90.8f, 90.8f],
        [-108.4f, -8.3f, 92, -73.7f, 43.5f],
        [100, 15, -70, 76.3f, -54.3f],
    ];

    /// Zeros for more goals than any layout has.
    public static float[] GetLevelGoals(int count, int id)
    {
        if (id < 0 || id >= Layouts.Length)
            throw new ArgumentOutOfRangeException(nameof(id), "Goals id must be in range [0..2]");
        var layout = Layouts[id];
        return count switch
        {
            1 => layout[1..2],
            2 => layout[3..],
            3 => layout[..3],
            _ => new float[count],
        };
    }
}
