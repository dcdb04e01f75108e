/*
 * Turns each teleport of the level into two entities, an in-port and an out-port that share the
 * pair's Id, each with its own cell and gravity. A level without teleports leaves flags and world
 * untouched.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3.Levels;

/// The two ends of each teleport. They are tied to the places under them while the board is built.
static class TeleportsLoaderController
{
    public static void ConvertTeleportItems(Board board, LevelXml level)
    {
        if (level.LevelTeleports.Count == 0)
            return;
        foreach (var pair in level.LevelTeleports)
        {
            AddEnd(board, new TelePortInComponent(pair.Id), Fixture.InPort, new(pair.InX, pair.InY), new(pair.GravInX, pair.GravInY));
            AddEnd(board, new TelePortOutComponent(pair.Id), Fixture.OutPort, new(pair.OutX, pair.OutY), new(pair.GravOutX, pair.GravOutY));
        }
        board.InitFlags.AddToCollection<TeleportLinkToFieldPlacesInited>();
        board.World.Create(new PresetTeleportsInited());
    }

    static void AddEnd<TEnd>(Board board, TEnd end, Fixture fixture, Cell cell, Cell gravity) where TEnd : struct
    {
        var entity = board.Factory.CreateCoreTransform(ComponentType.Of<TEnd>(), cell);
        board.World.Add(entity, new GravityComponent(gravity));
        board.World.Add(entity, end);
        // The view needs a world position, which CreateCoreTransform must have given the entity,
        // as nothing here adds one.
        board.Views.Fixtures.Add(fixture, board.World.Get<WorldPositionComponent>(entity).Value, gravity);
    }
}
