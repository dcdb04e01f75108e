/*
 * Checks the description of the board that M3TestAdapter gives to outside callers: its content,
 * its form as JSON, and the moment at which the board counts as stable. Export drives the
 * adapter's enumerator, and the tests then read the finished FieldInfo by keys such as "(0, 2)".
 */
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3;

public class ExportTests
{
    static Dictionary<string, CellInfo> Export(TestBoard board)
    {
        var adapter = new M3TestAdapter(board.Board);
        // The enumerator does its work across frames, so the board must be stepped after each move
        // until it ends; only then is FieldInfo read.
        for (var steps = adapter.GetFieldInfo(); steps.MoveNext();)
            board.Step();
        return adapter.FieldInfo;
    }

    [Fact]
    public void The_whole_board_is_written_down_and_read_back()
    {
        using var board = new TestBoard("r% . / _ X3 / H R");
        board.World.Add<CarpetComponent>(board.Board.Places[new(1, 2)]);
        var info = Export(board);
        // 0,1 is a gap and has no key, while 1,2 is a cell with nothing on it and has one.
        Assert.Equal(["(0, 0)", "(0, 2)", "(1, 0)", "(1, 1)", "(1, 2)"], info.Keys.Order(StringComparer.Ordinal));
        Assert.Equal("carpet=False, empty=False RedItemComponent l=0 h=2, RedItemComponent l=1 h=6, IceEffectComponent l=1 h=6", info["(0, 2)"].ToString());
        Assert.Equal("BoxItemComponent l=3 h=5", info["(1, 1)"].ItemsInfo.Single().ToString());
        Assert.Equal("HRocketComponent l=0 h=3", info["(0, 0)"].ItemsInfo.Single().ToString());
        Assert.Equal("RainbowBombComponent l=0 h=3", info["(1, 0)"].ItemsInfo.Single().ToString());
        Assert.Equal("carpet=True, empty=True ", info["(1, 2)"].ToString());

        var json = ExportHelper.ToJsonString(info);
        Assert.Contains("""
            "(1, 1)":{"placeInfo":{"isCarpet":false,"isEmpty":false},"itemsInfo":[{"type":"BoxItemComponent","layer":3,"hierarchy":5}]}
            """.Trim(), json);
        Assert.Equal(info, ExportHelper.ToCellInfoDictionary(json));
    }

    [Fact]
    public void A_board_is_stable_from_its_fifth_update_at_rest()
    {
        using var board = new TestBoard("r g");
        var exporter = board.World.System<InfoExporterSystem>();
        var idle = board.World.Query<IdleComponent>();
        while (idle.IsEmpty)
            board.Step();
        // The frame in which the board turns idle is the first of the five, so four checks fail
        // and the one after the fourth step holds.
        for (var update = 1; update <= 4; update++, board.Step())
            Assert.False(exporter.IsFieldStable);
        Assert.True(exporter.IsFieldStable);

        board.Swipe(0, 0, Cell.Right);
        board.Step();
        Assert.False(exporter.IsFieldStable);
    }

    [Fact]
    public void What_the_caller_does_with_an_export_is_his_own_affair()
    {
        using var board = new TestBoard("r g");
        var adapter = new M3TestAdapter(board.Board);
        for (var steps = adapter.GetFieldInfo(); steps.MoveNext();)
            board.Step();
        // Emptying the list from one reading must not show in the next.
        adapter.FieldInfo["(0, 0)"].ItemsInfo.Clear();
        Assert.Single(adapter.FieldInfo["(0, 0)"].ItemsInfo);
    }
}
