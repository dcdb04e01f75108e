using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Asks for a possible move once the board has rested for a moment, and keeps the clock of the move that was found.
public sealed class MoveSearchDelaySystem : BoardSystem
{
    Query idleFlag = null!, needMoveFlag = null!, hintCountdown = null!, tutorialHint = null!;

    protected override void Created()
    {
        RequireMainLoop();
        idleFlag = Require<IdleComponent>();
        Require(Frames.Playing);
        Require(Goals.Open);
        needMoveFlag = Find<NeedMoveCheck>();
        hintCountdown = Find<HintCountdownComponent>();
        tutorialHint = Find<TutorialHintComponent>();
    }

    protected override void Update(float delta)
    {
        foreach (var countdown in hintCountdown)
            World.Get<HintCountdownComponent>(countdown).TimeUntilHint += delta;
        // Who has no moves left needs no hint, and no mixed board.
        if (!needMoveFlag.IsEmpty || Board.Mission.MovesCount < 1)
            return;
        var rest = tutorialHint.IsEmpty ? Setting(M3Setting.MoveSearchIdleTime) : 0;
        if (World.Get<IdleComponent>(idleFlag.First).IdleTime >= rest)
            World.Create(new NeedMoveCheck());
    }
}
