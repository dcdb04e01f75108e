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
///
/// The clever one makes bombs on purpose, keeps them until two stand side by side, and looks at every move.
/// A level should be a joy for both: levels are balanced between the two.
sealed class Bot
{
    /// Of ten moves.
    const int Hinted = 4, Bombs = 2;

    /// So many other moves come to its mind before it takes the best of them.
    const int Ideas = 4;

    /// Four of a colour leave a bomb.
    const int BombFigure = 4;

    /// With so few moves left, or so many bombs, the clever one doesn't wait any longer.
    const int LastMoves = 4, EnoughBombs = 3;

    readonly LevelGame game;
    readonly Random chance;
    readonly bool isClever;
    readonly Query bombs, hintFound, hinted, goals;
    readonly Dictionary<ComponentType, Query> wanted = [];
    readonly List<(Cell Cell, Cell Direction)> moves = [];

    Bot(LevelGame game, int seed, bool isClever)
    {
        (this.game, this.isClever) = (game, isClever);
        chance = new Random(seed);
        hintFound = World.Query<HintCountdownComponent>();
        goals = World.Query(Goals.Open);
        hinted = World.Query<HasMoveComponent>();
        bombs = World.Query(Match.All<FieldItemComponent, ItemDoubleClickableComponent, PositionComponent, AccessibleComponent>().None<ControlBlockComponent>());
    }

    World World => game.Board.World;

    public static GameResult Play(string document, string name, int seed, bool isClever, bool withBoosters)
    {
        using var log = Log.Capture();
        using var game = new LevelGame(LevelReader.Read(document, name), seed);
        if (withBoosters)
            game.Stepped += new BoosterUser(game, seed).Step;
        var outcome = new Bot(game, seed, isClever).Play();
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
        if (isClever)
        {
            MakeCleverMove();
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

    void MakeCleverMove()
    {
        if (PairBombs())
            return;
        // The game hints the best figure that there is.
        if (hinted.Count >= BombFigure)
        {
            game.Adapter.MakeHintedMove();
            return;
        }
        World.System<MoveSearchJobSystem>().FindAll(moves);
        if (!bombs.IsEmpty && (moves.Count == 0 || bombs.Count >= EnoughBombs || game.Board.Mission.MovesCount <= LastMoves))
            Tap(bombs.ToArray()[chance.Next(bombs.Count)]);
        else if (moves.Count > 0)
        {
            chance.Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(moves));
            var (cell, direction) = moves.MaxBy(move => Helps(move.Cell, move.Direction));
            game.Adapter.MakeSwipe(cell, direction);
        }
        else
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

    /// For each goal, whether the move collects or hits some of it, or makes way for a vase.
    int Helps(Cell cell, Cell direction)
    {
        var (helps, target) = (0, cell + direction);
        foreach (var goal in goals)
        {
            var kind = Goals.KindOf(World.Get<MissionGoalComponent>(goal));
            foreach (var item in Wanted(kind))
                if (CellOf(item) is var place && (place == cell || place == target || IsHitFromBeside(item) && Cell.Distance(place, target) == 1
                    || kind == ComponentType.Of<DonutItemComponent>() && place.X == target.X && place.Y > target.Y))
                    helps++;
        }
        return helps;
    }

    bool IsHitFromBeside(Entity item) => World.Has<MatchingAreaReact>(item) || World.Has<FieldTopEffectComponent>(item);

    /// What lies on the board for a goal. Of a fresco, that is the earth over it.
    Query Wanted(ComponentType kind)
    {
        if (!wanted.TryGetValue(kind, out var query))
            wanted[kind] = query = World.Query(Match.All<PositionComponent>().And(kind == ComponentType.Of<FrescoItemComponent>() ? ComponentType.Of<FrescoBlockerItemComponent>() : kind));
        return query;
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
        if (!PairBombs())
            Tap(bombs.ToArray()[chance.Next(bombs.Count)]);
    }

    /// Swaps two that stand side by side; false when there are none.
    bool PairBombs()
    {
        var all = bombs.ToArray();
        chance.Shuffle(all);
        foreach (var bomb in all)
            foreach (var other in all)
                if (Cell.Distance(CellOf(bomb), CellOf(other)) == 1)
                {
                    game.Adapter.MakeSwipe(CellOf(bomb), CellOf(other) - CellOf(bomb));
                    return true;
                }
        return false;
    }

    void Tap(Entity bomb) => game.Adapter.MakeDoubleClick(CellOf(bomb));

    Cell CellOf(Entity item) => World.Get<PositionComponent>(item).Position;
}
