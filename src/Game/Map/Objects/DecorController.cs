using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Npcs;
using Cloudlift.Game.Map.Screen;

namespace Cloudlift.Game.Map.Objects;

/// Scenery that answers to a tap: it moves, and whoever walks for the player has something to say about it.
/// Where its file names a kind of interaction, they go there first.
public sealed class DecorController : MapObjectComponent
{
    [Inject] readonly LibAllMapItems libAllMapItems = null!;
    [Inject] readonly OpenTilesController openTiles = null!;
    [Inject] readonly InteractionQueue interactionQueue = null!;
    [Inject] readonly CharactersGroupController charactersGroup = null!;
    [Inject] readonly IGamePopUps gamePopUps = null!;

    public override bool AnswersTap()
    {
        if (MapObject.State.InteractionType is null)
            RunSimpleAction();
        else if (MapObject.IsAvailable && openTiles.TryGetEmptyNeighbors(MapObject.Cell, out var around))
            interactionQueue.TryAddObjectInteraction(MapObject.Id, MapObject.Type, MapObject.ItemState,
                new DecorQueueTarget(charactersGroup.GetNearestTile(around), charactersGroup, this));
        return true;
    }

    public void RunSimpleAction()
    {
        MapObject.Animate(MapObjectAnimations.OnObjectClick);
        if (charactersGroup.CharactersInited && libAllMapItems[MapObject.Type]?[(int)MapObject.LibId] is { Hints: { Length: > 0 } hint })
            gamePopUps.CreateTextBubble(charactersGroup.MainCharacter.Pivot, hint);
    }
}

/// Somebody goes next to the scenery, and then it answers.
public sealed class DecorQueueTarget(MapCell cell, CharactersGroupController charactersGroup, DecorController decor) : IQueueTarget
{
    public bool IsExclusive => false;
    public bool IsEqual(IQueueTarget other) => other == this;

    public ProlongedActionCommandBase? MovePlayerToTarget() => charactersGroup.MoveToTile(cell);
    public ProlongedActionCommandBase StartInteraction() => new AlreadyThereCommand();
    public void StartAction() => decor.RunSimpleAction();
    public void AbortInteraction() { }
}
