using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Ground;

namespace Cloudlift.Game.Map.Timelines;

/// A bank of clouds that rises in one piece.
sealed class SceneClouds(char region) : Track
{
    readonly SceneNumber up = new(0), opacity = new(1);
    CloudsTilemapRender.Lifted? lifted;
    float length;

    public char Region => region;
    public override float Length => length;

    public void Add(SceneLine line)
    {
        length = Math.Max(length, line.At + line.For);
        if (line.Up is { } height)
            up.Add(line, height);
        if (line.Opacity is { } share)
            opacity.Add(line, share);
    }

    public void Lift(Stage stage) => lifted ??= stage.Find<CloudsTilemapRender>()?.Lift(region);

    public override void Apply(float time, float weight) => lifted?.Show(up.At(time), opacity.At(time));

    public void End() => lifted?.Destroy();

    /// They make way as they always do, from where one looks.
    public static void Part(Stage stage, char region, Vector2 from)
    {
        var clouds = stage.SceneContainer.Get<CloudTilemapController>();
        if (clouds.Regions.FirstOrDefault(other => other.Id == region) is { IsActive: true } found)
            clouds.OpenClouds(found.Cells.MinBy(cell => Vector2.DistanceSquared(ExplorationTilePosition.CellCenterToWorld(cell), from)));
    }
}
