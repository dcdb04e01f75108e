using System.Numerics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// One step of the board's frame. A class derived from this runs in every board, at its place in SystemOrder.cs.
public abstract class BoardSystem : EntitySystem
{
    /// The level this system plays.
    protected internal Board Board { get; internal set; } = null!;

    protected IMatch3SoundDispatcher Sounds => Board.Views.Sounds;

    /// Call it in Created: the system runs only while the level is played. Nearly every system wants that.
    protected void RequireMainLoop() => Require<LifeTimeComponent, LtMainLoopComponent>();

    /// The same for the time while the level is built.
    protected void RequireInit() => Require<LifeTimeComponent, LtInitComponent>();

    /// The place for tuning values that the system keeps. Called before the first update and whenever the table changes.
    protected internal virtual void ReadSettings() { }

    protected float Setting(M3Setting setting) => Board.Settings.GetParam(setting);
    protected float Setting(M3Setting setting, float otherwise) => Board.Settings.GetParam(setting, otherwise);

    /// The cells on which these stand, in place of what the collection held.
    protected void FindCells(Query entities, ICollection<Cell> cells)
    {
        cells.Clear();
        foreach (var entity in entities)
            cells.Add(World.Get<PositionComponent>(entity).Position);
    }

    /// Puts an item and its view anywhere in the world, also between two cells.
    protected void MoveTo(Entity item, Vector2 position)
    {
        World.Add(item, new WorldPositionComponent(new(position, 0)));
        Board.Views[item].MoveTo(position);
    }
}
