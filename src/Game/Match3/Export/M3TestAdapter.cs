using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Routines;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Game.Match3;

/// Plays a level from outside its window, for tests and automated play.
/// Whoever uses it updates the board; its steps over several frames are routines.
public sealed class M3TestAdapter(Board board)
{
    public const float Frame = Board.StepSeconds;

    readonly InfoExporterSystem exporterSystem = board.World.System<InfoExporterSystem>();
    readonly InputProcessSystem inputSystem = board.World.System<InputProcessSystem>();
    readonly Query hinted = board.World.Query<HasMoveComponent, PositionComponent>();
    readonly Query items = board.World.Query<FieldItemComponent, PositionComponent>();
    Dictionary<string, CellInfo> fieldInfo = [];

    /// Puts the level on the board and leads it to the first frame of play, as the session does in the game.
    public void Load(LevelXml level)
    {
        LevelBuilder.InitLevel(board, level);
        Lead();
        // Large levels are shown from end to end first.
        for (var left = 60 / Frame; board.LifeTime.Phase != ComponentType.Of<LtMainLoopComponent>(); left--)
        {
            if (left < 0)
                throw new LevelException(level.Source, 0, "the board is never ready for play");
            board.Update(Frame);
        }
    }

    /// Takes the session's place: the board is shown as soon as it stands, and then played.
    public void Lead()
    {
        board.Camera.OnFirstShowFinished += board.LifeTime.Play;
        Init();
        if (board.LifeTime.Phase == ComponentType.Of<LtVisualStartComponent>())
            board.Camera.ShowFields();
        else
            board.LifeTime.OnMainLoopStart += board.Camera.ShowFields;
    }

    /// Takes the player's place: the board accepts moves.
    public void Init()
    {
        var touch = board.World.System<TouchControlSystem>();
        (touch.InputEnabled, touch.FirstIdle) = (true, false);
    }

    public void MakeSwipe(Cell cell, Cell direction) => inputSystem.AddSwipe(cell, direction);

    /// The first tap of the two is what sets a bomb off.
    public void MakeDoubleClick(Cell cell)
    {
        inputSystem.AddClick(cell);
        inputSystem.AddDoubleClick(cell);
    }

    /// What the game would hint, as soon as it knows: where it begins, and in which direction; in none when it is a tap.
    public (Cell Cell, Cell Direction)? HintedMove
    {
        get
        {
            foreach (var item in hinted)
                if (board.World.Get<HasMoveComponent>(item).SwipeDirection is var direction && direction != Cell.Zero)
                    return (CellOf(item), direction);
            return hinted.IsEmpty ? null : (CellOf(hinted.First), Cell.Zero);
        }
    }

    public void MakeHintedMove()
    {
        if (HintedMove is not { } move)
            return;
        if (move.Direction == Cell.Zero)
            MakeDoubleClick(move.Cell);
        else
            MakeSwipe(move.Cell, move.Direction);
    }

    /// Puts an item in the place of what lies on the cell.
    public void PutItem(VisualTags tag, Cell cell)
    {
        foreach (var item in items)
            if (CellOf(item) == cell)
            {
                board.Views[item].ReturnToPool();
                board.World.Destroy(item);
            }
        board.World.Add<AccessibleComponent>(board.Factory.CreateItem(tag, cell));
    }

    /// Everything has come to rest.
    public bool CanMakeTurn => exporterSystem.IsFieldStable;

    /// Reads the board, which takes until it rests. FieldInfo holds it afterwards.
    public IEnumerator<Wait> GetFieldInfo()
    {
        fieldInfo.Clear();
        exporterSystem.PutFieldInfoQuery();
        while (exporterSystem.GetFieldInfo().Count == 0)
            yield return Wait.Frame;
        fieldInfo = Copy(exporterSystem.GetFieldInfo());
    }

    /// The caller's own copy.
    public Dictionary<string, CellInfo> FieldInfo => Copy(fieldInfo);

    /// Ends the level, and lets the board clear itself.
    public IEnumerator<Wait> TearDown()
    {
        board.LifeTime.Destroy();
        yield return Wait.Seconds(0.2f);
    }

    Cell CellOf(Entity item) => board.World.Get<PositionComponent>(item).Position;

    static Dictionary<string, CellInfo> Copy(IReadOnlyDictionary<string, CellInfo> info) =>
        info.ToDictionary(cell => cell.Key, cell => cell.Value with { ItemsInfo = [.. cell.Value.ItemsInfo] });
}
