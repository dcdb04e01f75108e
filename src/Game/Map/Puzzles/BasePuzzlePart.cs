using System.Numerics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Npcs;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Map.Puzzles;

/// Something of a puzzle that is touched. Kinds say what comes of it; the puzzle says when it is solved.
public abstract class BasePuzzlePart(PuzzlePlace puzzle, PuzzlePartPlace place) : MapObjectComponent
{
    [Inject] readonly PuzzleDispatcher dispatcher = null!;
    [Inject] protected readonly IExplorationSoundDispatcher sounds = null!;
    [Inject] readonly OpenTilesController openTiles = null!;
    [Inject] readonly InteractionQueue interactionQueue = null!;
    [Inject] readonly CharactersGroupController charactersGroup = null!;

    /// It was touched while nothing can come of it yet, and somebody said so.
    public event Action? OnShowUnlockedHint;

    /// The puzzle looks whether it is solved.
    public event Action? OnStateChanged;

    public event Action<BasePuzzlePart>? OnClick;

    public PuzzlePlace Puzzle => puzzle;
    public PuzzlePartPlace Place => place;

    /// None for a thing of the island that is a part: it has a look of its own.
    public PuzzlePartView? View => Get<PuzzlePartView>();

    /// Which of its states it is in; -1 before it has any. After the highest comes 0.
    public int CurrentState { get; private set; } = -1;
    public virtual int StatesCount => puzzle.Looks.Length - 1;

    public PuzzleState State { get; protected set; }
    public int CorrectState => place.Right ?? puzzle.Right;

    /// Touches that it has answered.
    public int Steps { get; private set; }

    /// It waits for something, and doesn't answer meanwhile.
    public bool IsTouchBlocked { get; set; }

    /// As it should be.
    public bool IsRightState => CurrentState == CorrectState;

    /// Nothing that it does stands in the way of the end.
    public virtual bool IsCorrectState => IsRightState;

    /// Whoever brings it there has got further.
    public virtual bool IsDone => IsCorrectState;

    // ---- Its life

    /// The puzzle begins.
    public void Activate()
    {
        TurnOn();
        State = PuzzleState.Active;
        SetState(place.First);
    }

    public virtual void TurnOn()
    {
        if (View is not { } view)
            return;
        view.CanBeTouched = true;
        view.Motion.OnUnlock();
    }

    public PuzzlePartData GetState() => new() { PartState = State, IconState = CurrentState, PartSteps = Steps };

    public virtual void FromSave(PuzzlePartData data)
    {
        TurnOn();
        (Steps, State) = (data.PartSteps, data.PartState);
        SetState(data.IconState);
        Restored();
    }

    /// What else was to be seen of the saved state.
    protected virtual void Restored() { }

    /// The puzzle is solved.
    public abstract void Finish();

    /// Its thing can be reached: it can be seen what it will be.
    public override void SetIsAvailable(bool isAvailable)
    {
        if (!isAvailable || State > PuzzleState.Locked)
            return;
        State = PuzzleState.Unlocked;
        View?.Motion.OnUnlock();
    }

    // ---- A touch

    public void ClickHandler()
    {
        if (IsTouchBlocked)
            return;
        switch (State)
        {
            case PuzzleState.Unlocked:
                ShowUnlockedHint();
                break;
            case PuzzleState.Active or PuzzleState.Correct:
                Steps++;
                PuzzleActiveAction();
                OnClick?.Invoke(this);
                break;
        }
    }

    protected abstract void PuzzleActiveAction();

    /// What the touch does, once somebody is there if that is needed. The puzzle does it too.
    public abstract void RunAction();

    /// With somebody who walks there, or at once.
    protected void Act()
    {
        if (place.Walks)
            StartPlayerInteraction();
        else
            RunAction();
    }

    protected void StartPlayerInteraction()
    {
        if (!TryGetEmptyNeghbors(out var around))
            ShowUnlockedHint();
        else
            interactionQueue.TryAddAction(new PuzzleQueueTarget(charactersGroup.GetNearestTile(around), charactersGroup, this));
    }

    /// The ground next to it where somebody can stand.
    public bool TryGetEmptyNeghbors(out List<MapCell> cells)
    {
        var own = ExplorationTilePosition.WorldToCell(Position);
        if (!openTiles.TryGetEmptyNeighbors(own, out cells))
            cells = [.. Vector2IntHelper.GetAdjacentXY(own).Where(openTiles.TileIsOpen)];
        return cells.Count > 0;
    }

    /// Where its foot stands, and where one aims.
    public Vector2 Position => Object.WorldPosition is var at ? new(at.X, at.Y) : default;
    public Vector2 Middle => View?.Middle ?? Position + new Vector2(0, 0.4f);

    /// Somebody has come, and would begin now. False: nothing comes of it.
    public virtual bool CanBegin() => State is PuzzleState.Active or PuzzleState.Correct;

    // ---- States

    public void NextVisualState() => SetState(CurrentState + 1);

    public virtual void SetState(int value) => CurrentState = value > StatesCount ? 0 : value;

    protected void InvokeEvent() => OnStateChanged?.Invoke();

    /// Over what is right for good.
    public virtual void SetFinalIcon() { }
    public virtual void RestoreStateIcon() { }

    // ---- To be seen and heard

    /// Here is something to touch.
    public virtual void OnNavigate()
    {
        if (!place.IsQuiet)
            View?.Motion.OnNavigate();
    }

    protected bool ShowHint(string key)
    {
        if (key.Length == 0)
            return false;
        dispatcher.Say(key, MapObject);
        return true;
    }

    protected void ShowUnlockedHint()
    {
        if (ShowHint(puzzle.Text.Length > 0 ? puzzle.Text + "_HINT" : ""))
            OnShowUnlockedHint?.Invoke();
    }

    protected void Sound(string? name) => sounds.FireOnceEvent(name);
}

/// Somebody walks to a part of a puzzle, and only then it acts.
public sealed class PuzzleQueueTarget(MapCell target, CharactersGroupController playerController, BasePuzzlePart controller) : IQueueTarget
{
    public bool IsExclusive => false;
    public bool IsEqual(IQueueTarget other) => other is PuzzleQueueTarget same && same.Part == controller;

    BasePuzzlePart Part => controller;

    public ProlongedActionCommandBase? MovePlayerToTarget() => playerController.MoveToTile(target);

    public ProlongedActionCommandBase? StartInteraction()
    {
        if (!controller.IsAlive || !controller.CanBegin())
            return null;
        var work = new ShowAnimationAndRotateToCommand(StandardAnimations.InteractionLow, controller.Position);
        return playerController.MainCharacter.ShowAnimation(work, NpcLayer.User) ? work : new AlreadyThereCommand();
    }

    public void StartAction()
    {
        if (controller.IsAlive)
            controller.RunAction();
    }

    public void AbortInteraction() { }
}
