using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Bombs;

public class PlaneTests
{
    static Cell? TargetOf(TestBoard board, Entity plane) =>
        board.World.TryGet<PlaneTargetComponent>(plane, out var target) ? target.Target : null;

    [Fact]
    public void A_plane_waits_six_frames_marks_and_holds_its_target_and_drops_a_bomb_there()
    {
        using var board = new TestBoard("r _ _ _ g", level => level.LevelGoals.Add(new() { ItemType = VisualTags.GreenItem, Count = 9 }));
        var plane = PlaneHelper.BolideIniter(board.Board, new(0, 0), VisualTags.PointBomb, hasCarpet: false);
        board.Step(5);
        Assert.Null(TargetOf(board, plane));
        board.Step(2);
        Assert.Equal(new Cell(4, 0), TargetOf(board, plane));

        board.Step();
        Assert.Single(board.World.Query<PlaneMarkComponent, FieldItemComponent>().ToArray());
        // Four cells at five a second, and what planes may take longer.
        var hold = board.World.Get<FieldBlockComponent>(board.Board.Places[new(4, 0)]).Delay;
        Assert.Equal(4 / 5f + 0.05f + 5, hold, TestBoard.Frame * 1.5f);

        board.RunToRest();
        board.Expect("r _ _ _ .");
        Assert.True(board.World.Query<PlaneMarkComponent, PositionComponent>().IsEmpty);
        board.CheckPlaces();
    }
}
