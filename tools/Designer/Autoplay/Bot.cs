using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Autoplay;

enum Outcome { Won, Lost, Stuck }

/// How a game is played. Without Moves, the level gives its own.
readonly record struct PlayStyle(bool IsClever = false, bool UsesBoosters = false, int Moves = 0, bool PlaysEnd = false);

/// <param name="Seconds">how long a player would have been at it, up to the last move</param>
/// <param name="EndSeconds">how long the bombs went off after a victory, if that was played</param>
readonly record struct GameResult(Outcome Outcome, int MovesLeft, float Seconds, float EndSeconds, IReadOnlyList<string> Errors);

/// Plays about as well as somebody who doesn't think ahead: bombs that are asked for go off at once; else it is often
/// the move that the game would hint, sometimes a bomb (two side by side go together), sometimes any other move,
/// preferably one that helps.
///
/// The clever one makes bombs on purpose, keeps them until two stand side by side, and looks at every move.
/// A level should be a joy for both: levels are balanced between the two.
sealed class Bot
{
    /// A player looks at the board for so many seconds before each move.
    const float Thinking = 2;

    /// Of ten moves.
    const int Hinted = 4, Bombs = 2;

    /// So many other moves come to its mind before it takes the best of them.
    const int Ideas = 4;

    /// Four of a colour leave a bomb.
    const int BombFigure = 4;

    /// With so few moves left, or so many bombs, the clever one doesn't wait any longer.
    const int LastMoves = 4, EnoughBombs = 3;

    /// A colour bomb waits until it takes so much of what is wanted.
    const int WorthAColourBomb = 6;

    readonly LevelGame game;
    readonly Random chance;
    readonly bool isClever;
    readonly Query bombs, held, hintFound, hinted, goals;
    readonly MoveWorth worth;
    readonly List<(Cell Cell, Cell Direction)> moves = [];

    Bot(LevelGame game, int seed, bool isClever)
    {
        (this.game, this.isClever) = (game, isClever);
        chance = new Random(seed);
        hintFound = World.Query<HintCountdownComponent>();
        goals = World.Query(Goals.Open);
        worth = new MoveWorth(game.Board);
        hinted = World.Query<HasMoveComponent>();
        held = World.Query<ControlBlockComponent, PositionComponent>();
        bombs = World.Query(Match.All<FieldItemComponent, ItemDoubleClickableComponent, PositionComponent, AccessibleComponent>().None<ControlBlockComponent>());
    }

    World World => game.Board.World;

    public static GameResult Play(string document, string name, int seed, PlayStyle style)
    {
        using var log = Log.Capture();
        var level = LevelReader.Read(document, name);
        if (style.Moves > 0)
            level.LevelMoves = style.Moves;
        using var game = new LevelGame(level, seed);
        if (style.UsesBoosters)
            game.Stepped += new BoosterUser(game, seed).Step;
        var outcome = new Bot(game, seed, style.IsClever).Play();
        var movesLeft = game.Board.Mission.MovesCount;
        var start = game.Time;
        if (outcome == Outcome.Won && style.PlaysEnd && !game.PlayEnd())
            outcome = Outcome.Stuck;
        return new(outcome, movesLeft, start + Thinking * (level.LevelMoves - movesLeft), game.Time - start, [.. log.Errors]);
    }

    Outcome Play()
    {
        // A move that doesn't count was none: who can only make such moves is stuck.
        for (var (moves, since) = (-1, 0f); WaitForTurn() && game.Time - since < LevelGame.Patience;)
        {
            if (game.Board.Mission.MovesCount != moves)
                (moves, since) = (game.Board.Mission.MovesCount, game.Time);
            MakeMove();
            game.Step();
        }
        return game.State switch { "won" => Outcome.Won, "lost" => Outcome.Lost, _ => Outcome.Stuck };
    }

    /// Until the game knows a move itself: then the board rests, and isn't being mixed. A game that is won, or has no move left, only waits for its end.
    bool WaitForTurn()
    {
        for (var end = game.Time + LevelGame.Patience; !game.IsOver && game.Time < end; game.Step())
            if (game.Adapter.CanMakeTurn && !hintFound.IsEmpty && !goals.IsEmpty && game.Board.Mission.MovesCount > 0)
                return true;
        return false;
    }

    void MakeMove()
    {
        worth.Look();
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
        if (SwapColourBomb())
            return;
        World.System<MoveSearchJobSystem>().FindAll(moves);
        if (!bombs.IsEmpty && (moves.Count == 0 || bombs.Count >= EnoughBombs || game.Board.Mission.MovesCount <= LastMoves))
            Tap(BestBomb());
        else if (moves.Count > 0)
        {
            chance.Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(moves));
            var (cell, direction) = moves.MaxBy(move => worth.Of(move.Cell, move.Direction));
            game.Adapter.MakeSwipe(cell, direction);
        }
        else
            game.Adapter.MakeHintedMove();
    }

    (Cell Cell, Cell Direction) ThinkOfMove()
    {
        var best = moves[chance.Next(moves.Count)];
        for (var idea = 1; idea < Ideas; idea++)
            if (moves[chance.Next(moves.Count)] is var other && worth.Of(other.Cell, other.Direction) > worth.Of(best.Cell, best.Direction))
                best = other;
        return best;
    }

    Entity WantedBomb()
    {
        foreach (var goal in goals)
            foreach (var bomb in bombs)
                if (World.Has(bomb, Goals.KindOf(game.Board, World.Get<MissionGoalComponent>(goal))))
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
                if (Cell.Distance(CellOf(bomb), CellOf(other)) == 1 && !IsWalled(CellOf(bomb), CellOf(other) - CellOf(bomb)))
                {
                    game.Adapter.MakeSwipe(CellOf(bomb), CellOf(other) - CellOf(bomb));
                    return true;
                }
        return false;
    }

    /// With the neighbour whose colour is worth most; false when none is worth it yet.
    bool SwapColourBomb()
    {
        var (best, from, step) = (WorthAColourBomb - 1, default(Cell), default(Cell));
        foreach (var bomb in bombs)
            if (World.Has<RainbowBombComponent>(bomb))
                foreach (var way in MoveWorth.Steps)
                    if (CellOf(bomb) is var cell && !IsHeld(cell + way) && !IsWalled(cell, way) && worth.OfColourAt(cell + way) is var value && value > best)
                        (best, from, step) = (value, cell, way);
        if (step == default)
            return false;
        game.Adapter.MakeSwipe(from, step);
        return true;
    }

    Entity BestBomb()
    {
        var all = bombs.ToArray();
        chance.Shuffle(all);
        return all.MaxBy(worth.OfBomb);
    }

    bool IsWalled(Cell cell, Cell step) => World.System<WallInfoSystem>().WallBlocksLine(cell, step);

    /// By a chain.
    bool IsHeld(Cell cell)
    {
        foreach (var item in held)
            if (CellOf(item) == cell)
                return true;
        return false;
    }

    void Tap(Entity bomb) => game.Adapter.MakeDoubleClick(CellOf(bomb));

    Cell CellOf(Entity item) => World.Get<PositionComponent>(item).Position;
}
