using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Mechanics;

public class CollectTests
{
    [Fact]
    public void What_lies_in_a_stack_comes_up_piece_by_piece()
    {
        using var board = new TestBoard("g%& b");
        var top = board[0, 0];
        board.World.Add(top, new AreaDamageDoneComponent(5));
        board.World.Add(top, board.Board.CollectDelays.WithShortDelay);
        board.RunToRest();
        board.Expect("g% b");
        // The hit that took the chain spares the ice.
        Assert.True(board.World.Has<AreaDamageDoneComponent>(board[0, 0]));
        Assert.False(board.Board.Places.IsPlaceEmpty(new Cell(0, 0)));

        board.World.Add(board[0, 0], board.Board.CollectDelays.WithShortDelay);
        board.RunToRest();
        board.Expect("g b");
        Assert.False(board.World.Has<LowLevelItemComponent>(board[0, 0]));

        board.World.Add(board[0, 0], board.Board.CollectDelays.WithShortDelay);
        board.RunToRest();
        board.Expect(". b");
        Assert.True(board.Board.Places.IsPlaceEmpty(new Cell(0, 0)));
    }

    [Fact]
    public void An_obstacle_that_took_a_hit_but_stays_may_be_hit_again()
    {
        using var board = new TestBoard("X3");
        board.World.Add(board[0, 0], board.Board.CollectDelays.WithShortDelay);
        board.World.Add(board[0, 0], board.Board.CollectDelays.CollectCooldownDefault);
        board.RunToRest();
        board.Expect("X3");
        Assert.False(board.World.Has<CollectHandlerComponent>(board[0, 0]));
    }

    [Fact]
    public void Bombs_clear_cells_one_after_the_other()
    {
        using var board = new TestBoard("r g b y");
        var transfer = board.World.System<DelayTransferSystem>();
        // The first order for a cell stands, and what is no cell does not matter.
        transfer.AddDelayedCollectItems([(new(0, 0), new(0.2f)), (new(1, 0), new(0.6f)), (new(7, 7), new(0))]);
        transfer.AddDelayedCollectItems([(new(1, 0), new(0)), (new(2, 0), new(0.2f))]);
        board.World.Add<AfterSpawnDelayComponent>(board[2, 0], new(1));
        board.Run(0.3f);
        Assert.Equal([true, false, false, false], Enumerable.Range(0, 4).Select(x => board.World.Has<CollectHandlerComponent>(board[x, 0])));
        board.RunToRest();
        board.Expect(". . b y");
    }

    [Fact]
    public void A_vase_leaves_at_its_collector_unless_a_wall_closes_it()
    {
        using var board = new TestBoard("V V", level =>
        {
            level.LevelVaseTargets.Add(new() { PosX = 0, GravY = -1 });
            level.LevelVaseTargets.Add(new() { PosX = 1, GravY = -1 });
            level.LevelWalls.Add(new() { PosIntX = 1, EndIntX = 2 });
        });
        board.RunToRest();
        board.Expect(". V");
    }

    [Fact]
    public void A_root_that_is_not_collected_after_all_leaves_no_bomb()
    {
        using var board = new TestBoard("r g");
        board.World.Add(board[0, 0], new ItemSource(VisualTags.Bomb));
        board.World.Add(board[0, 0], new BombTarget());
        board.RunToRest();
        board.Expect("r g");
        Assert.False(board.World.Has<ItemSource>(board[0, 0]));
    }

    [Fact]
    public void A_hit_on_a_cell_is_felt_for_one_frame_when_it_lands()
    {
        using var board = new TestBoard("r");
        var damage = board.World.System<SplitDamageDisposeSystem>();
        Assert.Equal((1, 2), (damage.IncrementSourceId(), damage.IncrementSourceId()));
        damage.CreateDamage(new(0, 0), 0.05f, SplitDamageType.Default, VisualTags.None, 2);
        var seen = new List<int>();
        for (var i = 0; i < 10; i++)
        {
            board.Step();
            seen.Add(board.World.Query<SplitCollectReadyComponent>().Count);
        }
        Assert.Equal(1, seen.Sum());
        Assert.True(board.World.Query<SplitCollectComponent>().IsEmpty);
    }

    [Fact]
    public void A_board_that_has_ended_is_emptied()
    {
        using var board = new TestBoard("r g / g r");
        board.Board.LifeTime.Destroy();
        board.Step(2);
        Assert.Equal(0, board.World.EntityCount);
        Assert.False(board.World.System<TouchControlSystem>().InputEnabled);
    }
}
