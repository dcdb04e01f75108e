using Cloudlift.Engine.Assets;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3;

public class SystemOrderTests
{
    [Fact]
    public void Every_system_runs_once_at_the_place_its_name_has()
    {
        Assert.Equal(SystemOrder.Names.Count, SystemOrder.Names.Distinct().Count());

        using var board = new Board(TuningFile.Read(Folder.Content()));
        var running = board.World.Systems.Select(s => s.GetType().Name).ToList();
        Assert.Equal(SystemOrder.Names.Where(running.Contains), running);
        Assert.Contains(nameof(LifeTimeSystem), running);
    }
}
