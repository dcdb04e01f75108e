/*
 * Shows two frame rates side by side, one from the average frame and one from the longest. Build
 * makes the row and hands both labels to the counter, which Update then fills from a queue of
 * recent frame times.
 */
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Gallery.Diagnostics;

/// Frames a second, over the last thirty frames and at the pace of the longest of them: white is well, yellow is not, red is bad.
public sealed class FPSRateCounter : Component, IUpdated
{
    const int Frames = 30;

    readonly Queue<float> results = [];
    Label label = null!, minLabel = null!;
    float updateTime;

    public static SceneObject Build()
    {
        var counter = new FPSRateCounter();
        return Row(Value("", 30).As(out counter.label), Value("", 30).As(out counter.minLabel)).With(counter);
    }

    public void Update()
    {
        results.Enqueue(Time.UnscaledDelta);
        if (results.Count > Frames)
            results.Dequeue();
        updateTime += Time.UnscaledDelta;
        // Nothing is shown until the frame times add up to a second.
        if (updateTime < 1)
            return;
        var (sum, longest) = (0f, 0f);
        foreach (var seconds in results)
            (sum, longest) = (sum + seconds, Math.Max(longest, seconds));
        // With 29 frames of 0.016 s and one of 0.1 s this gives 30 / 0.564, shown as 53, while the
        // longest gives 10, in red.
        Show(label, results.Count / sum);
        Show(minLabel, 1 / longest);
    }

    void Show(Label label, float rate)
    {
        var rounded = (int)MathF.Round(rate * Time.Scale);
        label.Color = ColorOf(rounded);
        label.Text = rounded.ToString();
    }

    public static Color ColorOf(int rate) => rate <= 10 ? Color.Parse("#ff4040") : rate <= 20 ? Color.Parse("#ffe040") : Color.White;
}
