using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Autoplay;

enum Outcome { Won, Lost, Stuck }

readonly record struct GameResult(Outcome Outcome, int MovesLeft, IReadOnlyList<string> Errors);

/// Plays about as well as somebody who doesn't think ahead: bombs that are asked for go off at once; else it is often
/// the move that the game would hint, sometimes a bomb (two side by side go together), sometimes any other move,
/// preferably one that helps.
sealed class Bot
{
    /// Of ten moves.
    const int Hinted = 4, Bombs = 2;

    /// So many other moves come to its mind before it takes the best of them.
    const int Ideas = 4;

    readonly LevelGame game;
    readonly Random chance;
    readonly Query bombs, hintFound, goals, items;
    readonly List<(Cell Cell, Cell Direction)> moves = [];

    Bot(LevelGame game, int seed)
    {
        this.game = game;
        chance = new Random(seed);
        hintFound = World.Query<HintCountdownComponent>();
        goals = World.Query(Goals.Open);
        items = World.Query<FieldItemComponent, PositionComponent>();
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
        if (WantedBomb() is { IsNull: false } wanted)
        {
            Tap(wanted);
            return;
        }
        var mood = chance.Next(10);
        if (mood >= Hinted && mood < Hinted + Bombs && !bombs.IsEmpty)
        {
            UseBomb();
            return;
        }
        if (mood >= Hinted)
        {
            World.System<MoveSearchJobSystem>().FindAll(moves);
            if (moves.Count > 0)
            {
                var (cell, direction) = ThinkOfMove();
                game.Adapter.MakeSwipe(cell, direction);
                return;
            }
        }
        game.Adapter.MakeHintedMove();
    }

    (Cell Cell, Cell Direction) ThinkOfMove()
    {
        var best = moves[chance.Next(moves.Count)];
        for (var idea = 1; idea < Ideas; idea++)
            if (moves[chance.Next(moves.Count)] is var other && Helps(other.Cell, other.Direction) > Helps(best.Cell, best.Direction))
                best = other;
        return best;
    }

    /// For each goal, whether the move collects some of it, or makes way for a vase.
    int Helps(Cell cell, Cell direction)
    {
        var helps = 0;
        foreach (var goal in goals)
        {
            var kind = Goals.KindOf(World.Get<MissionGoalComponent>(goal));
            foreach (var item in items)
                if (World.Has(item, kind) && CellOf(item) is var place
                    && (place == cell || kind == ComponentType.Of<DonutItemComponent>() && place.X == cell.X + direction.X && place.Y > cell.Y + direction.Y))
                    helps++;
        }
        return helps;
    }

    Entity WantedBomb()
    {
        foreach (var goal in goals)
            foreach (var bomb in bombs)
                if (World.Has(bomb, Goals.KindOf(World.Get<MissionGoalComponent>(goal))))
                    return bomb;
        return Entity.Null;
    }

    void UseBomb()
    {
        var all = bombs.ToArray();
        chance.Shuffle(all);
        foreach (var bomb in all)
            foreach (var other in all)
                if (Cell.Distance(CellOf(bomb), CellOf(other)) == 1)
                {
                    game.Adapter.MakeSwipe(CellOf(bomb), CellOf(other) - CellOf(bomb));
                    return;
                }
        Tap(all[0]);
    }

    void Tap(Entity bomb) => game.Adapter.MakeDoubleClick(CellOf(bomb));

    Cell CellOf(Entity item) => World.Get<PositionComponent>(item).Position;
}
