using System.Numerics;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Everything on the board that takes its time: swaps, things that fly to cells, to goals and to the bonus bar.
/// The rules start a flight and wait for the component it puts on its entity. Views draw it:
///     board.Flights.Started += flight => { if (flight is GoalFlight goal) ... };
public sealed class BoardFlights
{
    readonly Board board;
    readonly List<Flight> flights = [];

    internal BoardFlights(Board board) => this.board = board;

    public event Action<Flight>? Started;

    public IReadOnlyList<Flight> Flying => flights;

    /// Secondary is null when the main item goes into an empty cell. Of two bombs only the main one moves.
    public void CreateSwipe(Entity main, Entity secondary, Cell direction, bool pairMoves) =>
        board.World.Add(main, Start(new SwipeFlight(board, main, secondary, direction, pairMoves)));

    /// Something for a cell; use DeliverySystem, which also keeps the cell for it.
    internal BolideFlight CreateBolide(BolideKind kind, Cell from, Cell to, VisualTags carried) => Start(new BolideFlight(board, kind, from, to, carried));

    /// Only shown: the board itself puts the booster there.
    public BolideFlight CreateBooster(Cell to, VisualTags carried) => Start(new BolideFlight(board, BolideKind.Booster, board.Positions.GetTile(board.Camera.Position), to, carried));

    /// Only shown: the move becomes a bomb where it lands.
    internal BolideFlight CreateMove(Cell to, VisualTags carried) => Start(new BolideFlight(board, BolideKind.Move, to, to, carried));

    /// Energy on its way to the bonus bar; its entity gets ABFlyPointReachedComponent there.
    public void CreateAccumBolide(Entity entity, Cell from) => Start(new BolideFlight(board, BolideKind.Energy, from, from, VisualTags.None, entity));

    /// A plane with its bomb. It leaves its cell when its entity has a target.
    public void CreatePlane(Entity plane, Cell from, VisualTags carried) => Start(new PlaneFlight(board, plane, from, carried));

    public GravityBolide CreateGravityBolide(Entity entity, Vector3 position) => Start(new GravityBolide(board.World, entity, position));

    /// Each item to the cell at the same place in the list.
    public ShuffleFlight CreateShuffle(Entity[] items, Cell[] cells) => Start(new ShuffleFlight(board, items, cells));

    /// A collected item on its way to its goal.
    public void AddGoalBolide(in GoalBolide bolide)
    {
        var ahead = 0;
        foreach (var flight in flights)
            ahead += flight is GoalFlight { Elapsed: 0 } ? 1 : 0;
        Start(new GoalFlight(board, bolide, ahead));
    }

    T Start<T>(T flight) where T : Flight
    {
        flights.Add(flight);
        // A picture that fails must not stop the rules.
        try { Started?.Invoke(flight); }
        catch (Exception failure) { Log.Exception($"[{board.World.Name}] the picture of a {flight.GetType().Name}", failure); }
        return flight;
    }

    /// After the board's update, so that every system of the next one sees what arrived.
    internal void Update(float delta)
    {
        for (var i = 0; i < flights.Count; i++)
            if (!flights[i].IsOver)
                flights[i].Advance(delta);
        for (var i = flights.Count - 1; i >= 0; i--)
            if (flights[i].IsOver)
                flights.RemoveAt(i);
    }
}
