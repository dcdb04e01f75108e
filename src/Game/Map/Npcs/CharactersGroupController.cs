using Cloudlift.Engine.Mathematics;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Npcs;

/// Who walks and works for the player. The first is the main character.
public sealed class CharactersGroupController(OpenTilesController openTiles)
{
    readonly Dictionary<IQueueTarget, NpcVisual> curInteractions = [];

    public List<NpcVisual> Characters { get; } = [];
    public bool HasFreeCharacter => Characters.Any(IsFree);

    /// None when the tile isn't open.
    public ProlongedActionCommandBase? MoveToTile(MapCell tile) => Move(Characters[0], tile);

    /// Somebody free goes to the object and belongs to it until StopInteraction; none when nobody can.
    public ProlongedActionCommandBase? MoveToInteractionObject(IQueueTarget interaction, MapCell cell, MapItemType type)
    {
        // What quests ask for is done by the main character alone.
        var able = Characters.Take(type == MapItemType.QuestItem ? 1 : int.MaxValue).Where(IsFree);
        if (able.MinBy(character => Vector2IntHelper.Distance(character.TileGridPosition, cell)) is not { } nearest || !openTiles.TryGetEmptyNeighbors(cell, out var places))
            return null;
        curInteractions[interaction] = nearest;
        return Move(nearest, places.MinBy(place => Vector2IntHelper.Distance(place, nearest.TileGridPosition)));
    }

    public ProlongedActionCommandBase StartInteraction(IQueueTarget interaction, string standardAnimationType)
    {
        var command = new ShowAnimationCommand(standardAnimationType);
        curInteractions[interaction].ShowAnimation(command);
        return command;
    }

    public void StopInteraction(IQueueTarget interaction) => curInteractions.Remove(interaction);

    bool IsFree(NpcVisual character) => !curInteractions.ContainsValue(character);

    static MoveByTilePositionCommand? Move(NpcVisual character, MapCell tile)
    {
        var command = new MoveByTilePositionCommand(tile);
        return character.MoveByTile(command) ? command : null;
    }
}
