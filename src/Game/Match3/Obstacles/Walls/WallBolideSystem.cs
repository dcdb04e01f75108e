/*
 * Takes the tile under each flying rocket, works out the wall edge behind it and gives the
 * reachable wall on that edge a collect request. Walls that have a request already are not in the
 * shared query.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Rockets hurt the walls that they fly through.
public sealed class WallBolideSystem : BoardSystem
{
    Query bolides = null!, reachable = null!;
    CollectHandlerComponent request;

    protected override void Created()
    {
        RequireMainLoop();
        reachable = Require(WallAreaCheckSystem.Reachable);
        bolides = Require<RocketBolideVisualComponent, WorldPositionComponent>();
    }

    protected internal override void ReadSettings() => request = new(Setting(M3Setting.BoxAreaDelay));

    protected override void Update(float delta)
    {
        foreach (var bolide in bolides)
        {
            var cell = Board.Positions.GetTile(World.Get<WorldPositionComponent>(bolide).Value);
            // The direction is turned round to get the edge that the rocket has just crossed: for
            // one flying right, the left edge of its tile.
            var crossed = WallsHelper.GetStraightDirectionWall(cell, -World.Get<RocketBolideVisualComponent>(bolide).Direction);
            foreach (var wall in reachable)
                if (World.Get<WallComponent>(wall) is var (_, start, end) && crossed == new WallsHelper.WallInfo(start, end))
                    World.Add(wall, request);
        }
    }
}
