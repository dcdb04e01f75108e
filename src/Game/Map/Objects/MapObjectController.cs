using System.Numerics;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.Objects;

/// Something that stands on the map and goes through states: its record in the model, whether one gets to it, and its use.
/// What is seen and heard of it are the components beside it and below.
public sealed class MapObjectController(GameLevelSettings.MapObjectPlace place, int gameLevel) : Component
{
    const float SecondsToGo = 1;

    [Inject] readonly ExplorationFieldController field = null!;
    [Inject] readonly MapObjectStates states = null!;
    [Inject] readonly LibAllMapItems libAllMapItems = null!;
    [Inject] readonly IAllMapObjectsGlobal mapObjects = null!;
    [Inject] readonly ITransactionController transactionController = null!;
    [Inject] readonly FootBridges bridges = null!;

    bool useBlocked;

    public event Action<bool>? OnAvailabilityChange, OnSelectStateChanged;

    /// Also when nothing comes of it.
    public event Action? OnTryUseItem;
    public event Action? OnUseItemEvent;

    public ObjectId Id { get; } = new(place.Id, gameLevel);
    public int MapObjectId => place.Id;
    public uint LibId => place.LibId;
    public MapItemType Type => place.Type;
    public MapCell Cell => place.At;

    /// Where its foot stands.
    public Vector2 Position => place.Position;

    public int ItemState { get; private set; }
    public MapObjectState State { get; private set; } = new();

    /// The ground that it takes.
    public ObjectTileSize TileSize { get; private set; } = null!;

    /// Somebody can get to it.
    public bool IsAvailable { get; private set; }
    public bool CloudsOpened { get; private set; }
    public bool IsSelected { get; private set; }

    /// One sees it grow, step by step: the story waits for it.
    public bool IsBeingBuilt { get; internal set; }

    /// Cleared away; what is still to be seen of it is decor.
    public bool IsGone { get; private set; }

    /// Over it: for pop-ups, bubbles and markers.
    public SceneObject Pivot { get; } = new("Pivot") { Position = new(0, 1, 0) };

    /// Where the camera looks.
    public Vector2 NavigationPivot => Position + (State.ViewPosition ?? new(0, 0.4f));

    public MapObjectInteraction? Interaction => Get<MapObjectInteraction>();
    public ITargetPointControl? TargetPointControl => Object.GetBelow<ITargetPointControl>();

    IMapObjectGlobal Model => mapObjects[Type]!;

    public MapObject Record => Model.GetOrCreateObject(Id);
    public StateInfo? GetObjectState() => Model.GetObjectState(Id);

    protected override void Created()
    {
        Object.Position = CorrectionZHelper.GetZCorrection(Position);
        Object.Add(Pivot);
        Model.CheckIn(Id, LibId);
        State = states[LibId, VisualState(Record.State)];
        TileSize = new(Object.Name, Cell, State.Tiles, State.HasPlaceOnMap ?? true) { KeepsTiles = Type == MapItemType.QuestDecorItem };
        TileSize.OnSetIsAvailable += SetIsAvailable;
        TileSize.OnActivate += ActivateTouch;
        field.SetCellObjectId(TileSize);
    }

    /// When all that belongs to it is there.
    public void Init()
    {
        var record = Record;
        if (!record.IsValid)
        {
            Log.Error($"{Object.Name}: the model has no valid record of {Id}");
            Object.DestroyNow();
            return;
        }
        if (!record.IsDeleted || State.DoNotDestroy == true)
            Tell(record.State, isChanged: false);
        if (record.IsDeleted)
        {
            OnObjectDelete(longAgo: true);
            Model.DeleteObject(Id);
        }
        else
            Model.CheckAutoStartAction(Id);
    }

    // ---- What the model has decided, as the map plays it

    /// At once.
    public void OnObjectSetState(int state) => Tell(state, isChanged: true);

    /// The player sees how it becomes so.
    public void OnObjectNextState(int state)
    {
        if (Record.IsValid)
            Parts(part => part.ChangeItemState(ParamOf(state, isChanged: true)));
        Tell(state, isChanged: true, isAnnounced: true);
    }

    void Tell(int state, bool isChanged, bool isAnnounced = false)
    {
        if (!Record.IsValid)
            return;
        var param = ParamOf(state, isChanged && !isAnnounced);
        (ItemState, State) = (state, param.State);
        bridges.Set(MapObjectId, Position, State.Deck);
        Parts(part => part.SetItemState(param));
        TileSize.SetTiles(State.Tiles ?? ObjectTileSize.OneCell);
        TileSize.SetHasPlaceOnMap(State.HasPlaceOnMap ?? true);
    }

    MapObjectStateParam ParamOf(int state, bool isChanged) => VisualState(state) is var look ? new(state, look, states[LibId, look], isChanged) : default;

    int VisualState(int state) => libAllMapItems[Type]?.GetState((int)LibId, state)?.VisualOrder ?? state;

    /// Its ground is free at once. Unless it went long ago, one sees and hears it go.
    public void OnObjectDelete(bool longAgo = false)
    {
        if (IsGone)
            return;
        IsGone = true;
        TileSize.ReleaseTile();
        if (State.DoNotDestroy == true)
        {
            Parts(part => part.SetTouchColliderActive(false));
            Parts(part => part.ObjectBecomeDecor());
            return;
        }
        if (!longAgo)
            Parts(part => part.DeleteObject());
        Object.Destroy(longAgo ? 0 : SecondsToGo);
    }

    /// It can't be tapped any more.
    public void RemoveTouchCollider() => Parts(part => part.SetTouchColliderActive(false));

    /// Flags that only some of its parts know what to do with.
    public void Parts(Action<MapObjectComponent> tell) => Object.Broadcast(tell);

    public void Animate(string animation) => Parts(part => part.Animate(animation));

    // ---- Whether one gets to it

    void SetIsAvailable(bool isAvailable)
    {
        if (isAvailable == IsAvailable || IsGone)
            return;
        IsAvailable = isAvailable;
        OnAvailabilityChange?.Invoke(isAvailable);
        Parts(part => part.SetIsAvailable(isAvailable));
        Animate(isAvailable ? MapObjectAnimations.Unlock : MapObjectAnimations.Lock);
    }

    void ActivateTouch()
    {
        if (IsGone)
            return;
        CloudsOpened = true;
        Parts(part => part.SetTouchColliderActive(true));
    }

    // ---- Its use

    /// Whether the player may want it: not while it waits for its turn.
    public bool CanInteract => !IsGone && Interaction is { CanAddAction: true };
    public bool InteractsWithPlayer => Interaction is { PlayerInteractsWithObject: true };

    /// Somebody else decides for now when it is used.
    public void BlockUse() => useBlocked = true;
    public void UnblockUse() => useBlocked = false;

    /// The player tapped it: the first of its parts that has an answer gives it.
    public void Tap()
    {
        foreach (var part in Object.Components.ToArray())
            if (part is MapObjectComponent { IsOn: true } asked && asked.AnswersTap())
                return;
    }

    /// The player wants it used. Who can't get there is shown the way.
    public void OnUse()
    {
        OnTryUseItem?.Invoke();
        if (useBlocked || IsGone || InteractsWithPlayer || Record.IsDeleted)
            return;
        if (!IsAvailable)
        {
            transactionController.StartVisualTransaction(new ShowRouteActionData(MapObjectId));
            Animate(MapObjectAnimations.IsLocked);
            return;
        }
        OnSelect(false);
        Interaction?.InitUserInteraction();
    }

    /// Somebody has come and worked; or the state wants it, without anybody.
    public void DoAction(bool isAuto) => transactionController.StartTransaction(UseItemTransaction.Create(MapObjectId, Type, isAuto, State.UseItemSound));

    public void OnSelect(bool isSelected)
    {
        if (IsSelected == isSelected)
            return;
        IsSelected = isSelected;
        OnSelectStateChanged?.Invoke(isSelected);
        Animate(isSelected ? MapObjectAnimations.OnSelect : MapObjectAnimations.Idle);
    }

    /// Opens what it has to say about its price, with or without moving the camera.
    public void InvokeSelection(bool navigateCamera = true) => Parts(part => part.OnInvokeSelection(navigateCamera));
    public void ShowPrice() => InvokeSelection(navigateCamera: false);

    /// Its reward is given: one hears it.
    public void OnUseItemInvoke() => OnUseItemEvent?.Invoke();
}
