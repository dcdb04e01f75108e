using System.Numerics;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.Puzzles;

/// A puzzle, beside the thing that it belongs to. It begins when the thing gets into its state and can be reached, is remembered
/// after each touch, and uses the thing once it is solved. Kinds say when that is.
public abstract class BasePuzzleController(PuzzlePlace place) : MapObjectComponent
{
    /// Touches that bring nothing new.
    const int AdviceAfter = 6;

    const int MostSteps = 1_000_000;

    [Inject] readonly IPuzzle infoPuzzle = null!;
    [Inject] readonly ITransactionController transactionController = null!;
    [Inject] readonly PuzzleDispatcher dispatcher = null!;
    [Inject] readonly CommandTimer clock = null!;
    [Inject] readonly LibAllMapItems libAllMapItems = null!;
    [Inject] readonly ILocalization texts = null!;
    [Inject] protected readonly IExplorationSoundDispatcher sounds = null!;
    [Inject(Optional = true)] readonly IExplorationAnalyticsController? analytics = null;

    PuzzlePictures pictures = null!;
    bool isLevelLoaded, inited, isDisguised;
    int mostRight, touchesSince;
    long startMillisec;

    /// It has taken over the map.
    public event Action? OnPuzzleStarted;

    public PuzzlePlace Place => place;
    public PuzzleId PuzzleId => PuzzleId.Create(MapObject.Id.LevelId, MapObject.MapObjectId);

    /// Its real parts, in the order in which they are saved, and those that only answer.
    public IReadOnlyList<BasePuzzlePart> Parts { get; private set; } = [];
    public IReadOnlyList<BasePuzzlePart> FakeParts { get; private set; } = [];

    public bool IsActive { get; private set; }

    /// The player has tried something, whatever came of it.
    public bool WasTouched
    {
        get
        {
            for (var i = 0; i < Parts.Count + FakeParts.Count; i++)
                if ((i < Parts.Count ? Parts[i] : FakeParts[i - Parts.Count]).Steps > 0)
                    return true;
            return false;
        }
    }

    /// The thing waits for this puzzle.
    bool IsItsTurn => MapObject.Record is { IsDeleted: false } record && record.State == place.State;

    /// Where the camera looks.
    public Vector2 ViewPosition => MapObject.Position + place.View;

    // ---- How it comes to be

    public static BasePuzzleController Create(PuzzlePlace place) => place.Kind switch
    {
        PuzzleKind.States => new StatesPuzzle(place),
        PuzzleKind.Torches => new TorchPuzzle(place),
        PuzzleKind.Fire => new FirePuzzle(place),
        PuzzleKind.Fountain => new FountainPuzzle(place),
        _ => new RotationPuzzle(place),
    };

    protected abstract BasePuzzlePart CreatePart(PuzzlePartPlace part);

    protected override void Created()
    {
        dispatcher.Add(this);
        Object.Add(pictures = new(place, Atlas, MapObject.Position));
        if (!place.IsOfThings)
            GatherParts();
    }

    void GatherParts()
    {
        Parts = FindParts();
        FakeParts = [.. place.Decoys.Select(Build)];
        foreach (var part in Parts)
        {
            part.OnStateChanged += ProcessPuzzleChange;
            part.OnClick += _ => Remember();
        }
        foreach (var part in FakeParts)
            part.OnClick += OnFakePartClick;
    }

    /// Each island has its pictures in an atlas of its own.
    string Atlas => $"objects_{libAllMapItems[MapObject.Type]?[(int)MapObject.LibId]?.Chapter ?? 1}";

    protected override void Destroyed() => dispatcher.Remove(this);

    protected virtual IReadOnlyList<BasePuzzlePart> FindParts() => [.. place.Parts.Select(Build)];

    /// Below its thing, but where the file has it.
    BasePuzzlePart Build(PuzzlePartPlace part)
    {
        var foot = (part.At is { } cell ? ExplorationTilePosition.CellCenterToWorld(cell) : MapObject.Position) + part.Shift;
        var built = CreatePart(part);
        Object.Add(new SceneObject(part.Picture, new PuzzlePartView(Atlas, place, part, foot), built)
            { Position = PuzzlePartView.PlaceOf(part, foot) - CorrectionZHelper.GetZCorrection(MapObject.Position) });
        built.SetState(part.First);
        return built;
    }

    /// The level stands. Whoever comes back goes on where they were.
    public void StartPuzzle()
    {
        isLevelLoaded = true;
        if (place.IsOfThings)
            GatherParts(); // now all of them stand
        if (infoPuzzle[PuzzleId] is { } record)
        {
            inited = true;
            RestoreFromSave(record);
        }
        else if (!IsItsTurn && (MapObject.Record is { IsDeleted: true } || MapObject.Record.State > place.State))
            FinishLongAgo(); // the story went past it before there was a puzzle
        else
            TryBegin();
    }

    // ---- What becomes of its thing

    public override void SetItemState(MapObjectStateParam state) => ChangeItemState(state);

    public override void ChangeItemState(MapObjectStateParam state)
    {
        ShowParts(state.LogicalState);
        if (isLevelLoaded)
            TryBegin();
    }

    public override void SetIsAvailable(bool isAvailable)
    {
        if (isAvailable && isLevelLoaded)
            TryBegin();
    }

    /// Its parts aren't there before the thing has a place for them, nor once it shows them itself. Those that stand beside it always are.
    void ShowParts(int state)
    {
        var isThere = place.SeenIn is not [var from, var to] || !isDisguised && state >= from && state <= to;
        foreach (var part in Parts.Concat(FakeParts))
            if (part.View is { } view)
                view.IsWanted = isThere;
    }

    public override void SetDisguised(bool isDisguised)
    {
        this.isDisguised = isDisguised;
        ShowParts(MapObject.ItemState);
    }

    /// Nobody else uses the thing while it waits for the puzzle. It begins only when its place lies open before the player.
    void TryBegin()
    {
        if (inited || !IsItsTurn)
            return;
        MapObject.BlockUse();
        if (!MapObject.IsAvailable)
            return;
        inited = IsActive = true;
        ActivateParts();
        dispatcher.StartPuzzle(this);
        OnPuzzleStarted?.Invoke();
        startMillisec = clock.GetRightTime();
        Tell("start", 0, 0);
    }

    protected virtual void ActivateParts()
    {
        foreach (var part in Parts.Concat(FakeParts))
            part.Activate();
    }

    // ---- What is saved

    void RestoreFromSave(PuzzleData record)
    {
        if (record.Parts.Count != Parts.Count)
            Log.Error($"Corrupt puzzle save data for mapObject {MapObject.MapObjectId}: {record.Parts.Count} parts are saved, and there are {Parts.Count}. What fits is kept");
        // Saved as solved and not used, or used and not saved as solved: the game was closed in between.
        IsActive = IsItsTurn;
        if (IsActive)
            ActivateParts();
        foreach (var (part, saved) in Parts.Zip(record.Parts))
            part.FromSave(Fit(saved, part.Place));
        ClassSpecificRestore();
        if (!IsActive)
        {
            FinishLongAgo();
            return;
        }
        MapObject.BlockUse();
        dispatcher.RestorePuzzle(this);
        OnPuzzleStarted?.Invoke();
    }

    /// What makes no sense begins anew: a part that can't be touched would lock the player in.
    PuzzlePartData Fit(PuzzlePartData saved, PuzzlePartPlace part) => saved with
    {
        IconState = saved.IconState < 0 ? part.First : saved.IconState,
        PartSteps = Math.Clamp(saved.PartSteps, 0, MostSteps),
        PartState = !IsActive ? saved.PartState : saved.PartState is PuzzleState.Correct or PuzzleState.Finished ? PuzzleState.Correct : PuzzleState.Active,
    };

    void FinishLongAgo()
    {
        FinishPuzzleParts();
        pictures.Come(isSeen: false);
    }

    protected virtual void ClassSpecificRestore() { }

    /// The map is its own again: what was right already is looked at.
    public virtual void Restored() => ProcessPuzzleChange();

    protected void Serialization(bool finished) =>
        infoPuzzle.UpdateState(PuzzleId, new(PuzzleId, isActive: !finished) { Parts = [.. Parts.Select(part => part.GetState())] });

    /// A touch is never lost, also when what it does takes a while. Whoever gets no further for a while gets a word of advice.
    void Remember()
    {
        if (!IsActive)
            return;
        Serialization(finished: false);
        var right = Parts.Count(part => part.IsDone);
        touchesSince = right > mostRight ? 0 : touchesSince + 1;
        mostRight = Math.Max(mostRight, right);
        if (touchesSince < AdviceAfter)
            return;
        touchesSince = 0;
        Say("_HINT");
    }

    // ---- The game

    /// Something has changed. Most kinds are solved when all parts are as they should be.
    public virtual void ProcessPuzzleChange()
    {
        if (!IsActive)
            return;
        if (Parts.All(part => part.IsCorrectState))
            FinishPuzzle();
        else
            Serialization(finished: false);
    }

    protected virtual void OnFakePartClick(BasePuzzlePart part) { }

    /// Solved. Everything else follows from the thing's next state.
    protected virtual void FinishPuzzle()
    {
        if (!IsActive)
            return;
        IsActive = false;
        FinishPuzzleParts();
        pictures.Come(isSeen: true);
        sounds.FireOnceEvent(place.SolvedSound);
        MapObject.UnblockUse();
        if (IsItsTurn)
            transactionController.StartTransaction(UseItemTransaction.Create(MapObject.MapObjectId, MapItemType.QuestItem));
        Serialization(finished: true);
        dispatcher.EndPuzzle(this);
        Tell("end", Parts.Sum(part => part.Steps), startMillisec == 0 ? 0 : (int)(clock.GetRightTime() - startMillisec));
    }

    protected virtual void FinishPuzzleParts()
    {
        foreach (var part in Parts)
            part.Finish();
    }

    public void Hum()
    {
        if (place.Singer.Length > 0)
            dispatcher.Say(place.Text + "_SINGS", place.Singer);
    }

    /// One part after the other shows itself, and its thing sings of it.
    public virtual void Navigate(BasePuzzlePart part)
    {
        pictures.Sing(part.Place);
        part.OnNavigate();
    }

    public void BlockTouch() => BlockTouch(true);
    public void UnblockTouch() => BlockTouch(false);

    void BlockTouch(bool isBlocked)
    {
        foreach (var part in Parts.Concat(FakeParts))
            part.IsTouchBlocked = isBlocked;
    }

    void Tell(string action, int steps, int milliseconds) =>
        analytics?.ExplorationEvent(new AnalyticPuzzleEvent((int)MapObject.LibId, steps, action, milliseconds));

    // ---- Its thing is touched

    /// While it runs it has a word of advice; while it waits for the player to come, nothing is for sale.
    public override bool AnswersTap()
    {
        if (IsActive)
            Say("_HELP");
        return IsActive;
    }

    /// One of its texts, if there is such.
    public void Say(string ending)
    {
        if (texts.HasIdent(place.Text + ending))
            dispatcher.Say(place.Text + ending, MapObject);
    }
}
