using Cloudlift.Engine.Chance;
using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Bombs;

public class BombStormTests
{
    static readonly VisualTags[] Bombs = [VisualTags.Bomb, VisualTags.RocketVertical, VisualTags.RocketHorizontal, VisualTags.Boomerang, VisualTags.Rainbow];
    static readonly Cell[] Ways = [Cell.Up, Cell.Right, Cell.Down, Cell.Left];

    /// What no board at rest may hold.
    static readonly Match Leftover = Match
        .AnyOf(ComponentType.Of<ExplosionComponent>(), ComponentType.Of<RocketBulletSpawner>(), ComponentType.Of<RainbowAnimationStartComponent>(),
            ComponentType.Of<RainbowMarkComponent>(), ComponentType.Of<RainbowMarkBombComponent>(), ComponentType.Of<IsCollectedByRainbow>(),
            ComponentType.Of<ComboComponent>(), ComponentType.Of<CollectedByRocket>(), ComponentType.Of<CollectDelayComponent>(),
            ComponentType.Of<DelayBombTarget>(), ComponentType.Of<PlaneMarkTargetComponent>(), ComponentType.Of<ItemBlockMoveComponent>(),
            ComponentType.Of<ReadyToCollectComponent>(), ComponentType.Of<NeedItemChangeComponent>());

    [Fact]
    public void Whatever_a_hasty_player_does_with_bombs_nothing_is_left_behind()
    {
        for (var seed = 1; seed <= 5; seed++)
            Play(seed);
    }

    static void Play(int seed)
    {
        var random = new RandomHelper();
        random.Restart(seed);
        using var board = new TestBoard("""
            ? ? ? ? ? ? ? ? ?
            ? ? ? ? _ ? ? ? ?
            ? ? ? X2 ? S2 ? ? ?
            ? ? ? ? ? ? ? C ?
            ? ? ? ? ? ? ? ? ?
            ? ? X ? ? ? ? ? ?
            ? ? ? ? S ? ? ? ?
            ? ? ? ? ? ? _ ? ?
            ? ? ? ? ? ? ? ? ?
            """, level =>
        {
            TestBoard.Refill(level);
            level.LevelMoves = 1000;
            foreach (var item in level.LevelFieldItems)
                if (item.ItemType == VisualTags.RandomColorItem && random.Next(2) == 0)
                    item.ItemType = Bombs[random.Next(Bombs.Length)];
        }, seed);
        for (var frame = 0; frame < 1200; frame++)
        {
            var cell = new Cell(random.Next(9), random.Next(9));
            if (random.Next(4) == 0)
                board.Swipe(cell.X, cell.Y, Ways[random.Next(4)]);
            else if (random.Next(20) == 0)
                board.Tap(cell.X, cell.Y);
            else
                board.Step(random.Next(4));
        }
        board.RunToRest();
        board.CheckPlaces();
        // Visual bolides fly on for a while where nobody sees them.
        board.Run(5);
        var left = board.World.Query(Leftover).ToArray();
        Assert.True(left.Length == 0, $"seed {seed}: {string.Join('\n', left.Select(board.World.Describe))}\n{board}");
        Assert.All(board.World.Query<FieldItemComponent, IItemView>().ToArray(),
            item => Assert.True(board.View(item).IsVisible, $"seed {seed}, unseen: {board.World.Describe(item)}"));
    }
}
