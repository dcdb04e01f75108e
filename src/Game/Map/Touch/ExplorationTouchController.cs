using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Input;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Npcs;
using Cloudlift.Game.Map.Screen;

namespace Cloudlift.Game.Map.Touch;

/// Taps on people, and on the ground: there one goes.
public sealed class ExplorationTouchController : Component, ITouchHandler
{
    [Inject] readonly MasterTouchController touchController = null!;
    [Inject] readonly ExplorationFieldController field = null!;
    [Inject] readonly CharactersGroupController charactersGroup = null!;
    [Inject] readonly InteractionQueue interactionQueue = null!;

    readonly List<TouchShape> hitResults = [];
    Tap currentTouch;
    NpcVisual? npc;
    MapCell? tile;

    protected override void Started() => touchController.AddHandler(this, TouchHandler.Exploration);

    bool ITouchHandler.TouchBegin(IReadOnlyList<TouchData> touches)
    {
        (npc, tile) = (null, null);
        if (touches is not [var touch] || Camera.Main(Stage) is not { } camera)
            return false;
        currentTouch = Tap.Begin(Time, touch.MousePosition);
        var world = camera.ScreenToWorld(touch.MousePosition);
        Stage.TouchShapesAt(world, hitResults);
        npc = hitResults.Select(shape => shape.Object.GetAbove<NpcVisual>()).FirstOrDefault(found => found != null);
        if (npc is null && ExplorationTilePosition.WorldToCell(world) is var cell && field.GetTileState(cell) is MapTileState.Unlocked or MapTileState.Locked)
            tile = ExplorationTilePosition.WorldToCell(world);
        return false;
    }

    void ITouchHandler.TouchMove(IReadOnlyList<TouchData> touches) { }

    void ITouchHandler.TouchEnd(IReadOnlyList<TouchData> touches)
    {
        if (!currentTouch.IsStill(touches, Time))
            return;
        if (npc is { IsAlive: true })
            npc.Tap();
        else if (tile is { } cell)
            interactionQueue.TryAddAction(new TileQueueTarget(cell, charactersGroup));
    }
}
