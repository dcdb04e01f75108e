using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Ground;
using Cloudlift.Game.Map.Npcs;
using Cloudlift.Game.Map.Screen;

namespace Cloudlift.Game.Map.Touch;

/// Taps on people, and on the ground: there one goes. The scenery answers too.
public sealed class ExplorationTouchController : Component, ITouchHandler
{
    [Inject] readonly MasterTouchController touchController = null!;
    [Inject] readonly OpenTilesController openTiles = null!;
    [Inject] readonly CharactersGroupController charactersGroup = null!;
    [Inject] readonly InteractionQueue interactionQueue = null!;
    [Inject] readonly Breeze breeze = null!;

    readonly List<TouchShape> hitResults = [];
    Tap currentTouch;
    Vector2 place;
    NpcVisual? npc;

    protected override void Started() => touchController.AddHandler(this, TouchHandler.Exploration);

    bool ITouchHandler.TouchBegin(IReadOnlyList<TouchData> touches)
    {
        (npc, currentTouch) = (null, default);
        if (touches is not [var touch] || Camera.Main(Stage) is not { } camera)
            return false;
        currentTouch = Tap.Begin(Time, touch.MousePosition);
        place = camera.ScreenToWorld(touch.MousePosition);
        Stage.TouchShapesAt(place, hitResults);
        npc = hitResults.Select(shape => shape.Object.GetAbove<NpcVisual>()).FirstOrDefault(found => found != null);
        return false;
    }

    void ITouchHandler.TouchMove(IReadOnlyList<TouchData> touches) => currentTouch = currentTouch.With(touches);

    void ITouchHandler.TouchEnd(IReadOnlyList<TouchData> touches)
    {
        if (!currentTouch.IsStill(touches, Time))
            return;
        if (npc is { IsAlive: true })
        {
            npc.Tap();
            return;
        }
        if (FindGoal(isScenery: breeze.Touch(place)) is { } goal)
            interactionQueue.TryAddAction(new TileQueueTarget(goal, charactersGroup));
    }

    /// Where nobody can go they go next to it; but that is no reason to leave an errand.
    MapCell? FindGoal(bool isScenery)
    {
        var cell = ExplorationTilePosition.WorldToCell(place);
        if (openTiles.TileIsOpen(cell))
            return cell;
        MapCell[] around = isScenery || interactionQueue.IsServing ? [] : [.. Vector2IntHelper.GetAdjacentXY(cell).Where(openTiles.TileIsOpen)];
        return around.Length > 0 ? around.MinBy(next => Vector2.DistanceSquared(ExplorationTilePosition.CellCenterToWorld(next), place)) : null;
    }
}
