using System.Net;
using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Scene;
using Cloudlift.Gallery.Diagnostics;
using Cloudlift.Game;

namespace Cloudlift.Window.Tests;

public class DiagnosticsTests
{
    [Fact]
    public void The_longest_and_shortest_frame_are_found_again_when_they_are_forgotten()
    {
        var statistic = new FpsStatistic();
        statistic.AddValue(0.5f);
        statistic.AddValue(0.001f);
        for (var i = 0; i < 178; i++)
            statistic.AddValue(i == 90 ? 0.2f : 0.02f);
        Assert.Equal((0.5f, 0.001f, 2, 0.02f), (statistic.MaxY, statistic.MinY, statistic.MinFps, statistic[0]));

        statistic.AddValue(0.03f);
        statistic.AddValue(0.03f);
        Assert.Equal((0.2f, 0.02f, 180), (statistic.MaxY, statistic.MinY, statistic.Count));
        Assert.Equal(0.2f + 2 * 0.03f + 177 * 0.02f, statistic.AllTime, 0.001f);
    }

    [Fact]
    public void A_second_counts_the_frame_that_ends_it_and_three_are_known()
    {
        var statistic = new FpsStatistic();
        for (var i = 0; i < 2 + 3 * 4; i++)
            statistic.AddValue(i < 2 ? 0.6f : 0.3f);
        Assert.Equal([4, 4, 4], statistic.FpsByTime);
    }

    [Fact]
    public async Task Frame_times_are_gathered_for_ten_seconds_and_a_report_says_where_it_comes_from()
    {
        using var reader = new HttpListener();
        var address = $"http://127.0.0.1:{Random.Shared.Next(20000, 60000)}/report";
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

        var sent = sender.SendCommand("{}");
        var report = await reader.GetContextAsync();
        var (query, body) = (report.Request.QueryString, await new StreamReader(report.Request.InputStream).ReadToEndAsync());
        report.Response.Close();
        await sent;
        Assert.Equal(("{}", Device.Platform, Device.GameVersion), (body, query["networkId"], query["version"]));
        Assert.True(Guid.TryParse(query["guid"], out _));
    }
}
