using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3;

public class FlightTests
{
    readonly Board board = new(Rulebook.All, []);
    World World => board.World;

    [Fact]
    public void A_swap_reports_each_step_in_an_update_of_its_own()
    {
        var (red, blue) = (board.Factory.CreateItem(VisualTags.RedItem, new(0, 0)), board.Factory.CreateItem(VisualTags.BlueItem, new(1, 0)));
        board.Flights.CreateSwipe(red, blue, Cell.Right, pairMoves: true);
        var steps = new List<AnimationCallbacks>();
        for (var i = 0; i < 60; i++)
        {
            board.Update(Board.StepSeconds);
            var callbacks = World.Query<M3VisualCallbackComponent>();
            if (callbacks.IsEmpty)
                continue;
            var callback = World.Get<M3VisualCallbackComponent>(callbacks.Single);
            Assert.Equal((red, blue), (callback.Main, callback.Secondary));
            steps.Add(callback.Value);
            World.Destroy(callbacks);
        }
        Assert.Equal([AnimationCallbacks.SwipeTargetEnter, AnimationCallbacks.SwipeTargetExit, AnimationCallbacks.SwipeCompleted], steps);
        Assert.Empty(board.Flights.Flying);
    }

    [Fact]
    public void A_swap_that_is_ended_leaves_its_items_on_their_cells()
    {
        board.Views.Items = new HeadlessViews(board);
        var red = board.Factory.CreateItem(VisualTags.RedItem, new(0, 0));
        board.Flights.CreateSwipe(red, Entity.Null, Cell.Up, pairMoves: true);
        board.Update(0.05f);
        var view = HeadlessViews.Of(board, red);
        Assert.InRange(view.Position.Y, 0.51f, 1.49f);

        World.Get<WorldPositionComponent>(red).Value = board.Positions.GetCellCenterPosition(new Cell(0, 1), 0);
        World.Get<SwipeFlight>(red).EndSwipe();
        board.Update(0.05f);
        Assert.Equal(new(0.5f, 1.5f, 0), view.Position);
    }

    [Fact]
    public void A_goal_counts_down_when_its_item_lands_even_if_the_picture_fails()
    {
        using var log = Log.Capture();
        var goal = World.Create(new MissionGoalComponent(0, (int)VisualTags.RedItem), new GoalAmountComponent(5), new AnalyticGoalComponent(0, 2, 5), new RedItemComponent());
        board.Flights.Started += _ => throw new InvalidOperationException("no picture");
        board.Flights.AddGoalBolide(new(0, ComponentType.Of<RedItemComponent>(), null, default));
        Assert.Contains("no picture", log.Errors.Single());

        board.Update(0.5f);
        Assert.Equal((5, 1), (World.Get<GoalAmountComponent>(goal).Value, World.Query<GoalFlyBolideMarker>().Count));
        board.Update(0.5f);
        Assert.Equal((4, 0), (World.Get<GoalAmountComponent>(goal).Value, World.Query<GoalFlyBolideMarker>().Count));
        Assert.Equal(4, World.Get<AnalyticGoalComponent>(goal).GoalLeft);
    }
}
