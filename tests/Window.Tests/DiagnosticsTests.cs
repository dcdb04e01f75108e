/*
 * Checks the defaults of MethodArgs, the brush state of MapEditorToolDecorator, the frame counts
 * of FpsStatistic and the reports of PerformanceSender. The tests are independent, but the brush
 * test works on state held in static members and therefore detaches its tool at the end. The
 * sender test runs a game without a window and plays the server itself, on a local port.
 */
using System.Net;
using System.Net.Sockets;
using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Gallery.Diagnostics;
using Cloudlift.Game;

namespace Cloudlift.Window.Tests;

public class DiagnosticsTests
{
    [Fact]
    public void A_developers_button_looks_as_usual_where_nothing_else_is_said()
    {
        var args = new MethodArgs<int, Vector2> { BackgroundColor = Color.White };
        Assert.Equal((14, 22f, true, Color.White, Color.White), (args.ButtonTextSize, args.ButtonHeight, args.RichText, args.ContentColor, args.BackgroundColor));
        Assert.Equal((0, Vector2.Zero, "", ""), (args.Value1, args.Value2, args.Value1Label, args.Value2Label));
    }

    [Fact]
    public void The_brush_tool_hears_what_it_paints_with()
    {
        var brush = MapEditorToolDecorator.GetInstance();
        // Read before a tool is set, as these are static values that the next lines change.
        Assert.Equal((false, new MapCell(1, 1), false), (MapEditorToolDecorator.IsOffBrushMode, Assert.Single(MapEditorToolDecorator.Tiles), MapEditorToolDecorator.IsDrawSampleObject));
        var tool = new Brush();
        brush.BrushTool = tool;
        brush.SetCopyBrushObject(new("tree"));
        brush.SetParentBrushObject(new("island"));
        // IsOffBrushMode is now true because there is a tool whose own IsBrushMode was left false.
        // The three steps above together call Repaint twice.
        Assert.Equal((true, true, "tree", 2), (MapEditorToolDecorator.IsOffBrushMode, MapEditorToolDecorator.IsDrawSampleObject, tool.ObjectToCopy?.Name, tool.Painted));
        Assert.Equal(new MapCell(1, 1), Assert.Single(MapEditorToolDecorator.Tiles));
        // The decorator would otherwise hold on to this tool after the test.
        brush.BrushTool = null;
    }

    sealed class Brush : IPrefabBrushTool
    {
        public int Painted { get; private set; }
        public SceneObject? ObjectToSetAsParent { get; set; }
        public SceneObject? ObjectToCopy { get; set; }
        public bool IsBrushMode { get; set; }
        /// <summary>
        /// The tool names no cells, so the test expects the decorator to keep its single cell (1,
        /// 1).
        /// </summary>
        public IReadOnlyCollection<MapCell>? Tiles => null;
        public void Repaint() => Painted++;
    }

    [Fact]
    public void The_longest_and_shortest_frame_are_found_again_when_they_are_forgotten()
    {
        var statistic = new FpsStatistic();
        statistic.AddValue(0.5f);
        statistic.AddValue(0.001f);
        // With the two before, that makes 180 values, which is as many as are kept. The 0.2 in the
        // middle is the longest once 0.5 is gone.
        for (var i = 0; i < 178; i++)
            statistic.AddValue(i == 90 ? 0.2f : 0.02f);
        Assert.Equal((0.5f, 0.001f, 2, 0.02f), (statistic.MaxY, statistic.MinY, statistic.MinFps, statistic[0]));

        // These two push out 0.5 and 0.001, the oldest, so both extremes must be searched for anew
        // among what is left.
        statistic.AddValue(0.03f);
        statistic.AddValue(0.03f);
        Assert.Equal((0.2f, 0.02f, 180), (statistic.MaxY, statistic.MinY, statistic.Count));
        // One of 0.2, two of 0.03 and 177 of 0.02 make 180 values, or 3.8 seconds.
        Assert.Equal(0.2f + 2 * 0.03f + 177 * 0.02f, statistic.AllTime, 0.001f);
    }

    [Fact]
    public void A_second_counts_the_frame_that_ends_it_and_three_are_known()
    {
        var statistic = new FpsStatistic();
        // Two frames of 0.6 fill the first second, then four of 0.3 each further one: three give
        // only 0.9. The 0.2 left over isn't carried on, or three would do. The first count, 2, has
        // dropped out by the end.
        for (var i = 0; i < 2 + 3 * 4; i++)
            statistic.AddValue(i < 2 ? 0.6f : 0.3f);
        Assert.Equal([4, 4, 4], statistic.FpsByTime);
    }

    [Fact]
    public async Task Frame_times_are_gathered_for_ten_seconds_and_a_report_says_where_it_comes_from()
    {
        using var reader = new HttpListener();
        // Port 0 lets the system choose a free one. It is given back before HttpListener, which
        // can't choose for itself, takes it.
        var port = new TcpListener(IPAddress.Loopback, 0);
        port.Start();
        var address = $"http://{port.LocalEndpoint}/report";
        port.Stop();
        reader.Prefixes.Add(address + "/");
        reader.Start();
        using var game = new HeadlessHost();
        GameInstaller.Install(game.Stage);
        var sender = new PerformanceSender { Endpoint = new(address) };
        game.Stage.Place(new SceneObject("Sender", sender));
        for (var second = 0; second <= 11; second++)
        {
            sender.Add(0.1f);
            game.Step(1);
        }
        Assert.Single(sender.Gathered);

        // Not awaited yet: the request is answered only below, by this same method.
        var sent = sender.SendCommand("{}");
        var report = await reader.GetContextAsync();
        var (query, body) = (report.Request.QueryString, await new StreamReader(report.Request.InputStream).ReadToEndAsync());
        report.Response.Close();
        await sent;
        Assert.Equal(("{}", Device.Platform, Device.GameVersion), (body, query["networkId"], query["version"]));
        Assert.True(Guid.TryParse(query["guid"], out _));
    }
}
