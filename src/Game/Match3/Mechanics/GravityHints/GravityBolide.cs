using System.Numerics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// The glow that shows which way things fall; its entity carries it as a component. It lives as long as the level.
public sealed class GravityBolide : Flight
{
    // World units a second on a stretch of one step.
    const float ConfigSpeed = 3;

    readonly World world;
    readonly Entity entity;
    Vector2 end;
    float speed, travelled;

    internal GravityBolide(World world, Entity entity, Vector3 position)
    {
        this.world = world;
        this.entity = entity;
        Position = end = new(position.X, position.Y);
    }

    public Vector2 Position { get; private set; }
    public bool IsMoving { get; private set; }

    /// Longer stretches are crossed faster.
    public void StartMove(Vector3 target, float modifier)
    {
        end = new(target.X, target.Y);
        speed = ConfigSpeed * modifier;
        travelled = Elapsed;
        IsMoving = true;
    }

    public void ResetStatus(Vector3 position)
    {
        Position = end = new(position.X, position.Y);
        IsMoving = false;
    }

    protected override void Moved()
    {
        IsOver = !world.Exists(entity);
        if (!IsMoving)
            return;
        var step = (Elapsed - travelled) * speed;
        travelled = Elapsed;
        var left = Vector2.Distance(Position, end);
        Position = left <= step ? end : Position + (end - Position) * (step / left);
        if (Position != end)
            return;
        IsMoving = false;
        world.Add<GravityHintAwaitComponent>(entity);
    }
}

public static class GravityBolides
{
    public static GravityBolide CreateGravityBolide(this BoardFlights flights, Entity entity, Vector3 position) =>
        flights.Start(new GravityBolide(flights.Board.World, entity, position));
}
