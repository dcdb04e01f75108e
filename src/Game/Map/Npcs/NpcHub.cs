using System.Numerics;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Ground;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Map.Npcs;

/// Everybody whom this game level knows, with what the story has them do.
public sealed class NpcHub(GameLevelSettings settings) : Component, IUpdated
{
    [Inject] readonly ILibNpc libNpc = null!;
    [Inject] readonly ILibNpcStates libNpcStates = null!;
    [Inject] readonly INpcStatesModel statesModel = null!;
    [Inject] readonly OpenTilesController openTiles = null!;
    [Inject] readonly ExplorationFieldController field = null!;
    [Inject] readonly FootBridges bridges = null!;

    [Inject(Optional = true)] readonly IDialogsController? dialogsController = null;
    [Inject(Optional = true)] readonly ITimelineDispatcher? timelines = null;
    [Inject(Optional = true)] readonly Sight? sight = null;

    readonly OrderedDictionary<string, NpcStatesPlayer> players = [];
    readonly List<NpcVisual> everybody = [];
    readonly HashSet<MapCell> docks = [.. settings.Decor.Where(decor => decor.Picture == "dock").Select(decor => ExplorationTilePosition.WorldToCell(decor.Position))];
    NpcManners? manners;
    NpcPastimes? pastimes;

    /// All are there; who is visible stands in their place.
    public event Action? OnInitialized;

    /// By the name that the tables use. Ask NpcExists first: somebody who is away takes no commands.
    public NpcVisual this[string npcId] => Player(npcId).Npc;

    /// Whoever lives here, also while they are away.
    public NpcVisual? Find(string npcId) => players.TryGetValue(npcId, out var player) ? player.Npc : null;

    /// Known here, and on the map now.
    public bool NpcExists(string? npcId) => npcId != null && players.TryGetValue(npcId, out var player) && player.Npc.IsVisible;

    /// The player's own character, once somebody leads the group.
    public NpcVisual? Leader { get; internal set; }

    /// Also those who are away.
    public IReadOnlyList<NpcVisual> Everybody => everybody;

    /// Who comes from now on comes in sight of the player.
    internal bool IsInitialized { get; private set; }

    internal NpcManners Manners => manners ??= new(this, everybody, openTiles, bridges);

    /// Once the ground is open.
    public void Init()
    {
        foreach (var (npcId, defaultState) in settings.Npcs)
        {
            if (!libNpc.TryGetByStringId(npcId, out _))
            {
                Log.Error($"[NPC] {npcId} lives on game level {settings.GameLevel}, but not in the design tables");
                continue;
            }
            var npc = new NpcVisual(npcId, libNpc.PersonOf(npcId)) { Number = everybody.Count };
            Object.Add(new SceneObject(npcId, npc) { Active = false });
            players.Add(npcId, new(npc, this));
            everybody.Add(npc);
        }
        // Behaviours may look at anybody, so everybody is known before the first one begins.
        foreach (var (npcId, player) in players)
            player.SetState(statesModel.ReadNpcState(npcId) is { } kept && HasPlaceFor(kept) ? kept
                : FindState(npcId, settings.Npcs[npcId]) ?? new(0, npcId, "", IsVisible: true, [])); // they just stand there
        IsInitialized = true;
        OnInitialized?.Invoke();
    }

    /// What they did on another island may have no place here.
    bool HasPlaceFor(LibNpcState state) =>
        state.Behaviours.All(behaviour => behaviour.Params["npcPointId"].AsText() is not { } point || settings.NpcPoints.ContainsKey(point));

    /// From now on, also in later games. Whom a scene has shown already doesn't come out of nowhere.
    public void SetState(string npcId, string stateId, bool isSeen = false)
    {
        if (FindState(npcId, stateId) is not { } state)
            return;
        if (players.TryGetValue(npcId, out var player) && HasPlaceFor(state))
            player.SetState(state, isSeen);
        else
            Log.Info($"[NPC] {npcId} does this on another part of the map: \"{stateId}\" is kept until then");
        statesModel.WriteNpcState(npcId, state);
    }

    LibNpcState? FindState(string npcId, string stateId)
    {
        if (libNpcStates.ContainsState(npcId, stateId))
            return libNpcStates.GetState(npcId, stateId);
        Log.Error($"[NPC] {npcId} has no state \"{stateId}\"");
        return null;
    }

    /// A behaviour whatever the state is; it takes the place of the state's own one of its kind.
    public void AddGeneralBehaviour(string npcId, LibNpcBehaviour behaviour) => Player(npcId).AddGeneralBehaviour(behaviour);
    public void RemoveGeneralBehaviour(string npcId, string type) => Player(npcId).RemoveGeneralBehaviour(type);

    /// What the ground sounds like under the feet of who leads the others; the rest go on tiptoe.
    internal string? FindStepSound(NpcVisual npc, Vector2 place)
    {
        if (npc != Leader)
            return null;
        var cell = ExplorationTilePosition.WorldToCell(place);
        return field.GetTileByCell(cell) is { HasObjectNoPlace: true } || docks.Contains(cell) ? "StepPlank" : settings.Look.Grass == "paper" ? "StepSnow" : "Step";
    }

    public bool TryGetNpcPoint(string id, out MapCell place) => settings.NpcPoints.TryGetValue(id, out place);

    /// Where somebody appears whom nothing puts anywhere: beside the others.
    internal MapCell Doorstep(NpcVisual npc)
    {
        var main = (Leader is { IsVisible: true } leader && leader != npc ? leader : everybody.Find(other => other != npc && other.IsVisible))?.TileGridPosition
            ?? settings.EntryPoints.Values.FirstOrDefault(entry => entry.IsMain)?.At ?? default;
        return WithRoom(HexagonExtensions.EnumerateHex(main, 1, 2).Where(openTiles.TileIsOpen), npc).FirstOrDefault(main);
    }

    /// Of these the cells where one sees them, they hide nobody else and stand in nobody's way. When it is too crowded for that,
    /// those where nobody else stands.
    internal IReadOnlyList<MapCell> WithRoom(IEnumerable<MapCell> cells, NpcVisual npc)
    {
        MapCell[] all = [.. cells];
        MapCell[] roomy = [.. all.Where(cell => HasRoom(cell, npc))];
        if (roomy.Length > 0)
            return roomy;
        MapCell[] free = [.. all.Where(cell => !everybody.Exists(other => other != npc && other.IsVisible && ExplorationTilePosition.WorldToCell(other.Destination) == cell))];
        return free.Length > 0 ? free : all;
    }

    internal bool HasRoom(MapCell cell, NpcVisual npc) => ExplorationTilePosition.CellCenterToWorld(cell) is var place
        && !openTiles.IsGap(cell) && !bridges.IsOver(place) && sight?.IsHidden(place) != true
        && !everybody.Exists(other => other != npc && other.IsVisible && IsInFront(other.Destination, place));

    /// One of two people who stand there hides the other.
    public static bool IsInFront(Vector2 one, Vector2 other) => MathF.Abs(one.X - other.X) < 0.6f && MathF.Abs(one.Y - other.Y) < 0.8f;

    void IUpdated.Update()
    {
        for (var i = 0; i < players.Count; i++)
            players.GetAt(i).Value.Update(Time.Delta);
        // People who talk listen to each other, and nobody strolls through a scene.
        if (dialogsController is not { IsAnyDialogActive: true } && timelines is not { IsPlaying: true })
            (pastimes ??= new(this, openTiles, Stage.Random)).Update(Time.Now);
        else
            pastimes?.BeginAnew();
    }

    NpcStatesPlayer Player(string npcId) => players.TryGetValue(npcId, out var player) ? player
        : throw new KeyNotFoundException($"Nobody called {npcId} lives on game level {settings.GameLevel}");
}
