using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Npcs;

/// Has fallen asleep, and stays so whatever happens around them.
sealed class NpcSleepBehaviour : NpcBehaviourBase
{
    MapCell? tried;

    protected override void Update(float delta)
    {
        if (!Npc.IsIdle || !Npc.HasOwnTime)
            return;
        // A scene or a talk may have woken them on their way.
        if (Npc.Home is { } home && Npc.TileGridPosition != home && home != tried)
            Npc.MoveByTile(new((tried = home).Value), NpcLayer.Background);
        else
            Npc.ShowAnimation(new(StandardAnimations.Nap), NpcLayer.Background);
    }
}
