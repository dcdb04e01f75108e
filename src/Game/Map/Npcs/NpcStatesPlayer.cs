using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Map.Npcs;

/// What somebody does by themselves: the behaviours of their state, and those that code has given them whatever the state is.
sealed class NpcStatesPlayer(NpcVisual npc, NpcHub hub)
{
    readonly List<NpcBehaviourBase> ofState = [], general = [];

    public NpcVisual Npc => npc;

    public void SetState(LibNpcState state, bool isSeen = false)
    {
        if (!npc.IsAlive) // a scene has ended because the map goes: the next map shows it
            return;
        foreach (var behaviour in ofState)
            behaviour.Deinit();
        ofState.Clear();
        if (!state.IsVisible)
        {
            npc.Hide();
            return;
        }
        var comesAnew = !npc.IsVisible && !isSeen;
        if (!npc.IsVisible)
        {
            var place = hub.Doorstep(npc);
            npc.Show();
            npc.MoveImmediately(Field.ExplorationTilePosition.CellCenterToWorld(place), NpcLayer.Important);
            if (comesAnew && hub.IsInitialized)
                npc.Appear();
        }
        foreach (var entry in state.Behaviours)
            if (Create(entry, comesAnew) is { } behaviour)
            {
                behaviour.IsFrozen = Find(general, entry.Name) != null;
                ofState.Add(behaviour);
            }
    }

    public void AddGeneralBehaviour(LibNpcBehaviour entry)
    {
        if (Find(general, entry.Name) is { } known)
        {
            known.ApplyParams(entry.Params);
            known.Reset();
        }
        else if (Create(entry) is { } behaviour)
            general.Add(behaviour);
        if (Find(ofState, entry.Name) is { } own)
            own.IsFrozen = true;
    }

    public void RemoveGeneralBehaviour(string type)
    {
        if (Find(general, type) is not { } behaviour)
            return;
        behaviour.Deinit();
        general.Remove(behaviour);
        if (Find(ofState, type) is { } own)
            own.IsFrozen = false;
    }

    /// What one does may change the lists.
    public void Update(float delta)
    {
        if (!npc.IsVisible)
            return;
        for (var i = 0; i < ofState.Count; i++)
            ofState[i].RunUpdate(delta, isOfState: true);
        for (var i = 0; i < general.Count; i++)
            general[i].RunUpdate(delta, isOfState: false);
    }

    static NpcBehaviourBase? Find(List<NpcBehaviourBase> behaviours, string type) => behaviours.Find(behaviour => behaviour.Type == type);

    NpcBehaviourBase? Create(LibNpcBehaviour entry, bool comesAnew = false)
    {
        if (NpcBehaviourBase.Create(entry.Name) is not { } behaviour)
        {
            Log.Error($"[NPC] {npc.Id} is to do \"{entry.Name}\", which nobody can");
            return null;
        }
        try
        {
            behaviour.Begin(npc, hub, entry, comesAnew);
            return behaviour;
        }
        catch (Exception failure)
        {
            Log.Exception($"[NPC] {npc.Id}, \"{entry.Name}\"", failure);
            return null;
        }
    }
}
