using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3;

public class PhaseTests
{
    readonly Board board = new(Rulebook.All, []);

    struct Ready;

    [Fact]
    public void The_board_is_shown_once_everything_is_built_and_tells_so_once()
    {
        using var log = Log.Capture();
        var told = 0;
        board.LifeTime.OnMainLoopStart += () => told++;
        board.InitFlags.AddToCollection<Ready>();

        board.LifeTime.Pause();
        board.Update(0.1f);
        Assert.Null(board.LifeTime.Phase);

        board.LifeTime.Init();
        for (var i = 0; i < 5; i++)
            board.Update(0.1f);
        Assert.Equal(Tag<LtInitComponent>(), board.LifeTime.Phase);
        Assert.Contains(log.Warnings, w => w.StartsWith("[MATCH 3] [Init] waiting init flag ", StringComparison.Ordinal));
        Assert.Equal(0, told);

        foreach (var flag in board.InitFlags.Types)
            board.World.Add(board.World.Create(), flag);
        board.Update(0.1f);
        board.Update(0.1f);
        Assert.Equal(Tag<LtVisualStartComponent>(), board.LifeTime.Phase);
        Assert.True(board.World.Query<Ready>().IsEmpty);

        board.LifeTime.Pause();
        board.Update(0.1f);
        board.LifeTime.Play();
        board.Update(0.1f);
        Assert.Equal(Tag<LtMainLoopComponent>(), board.LifeTime.Phase);
        Assert.Equal(1, board.World.Query<LifeTimeComponent>().Count);
        Assert.Equal(1, told);
    }

    [Fact]
    public void Of_two_requests_in_a_frame_the_later_one_holds_and_a_warning_names_both()
    {
        using var log = Log.Capture();
        board.LifeTime.Init();
        board.Update(0.1f);
        board.LifeTime.Play();
        board.LifeTime.Pause();
        board.Update(0.1f);
        Assert.Equal(Tag<LtPauseComponent>(), board.LifeTime.Phase);
        Assert.Contains("6. <b>LifeTimeSystem</b>: queued override LtPauseComponent (LtMainLoopComponent)", log.Warnings);
    }

    [Fact]
    public void Leaving_is_told_at_once_even_if_the_board_never_runs_again()
    {
        var left = false;
        board.LifeTime.OnDestroy += () => left = true;
        board.LifeTime.Destroy();
        Assert.True(left);
    }

    static ComponentType Tag<T>() => ComponentType.Of<T>();
}
