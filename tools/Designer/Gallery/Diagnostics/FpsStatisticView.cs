using System.Numerics;
using System.Text;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Interface;

namespace Cloudlift.Gallery.Diagnostics;

/// The last four seconds as a line, the present at its right end: the higher, the longer a frame took. Two marks show
/// 60 and 30 frames a second where they are in sight.
public sealed class FpsStatisticView(FpsStatistic statistic, Label status) : Visual
{
    const float MaxViewTime = 4, PointSize = 2;

    static readonly float[] RefFps = [1 / 60f, 1 / 30f];

    readonly StringBuilder text = new();
    (int, int, int) told;

    public void UpdateStatistic()
    {
        // The longest frame in milliseconds, frames a second at that pace, and frames in each of the last seconds.
        var now = ((int)(statistic.MaxY * 1000), statistic.MinFps, statistic.FpsByTime.Aggregate(0, HashCode.Combine));
        if (now == told)
            return;
        told = now;
        text.Clear().Append($"{now.Item1} ms ({now.MinFps})");
        foreach (var fps in statistic.FpsByTime)
            text.Append($",{fps}");
        status.Text = text.ToString();
    }

    protected override void Draw(DrawList list, float opacity)
    {
        var (area, range) = (Area.Rect, statistic.MaxY - statistic.MinY);
        var (kx, ky) = (area.Width / MaxViewTime, range > 0 ? area.Height / range : 0);
        list.Use(Texture.White);
        foreach (var mark in RefFps)
            if (mark >= statistic.MinY && mark <= statistic.MaxY)
                Line(list, new(area.X, Height(mark)), new(area.X + area.Width, Height(mark)), new Look(Color.White.WithAlpha(0.4f)).Faded(opacity));

        var look = LookThrough(opacity);
        var before = Vector2.Zero;
        var passed = 0f;
        for (var i = 0; i < statistic.Count && (passed += statistic[i]) <= MaxViewTime; i++)
        {
            var point = new Vector2(area.X + area.Width - kx * passed, Height(statistic[i]));
            Line(list, i == 0 ? point : before, point, look);
            before = point;
        }

        float Height(float seconds) => area.Y + ky * (seconds - statistic.MinY);
    }

    void Line(DrawList list, Vector2 from, Vector2 to, in Look look)
    {
        var way = to - from;
        var place = Matrix3x2.CreateRotation(MathF.Atan2(way.Y, way.X)) * Matrix3x2.CreateTranslation(from) * Object.WorldMatrix;
        list.Quad(place, new(0, -PointSize / 2, Math.Max(PointSize, way.Length()), PointSize), new(0, 0, 1, 1), look);
    }
}
