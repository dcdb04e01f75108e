using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Walls protect foam, and ice, chains and sand that break don't hurt it.
public sealed class FoamAreaCheckSystem() : TopEffectAreaCheckSystem<FoamItemComponent>(Match.Everything.None<EffectItemComponent>())
{
    WallInfoSystem walls = null!;

    protected override void Created()
    {
        base.Created();
        walls = World.System<WallInfoSystem>();
    }

    protected override bool IsProtected(Cell target, Cell source) => walls.WallBlocksLine(target, source - target);
}
