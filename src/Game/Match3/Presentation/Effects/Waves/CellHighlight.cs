using Cloudlift.Engine.Drawing;

namespace Cloudlift.Game.Match3;

/// All that shines on one cell, blended into one colour. What came last counts first.
sealed class CellHighlight
{
    readonly record struct HighlightTween(Color Color, double StartTime, double EndTime)
    {
        /// The rise comes first: what is too short for both rises to its end.
        public float Evaluate(double now, float fade)
        {
            if (now < StartTime || now > EndTime)
                return 0;
            var (since, left) = ((float)(now - StartTime), (float)(EndTime - now));
            return since < fade ? since / fade : left < fade ? left / fade : 1;
        }
    }

    readonly List<HighlightTween> tweens = [];

    public Color Color { get; private set; }

    public void Play(Color color, double start, float duration) => tweens.Add(new(color, start, start + duration));

    /// False once nothing shines here any more.
    public bool Update(double now, float fade)
    {
        for (var i = tweens.Count - 1; i >= 0; i--)
            if (tweens[i].EndTime < now)
            {
                tweens[i] = tweens[^1];
                tweens.RemoveAt(tweens.Count - 1);
            }
        Color = Blend(now, fade);
        return tweens.Count > 0;
    }

    Color Blend(double now, float fade)
    {
        var (sum, alpha, total, count) = (new Color(0, 0, 0), 0f, 0f, 0);
        for (var i = tweens.Count - 1; i >= 0; i--)
        {
            var weight = tweens[i].Evaluate(now, fade);
            if (weight <= 0)
                continue;
            var color = tweens[i].Color;
            sum = new(sum.R + color.R, sum.G + color.G, sum.B + color.B);
            alpha += weight * color.A;
            total += weight;
            count++;
            if (total >= 1)
                return new(sum.R / count, sum.G / count, sum.B / count, alpha / total);
        }
        return sum.WithAlpha(alpha);
    }
}
