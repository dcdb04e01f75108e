using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Gives each figure its number, which its items carry, and an entity of its own.
sealed class IndexingFigureHelper(World world)
{
    readonly FiguresExtensionHelper extension = new();
    readonly Query marked = world.Query(Match.All<IsFigureComponent, PositionComponent>().None<ItemMovingComponent>());
    int figureIndex = 1;

    public void SetFigureIndexes(List<ActiveFigure> figures)
    {
        extension.ExtendFigures(figures);
        foreach (var figure in figures)
        {
            figureIndex++;
            // With an item missing, the others still go, but there is no reward.
            if (IndexFigureElements(figure) == figure.Elements.Count)
                SetFigureInfo(figure);
        }
    }

    int IndexFigureElements(ActiveFigure figure)
    {
        var count = 0;
        foreach (var item in marked)
            if (figure.HasElement(world.Get<PositionComponent>(item).Position))
            {
                world.Add(item, new FigureIndexComponent(figureIndex));
                count++;
            }
        return count;
    }

    void SetFigureInfo(ActiveFigure figure)
    {
        var info = world.Create(new FigureInfoComponent(figureIndex));
        if (figure.Reward != VisualTags.None)
            world.Add(info, new ItemSource(figure.Reward));
    }
}
