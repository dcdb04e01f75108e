using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Autoplay;

enum Outcome { Won, Lost, Stuck }

readonly record struct GameResult(Outcome Outcome, int MovesLeft, IReadOnlyList<string> Errors);

/// Plays about as well as somebody who doesn't think ahead: often the move that the game would hint, sometimes a bomb,
/// sometimes whatever lines up three.
sealed class Bot
{
    /// Of ten moves.
    const int Hinted = 5, Bombs = 2;

    readonly LevelGame game;
    readonly Random chance;
    readonly Query hinted, bombs, hintFound;
    readonly List<(Cell Cell, Cell Direction)> moves = [];

    Bot(LevelGame game, int seed)
    {
        this.game = game;
        chance = new Random(seed);
        hinted = World.Query<HasMoveComponent, PositionComponent>();
        hintFound = World.Query<HintCountdownComponent>();
        bombs = World.Query(Match.All<FieldItemComponent, ItemDoubleClickableComponent, PositionComponent, AccessibleComponent>().None<ControlBlockComponent>());
    }

    World World => game.Board.World;

    public static GameResult Play(string document, string name, int seed)
    {
        using var log = Log.Capture();
        using var game = new LevelGame(LevelReader.Read(document, name), seed);
        var outcome = new Bot(game, seed).Play();
        return new(outcome, game.Board.Mission.MovesCount, [.. log.Errors]);
    }

    Outcome Play()
    {
        while (WaitForTurn())
        {
            MakeMove();
            game.Step();
        }
        return game.State switch { "won" => Outcome.Won, "lost" => Outcome.Lost, _ => Outcome.Stuck };
    }

    /// Until the game knows a move itself: then the board rests, and isn't being mixed.
    bool WaitForTurn()
    {
        for (var end = game.Time + LevelGame.Patience; !game.IsOver && game.Time < end; game.Step())
            if (game.Adapter.CanMakeTurn && !hintFound.IsEmpty)
                return true;
        return false;
    }

    void MakeMove()
    {
        var mood = chance.Next(10);
        if (mood >= Hinted && mood < Hinted + Bombs && !bombs.IsEmpty)
        {
            var all = bombs.ToArray();
            Tap(all[chance.Next(all.Length)]);
            return;
        }
        if (mood >= Hinted)
        {
            World.System<MoveSearchJobSystem>().FindAll(moves);
            if (moves.Count > 0)
            {
                var (cell, direction) = moves[chance.Next(moves.Count)];
                game.Adapter.MakeSwipe(cell, direction);
                return;
            }
        }
        FollowHint();
    }

    void FollowHint()
    {
        foreach (var item in hinted)
            if (World.Get<HasMoveComponent>(item).SwipeDirection is var direction && direction != Cell.Zero)
            {
                game.Adapter.MakeSwipe(CellOf(item), direction);
                return;
            }
        Tap(hinted.First);
    }

    void Tap(Entity bomb) => game.Adapter.MakeDoubleClick(CellOf(bomb));

    Cell CellOf(Entity item) => World.Get<PositionComponent>(item).Position;
}
