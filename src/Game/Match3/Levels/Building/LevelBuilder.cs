using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Match3.Levels;

/// Puts a level on a new board: document in, board out. A window, a test and automated play all come this way.
public static class LevelBuilder
{
    /// Ends with the board in its init phase; the next updates finish the building and lead on to the visual start.
    /// The document is used up: random colours and drop tables are worked into it. Give a copy to keep it.
    /// <param name="missionId">the number under which the level is counted</param>
    public static void InitLevel(Board board, LevelXml level, int missionId = 0)
    {
        board.Level = level;
        InitFieldMatrix(board, level);
        new RandomColorGenerator(level, board.Random).GenerateField();

        DropEmptyFrames(board, level);
        if (level.FrameScheme.Frames.Count > 0)
            board.World.Create(new MultipleFrameComponent());
        FieldLoadController.ConvertField(board, level);
        SimpleItemLoadController.ConvertSimpleItems(board, level);
        EmittersLoadController.ConvertEmitters(board, level);

        TeleportsLoaderController.ConvertTeleportItems(board, level);
        foreach (var kind in board.Kinds.All)
            kind.Load?.Invoke(board, level);
        // Last, so that a mark finds whatever stands on its cell.
        TutorialLoadController.ConvertTutorialItems(board, level);

        board.World.Create(new EmittersInited());

        InitAccumBonus(board, level);
        board.World.Create(new CoreAnalyticsComponent(0, missionId, 0, 0));
        board.World.Create(new AnalyticMissionActionComponent(AnalyticMissionAction.Start));
        board.Mission.SetMissionInfo(level.LevelGoals, level.LevelMoves);
    }

    /// Without boosters to pay there is no bar.
    static void InitAccumBonus(Board board, LevelXml level)
    {
        var scheme = level.AccumBonus;
        foreach (var item in scheme.BonusItems.Where(item => !AccumBonusHelper.CanPay(item)).ToArray())
        {
            Log.Error($"{level.Place(item)}: the bonus bar can't pay {item.count} {item.bonusType}; it is left out");
            scheme.BonusItems.Remove(item);
        }
        if (scheme.BonusItems.Count == 0 || scheme.countEnergy <= 0)
            return;
        board.World.Create(new AccumBonusDataComponent(scheme.countEnergy));
        foreach (var item in scheme.BonusItems)
            board.World.Create(new AccumBonusItemDataComponent(item.bonusType, item.count));
    }

    /// A frame without places could never be left, and one without a size would keep the whole field out of play.
    static void DropEmptyFrames(Board board, LevelXml level)
    {
        var scheme = level.FrameScheme;
        foreach (var frame in scheme.Frames.ToArray())
            if (!board.Matrix.Tiles.Any(tile => scheme.Holds(frame, new Cell(tile.Pos2IntX, tile.Pos2IntY))))
            {
                Log.Error($"{level.Place(frame)}: the frame holds no place; it is left out");
                scheme.Frames.Remove(frame);
            }
    }

    static void InitFieldMatrix(Board board, LevelXml level)
    {
        foreach (var tile in level.LevelTiles)
            if (!board.Matrix.AddCell(tile))
                Log.Error($"{level.Place(tile)}: the cell ({tile.Pos2IntX}, {tile.Pos2IntY}) has a place already");
    }
}
