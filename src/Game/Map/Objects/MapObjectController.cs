using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Npcs;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.Objects;

/// Something that stands on the map and goes through states.
public sealed class MapObjectController(ObjectId id, uint libId, MapItemType type, MapCell cell) : Component
{
    [Inject] readonly Pictures pictures = null!;
    [Inject] readonly ExplorationFieldController field = null!;
    [Inject] readonly OpenTilesController openTiles = null!;
    [Inject] readonly IAllMapObjectsGlobal mapObjects = null!;
    [Inject] readonly ITransactionController transactionController = null!;
    [Inject] readonly CharactersGroupController charactersGroup = null!;
    [Inject] readonly InteractionQueue interactionQueue = null!;

    readonly SpriteRenderer view = new() { SortingOrder = MapOrder.Standing };
    readonly ObjectTileSize footprint = new($"{type} {libId}", cell);
    MapObjectInteraction interaction = null!;

    public ObjectId Id => id;
    public uint LibId => libId;
    public MapItemType Type => type;
    public MapCell Cell => cell;
    public int ItemState { get; private set; }

    /// Somebody can get to it.
    public bool IsAvailable => openTiles.TryGetEmptyNeighbors(cell, out _);

    /// The player wants it used. False when that is on its way already, or can't be.
    public bool OnUse() => IsAvailable && interactionQueue.TryAddObjectInteraction(id, type, ItemState, interaction);

    public void OnObjectSetState(int state)
    {
        ItemState = state;
        view.Sprite = pictures.Find($"objects/{libId}_{state}") ?? pictures[$"objects/{libId}"]; // decor looks the same in all states
    }

    /// Its ground is free at once; unless forced, it is still seen going.
    public void OnObjectDelete(bool force = false)
    {
        footprint.ReleaseTile();
        Object.Destroy(force ? 0 : 1);
    }

    protected override void Created()
    {
        Object.Position = CorrectionZHelper.GetZCorrection(ExplorationTilePosition.CellCenterToWorld(cell));
        Object.Add(view);
        interaction = new(this, mapObjects[type]!, charactersGroup, transactionController);
        field.SetCellObjectId(footprint);
        mapObjects[type]!.CheckIn(id, libId);
        var saved = mapObjects[type]!.GetOrCreateObject(id);
        if (saved.IsDeleted)
            OnObjectDelete(force: true);
        else
            OnObjectSetState(saved.State);
    }
}
