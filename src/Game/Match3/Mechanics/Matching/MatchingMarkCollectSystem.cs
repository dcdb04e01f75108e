/*
 * Puts the same collect request on each resting item that is marked and numbered as part of a
 * figure. The query leaves out items that have a request, so none is asked for twice.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Asks for the items of figures to be collected. Each figure sounds once.
public sealed class MatchingMarkCollectSystem : BoardSystem
{
    readonly HashSet<int> indexSet = [];
    CollectHandlerComponent request;
    Query matched = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<FigureIndexComponent>();
        matched = Find(Match.All<IsFigureComponent, FigureIndexComponent>().None<ItemMovingComponent, CollectHandlerComponent>());
    }

    protected internal override void ReadSettings() => request = new(Setting(M3Setting.MatchingMarkDelay));

    protected override void Update(float delta)
    {
        indexSet.Clear();
        foreach (var item in matched)
        {
            World.Add(item, request);
            // Add is true only for the first item of a number: five items of figure 7 give five
            // requests and one sound.
            if (indexSet.Add(World.Get<FigureIndexComponent>(item).Value))
                Sounds.Invoke(M3SoundEvent.SwipeFigure);
        }
    }
}
