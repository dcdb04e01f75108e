using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Npcs;

/// Stands at a place that the map names. Who is here already walks there.
sealed class NpcStayAtNpcPointBehaviour : NpcBehaviourBase
{
    string npcPointId = "";

    public override void ApplyParams(Json parameters) => npcPointId = parameters["npcPointId"].AsText() ?? "";

    public override void Reset()
    {
        if (Hub.TryGetNpcPoint(npcPointId, out var place))
        {
            Npc.Home = place;
            Asked(ComesAnew ? Npc.MoveImmediately(ExplorationTilePosition.CellCenterToWorld(place), NpcLayer.Background) : Npc.MoveByTile(new(place), NpcLayer.Background));
        }
        else
            Log.Error($"[NPC] {Npc.Id} is to stand at the npc point \"{npcPointId}\", which wasn't found on the map!");
    }

    public override void Deinit() => Npc.Home = null;
}
