/*
 * Readies trays for play: Begin shows the berries, and AddPart gives the parts the components by
 * which the damage and colour checks find them.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

public sealed class TrayInitSystem : LargeItemInitSystem<TrayCoreComponent, TrayInitFinished>
{
    /// <summary>
    /// Reused for each tray; GetTags clears it first, so no berry carries over.
    /// </summary>
    readonly VisualTags[] berries = new VisualTags[TrayHelper.Sockets];

    protected override void Begin(Entity item)
    {
        // A tray without the component counts as having no colours.
        TrayHelper.GetTags(World.GetOr(item, new DoubleItemCoreComponent()).Colours, berries);
        (Board.Views[item].ViewStrategy as ITrayView)?.InitBerries(berries);
    }

    protected override void AddPart(Entity part)
    {
        World.Add<TrayPartComponent>(part);
        World.Add<SplitCollectTargetComponent>(part);
        World.Add<DoubleMatchingColourAreaReact>(part);
        World.Add<RainbowColourTargetAreaReact>(part);
    }
}
