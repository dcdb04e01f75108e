using System.Numerics;
using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3;

/// Item views without a picture, for tests that look at what the rules report.
public sealed class HeadlessViews(Board board) : IItemViewPool
{
    public static HeadlessView Of(Board board, Entity item) => (HeadlessView)board.World.Get<IItemView>(item);

    /// Kinds that never have a picture.
    static bool IsInvisible(VisualTags tag) => tag is VisualTags.PointBomb || ItemSheets.Kinds.Of(tag).Type == null;

    public IItemView? GetItemFromPool(VisualTags tag, Vector3 position, Entity entity, int layer)
    {
        if (IsInvisible(tag))
            return null;
        var view = new HeadlessView(tag, entity, layer) { Position = position };
        board.World.Add<IItemView>(entity, view);
        return view;
    }
}

/// Keeps what it was told, so that a test can look.
public sealed class HeadlessView(VisualTags tag, Entity entity, int layers) : IItemView, ITrayView, IBushView, ICarpetView
{
    public VisualTags TargetTag { get; } = tag;
    public Entity LinkedEntity { get; private set; } = entity;
    public object ViewStrategy => this;

    public Vector3 Position { get; set; }
    public bool IsVisible { get; private set; } = true;
    /// Layers shown.
    public int Layers { get; private set; } = layers;
    public IItemView? Below { get; private set; }
    /// The last thing that happened to it: "Spawn", "MoveEnd", "Collect" ...
    public string Playing { get; private set; } = "Idle";
    public bool IsFigure { get; set; }
    public bool IsFigureRoot { get; set; }

    public void FixPosition(Vector3 position) => Position = position with { Z = 0 };
    public void FixPositionIncludingLayer(Vector3 position) => FixPosition(position);
    public void MoveTo(Vector2 position, bool isAbove = false) => Position = new(position, 0);

    public void HideVisual() => IsVisible = false;
    public void ShowVisual() => IsVisible = !LinkedEntity.IsNull;

    public void ShowVisual(Vector3 position)
    {
        FixPosition(position);
        ShowVisual();
    }

    public void ReturnToPool()
    {
        LinkedEntity = Entity.Null;
        IsVisible = false;
    }

    public void SetLayerIcon(int layer)
    {
        Layers = layer + 1;
        if (layer < 0)
            ReturnToPool();
    }

    public void InitUnderLayer(IItemView? below) => Below = below;

    public void OnIdle() => Playing = "Idle";
    public void OnSpawn() => Playing = "Spawn";
    public void OnMoveEnd(float speed) => Playing = "MoveEnd";
    public void OnCombo() => Playing = "Merge";
    public void OnCollect() => Playing = "Collect";
    public void HideAnimated() => Playing = "Collect";
    public void OnHint(Cell direction) => Playing = "Hint";
    public void OnShake() => Playing = "Shake";
    public void OnToOff() => Playing = "ToOff";

    public void OnLayerChange(int targetLevel, bool checkMin)
    {
        Layers = checkMin ? Math.Min(Layers, targetLevel) : targetLevel;
        Playing = "ReduceLayer";
    }

    // ---- Carpet, trays and bushes

    public (Cell From, float Delay)? Rolled { get; private set; }
    public void RollOut(Cell from, float delay) => Rolled = (from, delay);

    public void InitBerries(ReadOnlySpan<VisualTags> tags) { }
    public Vector3 HideBerry(VisualTags colour) => Position;
    public Vector3 PickFlower(int index) => Position;
}
