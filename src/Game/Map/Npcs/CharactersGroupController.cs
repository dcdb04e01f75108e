using System.Numerics;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Ground;
using Cloudlift.Game.Map.Rewards;
using Cloudlift.Game.Model;
using static Cloudlift.Game.Library.CharacterGroupInfo;

namespace Cloudlift.Game.Map.Npcs;

/// Who walks and works for the player: the main character, and those who follow.
public sealed class CharactersGroupController(GameLevelSettings settings) : Component
{
    const string FollowNpc = "followNpc";

    [Inject] readonly NpcHub npcHub = null!;
    [Inject] readonly OpenTilesController openTiles = null!;
    [Inject] readonly ICharactersGroupModel model = null!;
    [Inject] readonly ILibCharactersGroup libGroups = null!;
    [Inject] readonly IGameLevel gameLevel = null!;
    [Inject] readonly RewardParticlesController rewards = null!;

    readonly Dictionary<IQueueTarget, NpcVisual> curInteractions = [];

    /// Who leads carries it through the dark.
    readonly SceneObject lantern = new("Lantern", new CharacterLight(settings.PlayerLight));
    CharacterGroupInfo? curGroup;

    public bool CharactersInited => curGroup != null;

    /// Only when CharactersInited.
    public NpcVisual MainCharacter => npcHub[curGroup!.MainCharacter.Id];

    /// Those who are to be seen, the main character first.
    public IEnumerable<NpcVisual> Characters =>
        curGroup?.Characters.Where(character => npcHub.NpcExists(character.Id)).Select(character => npcHub[character.Id]) ?? [];

    public string? FirstFollower => curGroup is { Characters.Count: > 1 } group ? group.Characters[1].Id : null;

    public bool HasFreeCharacter => HasFreeCharacterFor(MapItemType.SimpleItem);
    public bool HasFreeCharacterFor(MapItemType type) => FreeFor(type).Any();

    /// Once everybody is on the map.
    public void Init()
    {
        model.OnGroupUpdated += UpdateCharacters;
        rewards.OnCarried += ShowJoy;
        UpdateCharacters();
    }

    protected override void Destroyed()
    {
        model.OnGroupUpdated -= UpdateCharacters;
        rewards.OnCarried -= ShowJoy;
    }

    /// Until the story has said who goes, it is the first group of the tables.
    void UpdateCharacters()
    {
        var group = model.CurGroup ?? (libGroups.TryGetGroup(1, out var first) ? first : new(0, []));
        if (group.Id == curGroup?.Id || WhoIsHere(group) is not { Length: > 0 } here)
            return;
        group = group with { Characters = here };
        var (before, isFirst) = (curGroup, curGroup is null);
        curGroup = group;
        npcHub.Leader = MainCharacter;
        MainCharacter.Carry(lantern);
        if (isFirst)
        {
            SetMainCharacterTile(StartPosition());
            foreach (var follower in Characters.Skip(1)) // they have come together
                follower.MoveImmediately(ExplorationTilePosition.CellCenterToWorld(npcHub.Doorstep(follower)), NpcLayer.User);
        }
        foreach (var follower in before?.SecondaryCharacters ?? [])
            npcHub.RemoveGeneralBehaviour(follower.Id, FollowNpc);
        foreach (var follower in group.SecondaryCharacters)
            npcHub.AddGeneralBehaviour(follower.Id, new(FollowNpc, NpcFollowNpcBehaviour.CreateParams(group.MainCharacter.Id, 1, 2)));
    }

    /// Who lives on another part of the map comes along again there. The first who is to be seen leads; with tables or a state
    /// that have nobody of the group here, it is anybody else: somebody must walk.
    CharacterInfo[] WhoIsHere(CharacterGroupInfo group)
    {
        foreach (var character in group.Characters.Where(character => npcHub.Find(character.Id) is null))
            Log.Info($"[NPC] {character.Id} of group {group.Id} isn't on this part of the map: the others go alone");
        CharacterInfo[] here = [.. group.Characters.Where(character => npcHub.Find(character.Id) != null)];
        if (Array.Find(here, character => npcHub.NpcExists(character.Id)) is { } leader)
            return [leader, .. here.Where(character => character != leader)];
        Log.Error($"[NPC] Nobody of group {group.Id} is to be seen on this part of the map");
        if (curGroup != null || (npcHub.Everybody.FirstOrDefault(npc => npc.IsVisible) ?? npcHub.Everybody.FirstOrDefault()) is not { } anybody)
            return [];
        anybody.Show();
        return [new(anybody.Id, IsTrashInteracting: true), .. here.Where(character => character.Id != anybody.Id)];
    }

    MapCell StartPosition()
    {
        if (gameLevel.GetMainCharacterStartPosition(settings.GameLevel) is { } stored
            && new MapCell((int)MathF.Floor(stored.X), (int)MathF.Floor(stored.Y)) is var cell && openTiles.TileIsOpen(cell))
            return cell;
        var main = settings.EntryPoints.Values.Where(entry => entry.IsMain).ToArray();
        if (main.Length != 1)
            Log.Error($"Game level {settings.GameLevel} has {main.Length} main entry points; exactly one is where the characters begin");
        return main.FirstOrDefault()?.At ?? default;
    }

    /// The main character turns to the player with what they have got, unless they are busy.
    void ShowJoy(int itemId)
    {
        if (CharactersInited && MainCharacter is { IsVisible: true, IsIdle: true } main)
            main.ShowAnimation(new ShowAnimationAndRotateToCommand(StandardAnimations.BackpackBounce,
                main.WorldPosition + new Vector2(main.LooksRight ? 1 : -1, -1)), NpcLayer.Background);
    }

    // ---- Walking

    /// At once, and remembered.
    public void SetMainCharacterTile(MapCell cell)
    {
        MainCharacter.MoveImmediately(ExplorationTilePosition.CellCenterToWorld(cell), NpcLayer.User);
        StorePosition();
    }

    /// None when nobody can walk there.
    public ProlongedActionCommandBase? MoveToTile(MapCell tile)
    {
        if (!CharactersInited || !openTiles.TileIsOpen(tile))
            return null;
        return MainCharacter.TileGridPosition == tile ? new AlreadyThereCommand() : Walk(MainCharacter, tile);
    }

    /// Of these the one that the main character reaches first.
    public MapCell GetNearestTile(IReadOnlyList<MapCell> cells) => cells
        .Select(cell => (Cell: cell, LocomotionPathFinder.GetPath(MainCharacter.TileGridPosition, cell, openTiles)?.Count))
        .OrderBy(way => way.Count ?? int.MaxValue).First().Cell;

    static MoveByTilePositionCommand? Walk(NpcVisual character, MapCell tile)
    {
        var command = new MoveByTilePositionCommand(tile);
        return character.MoveByTile(command, NpcLayer.User) ? command : null;
    }

    /// Where the main character is next time. The queue calls it whenever somebody has arrived.
    public void StorePosition()
    {
        var cell = MainCharacter.TileGridPosition;
        gameLevel.SetPlayerTilePosition(settings.GameLevel, new(cell.X, cell.Y, 0));
    }

    // ---- Working

    /// Somebody free goes to one of the open cells around the object, and belongs to it until StopInteraction.
    /// None when nobody can: what quests ask for is the main character's own business.
    public ProlongedActionCommandBase? MoveToInteractionObject(IQueueTarget interaction, MapCell cell, MapItemType type)
    {
        StopInteraction(interaction); // they may have been held up
        if (FindSuitable(cell, type) is not { } character || !openTiles.TryGetEmptyNeighbors(cell, out var places))
            return null;
        curInteractions[interaction] = character;
        if (places.Contains(character.TileGridPosition))
            return new AlreadyThereCommand();
        // One wants to see them work: beside the object rather than before it, where they show their back, and behind it only when there is no other place.
        var inFront = places.Where(place => place.Y <= cell.Y).ToArray();
        var seen = npcHub.WithRoom(inFront.Length > 0 ? inFront : places, character);
        var (nearest, beside) = (WayTo(seen), WayTo([.. seen.Where(place => place.Y >= cell.Y)]));
        var way = beside != null && beside.Count <= nearest!.Count + 1 ? beside : nearest;
        var walk = Walk(character, way is null ? seen[0] : way[^1]);
        if (walk is null)
            curInteractions.Remove(interaction);
        return walk;

        // On foot: what lies nearest may be beyond the object.
        List<MapCell>? WayTo(IReadOnlyList<MapCell> places) =>
            places.Count == 0 ? null : LocomotionPathFinder.GetPath(character.TileGridPosition, places, openTiles, _ => true);
    }

    public ProlongedActionCommandBase? StartInteraction(IQueueTarget interaction, string standardAnimationType, Vector2 lookAt)
    {
        if (!curInteractions.TryGetValue(interaction, out var character))
            return null;
        var command = new ShowAnimationAndRotateToCommand(standardAnimationType, lookAt);
        return character.ShowAnimation(command, NpcLayer.User) ? command : null;
    }

    /// They are free again, wherever they are.
    public void StopInteraction(IQueueTarget interaction) => curInteractions.Remove(interaction);

    NpcVisual? FindSuitable(MapCell cell, MapItemType type) => FreeFor(type).Where(character => !character.IsInStory)
        .MinBy(character => Vector2IntHelper.Distance(character.TileGridPosition, cell));

    IEnumerable<NpcVisual> FreeFor(MapItemType type) => curGroup?.Characters
        .Take(type == MapItemType.SimpleItem ? int.MaxValue : 1)
        .Where(CanInteract).Select(character => npcHub[character.Id]) ?? [];

    bool CanInteract(CharacterInfo character) =>
        character.IsTrashInteracting && npcHub.NpcExists(character.Id) && !curInteractions.ContainsValue(npcHub[character.Id]);
}
