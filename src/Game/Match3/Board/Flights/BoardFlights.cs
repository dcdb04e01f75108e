using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Match3;

/// Everything on the board that takes its time: swaps, things that fly to cells, to goals and to the bonus bar.
/// The rules start a flight and wait for the component it puts on its entity. Views draw it:
///     board.Flights.Started += flight => { if (flight is GoalFlight goal) ... };
public sealed class BoardFlights
{
    readonly List<Flight> flights = [];

    internal BoardFlights(Board board) => Board = board;

    internal Board Board { get; }

    public event Action<Flight>? Started;

    public IReadOnlyList<Flight> Flying => flights;

    /// Each kind of flight has a method of its own beside its class, such as CreateSwipe or AddGoalBolide.
    internal T Start<T>(T flight) where T : Flight
    {
        flight.Board = Board;
        flights.Add(flight);
        // A picture that fails must not stop the rules.
        try { Started?.Invoke(flight); }
        catch (Exception failure) { Log.Exception($"[{Board.World.Name}] the picture of a {flight.GetType().Name}", failure); }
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
