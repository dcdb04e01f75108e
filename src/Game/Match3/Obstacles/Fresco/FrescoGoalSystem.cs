/*
 * Starts the collection of each fresco that is free. Every update compares the frescos with the
 * blockers still on the board by id, so nothing has to report that a blocker has gone.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Lifts a picture out of the ground once no earth of its own covers it any more.
public sealed class FrescoGoalSystem : BoardSystem
{
    Query frescos = null!, blockers = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<MissionGoalComponent, MissionGoalActive, FrescoItemComponent>();
        // A fresco already being collected drops out here, and so is not started twice.
        frescos = Require(Match.All<FrescoItemComponent, FieldLowLevelItemComponent, PositionComponent>()
            .None<CollectHandlerComponent, DelayedDamageBlockComponent>());
        blockers = Find<FrescoBlockerItemComponent, FrescoBlockerUsedComponent, PositionComponent>();
    }

    protected override void Update(float delta)
    {
        foreach (var fresco in frescos)
            if (!FrescoIsBlocked(World.Get<FrescoItemComponent>(fresco).Id))
                World.Add(fresco, Board.CollectDelays.WithMinimalDelay);
    }

    /// <summary>
    /// One blocker with the id is enough to hold the fresco. With none from the start, it is free
    /// at once.
    /// </summary>
    bool FrescoIsBlocked(int id)
    {
        foreach (var blocker in blockers)
            if (World.Get<FrescoBlockerItemComponent>(blocker).FrescoBlockerId == id)
                return true;
        return false;
    }
}
