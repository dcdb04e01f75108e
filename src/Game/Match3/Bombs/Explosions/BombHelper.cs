using System.Numerics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// What several bombs need.
public static class BombHelper
{
    /// A bolide at a place in the world: a rocket's (see BolideSpawnSystem) or a plane of one of its kinds.
    /// Carpet travels along with it.
    public static Entity CreateBolide(World world, ComponentType kind, Vector2 position, bool hasCarpet)
    {
        var bolide = world.Create(new WorldPositionComponent(new(position, 0)));
        world.Add(bolide, kind);
        if (hasCarpet)
            world.Add<CarpetComponent>(bolide);
        return bolide;
    }

    /// The record of an explosion, which hits nothing itself.
    public static Entity CreateExplosion(World world, ComponentType kind, Cell cell, Vector3 position)
    {
        var record = world.Create(new ActionComponent(), new ExplosionComponent(), new PositionComponent(cell), new WorldPositionComponent(position));
        world.Add(record, kind);
        return record;
    }

    /// The number under which the hits of a bomb count as one: its own, or a new one when it has none yet.
    public static int SourceId(SplitDamageDisposeSystem splitDamage, in BombTypeComponent bomb) =>
        bomb.SourceId != 0 ? bomb.SourceId : splitDamage.IncrementSourceId();
}
