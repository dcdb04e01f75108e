/*
 * Builds the frame time display and feeds it. Build wires the controller, the sender, the graph
 * and the rate counter into one object tree; each Update then passes one frame time to the sender
 * and the statistic, and lets the view refresh its text.
 */
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Gallery.Diagnostics;

/// Shows in a corner how smoothly the scene runs.
public sealed class FpsStatisticController(Func<float>? measured = null) : Component, IUpdated
{
    readonly FpsStatistic statistic = new();
    readonly PerformanceSender sender = new();
    /// <summary>
    /// Set by Build, and Update relies on it, so a controller has to come from there.
    /// </summary>
    FpsStatisticView view = null!;

    public static SceneObject Build(Func<float>? measured = null)
    {
        var controller = new FpsStatisticController(measured);
        return new("FpsStatistic", new Canvas { SortingOrder = 1000 }, controller, controller.sender,
            new SceneObject("Graph", new Area(480, 210), new Patch { Color = new(0, 0, 0, 0.6f), TakesPointer = false },
                Value("", 26, Color.White).As<Label>(out var status).Corner(Anchors.TopLeft, 12),
                new SceneObject("Line", new Area { Anchors = Anchors.Fill, OffsetMin = new(12), OffsetMax = new(-12, -52) }, controller.view = new(controller.statistic, status) { Color = Color.Parse("#7fff7f"), TakesPointer = false }),
                FPSRateCounter.Build().Corner(Anchors.TopRight, 12)).Corner(Anchors.BottomLeft, 20));
    }

    /// Stands still for a closer look.
    public bool IsFrozen { get; set; }

    public void Update()
    {
        // Skips sender, statistic and text alike. The rate counter is a component of its own and
        // doesn't look at this flag.
        if (IsFrozen)
            return;
        // A given function replaces the clock, so the graph can show chosen times.
        var seconds = measured?.Invoke() ?? Time.UnscaledDelta;
        sender.Add(seconds);
        statistic.AddValue(seconds);
        view.UpdateStatistic();
    }
}
