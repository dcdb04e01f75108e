using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3;

public class SystemOrderTests
{
    [Fact]
    public void Every_system_has_its_place_in_the_order()
    {
        using var board = new Board(Rulebook.All, []);
        var placed = board.World.Systems.Select(s => s.GetType()).ToHashSet();
        var written = typeof(BoardSystem).Assembly.GetTypes().Where(t => t.IsSubclassOf(typeof(BoardSystem)) && t is { IsAbstract: false, ContainsGenericParameters: false });
        Assert.Equal([], written.Except(placed).Select(t => $"{t.Name} is missing in SystemOrder.cs"));
    }
}
