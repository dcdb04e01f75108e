/*
 * Collects the marked cells, then tags each field item whose position is among them.
 */
namespace Cloudlift.Game.Match3.Levels;

/// Marks the items that a tutorial points at.
static class TutorialLoadController
{
    public static void ConvertTutorialItems(Board board, LevelXml level)
    {
        if (level.LevelTutorItems.Count == 0)
            return;
        // A set, so that two marks on one cell tag its item once.
        var marks = level.LevelTutorItems.Select(mark => new Cell(mark.PosX, mark.PosY)).ToHashSet();
        foreach (var item in board.World.Query<FieldItemComponent, PositionComponent>())
            if (marks.Contains(board.World.Get<PositionComponent>(item).Position))
                board.World.Add(item, new TutorialHintComponent());
    }
}
