using System.Numerics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Npcs;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Model;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.VisualActions;

/// People do what the story wants of them, whatever they were at.
public sealed class NpcVisuals : Component
{
    [Inject] readonly VisualActionsController visualActions = null!;
    [Inject] readonly NpcHub npcHub = null!;
    [Inject] readonly CharactersGroupController charactersGroup = null!;
    [Inject] readonly ICharactersGroupModel groupModel = null!;
    [Inject] readonly CameraController cameraController = null!;

    protected override void Created()
    {
        visualActions.Plays<NpcMoveActionData>(NpcMoveVisual, WhenSkipped.LeftOut);
        visualActions.Plays<NpcMoveImmediateActionData>(NpcMoveImmediateVisual, WhenSkipped.LeftOut);
        visualActions.Plays<NpcRotateActionData>(NpcRotateVisual, WhenSkipped.LeftOut);
        visualActions.Plays<NpcRotateImmediateActionData>(NpcRotateImmediateVisual, WhenSkipped.LeftOut);
        visualActions.Plays<NpcShowAnimationActionData>(NpcShowAnimationVisual, WhenSkipped.LeftOut);
        visualActions.Plays<NpcSetStateActionData>(NpcSetStateVisual, WhenSkipped.LeftOut);
        visualActions.Plays<SetGroupActionData>(SetGroupVisual);
    }

    IEnumerator<Wait> NpcMoveVisual(NpcMoveActionData data)
    {
        var npc = npcHub[data.NpcId];
        var command = new MoveByTilePositionCommand(PlaceOf(data.TilePosition))
            { RotationSpeed = data.RotationSpeed ?? NpcVisual.DefaultRotationSpeed, AnimationType = data.Animation, SimpleMode = true };
        if (!npc.MoveByTile(command, NpcLayer.Important))
            yield break;
        var away = cameraController.CameraPosition - npc.WorldPosition;
        while (command.IsRunning)
        {
            if (data.CameraFollow)
                cameraController.JumpToPosition(npc.WorldPosition + away);
            yield return Wait.Frame;
        }
        if (command.IsCompleted)
            Remember(npc);
    }

    IEnumerator<Wait> NpcMoveImmediateVisual(NpcMoveImmediateActionData data)
    {
        npcHub[data.NpcId].MoveImmediately(PlaceOf(data.TilePosition), NpcLayer.Important);
        Remember(npcHub[data.NpcId]);
        yield break;
    }

    void Remember(NpcVisual npc)
    {
        if (charactersGroup.CharactersInited && npc == charactersGroup.MainCharacter)
            charactersGroup.StorePosition();
    }

    IEnumerator<Wait> NpcRotateVisual(NpcRotateActionData data)
    {
        var command = new RotateByYCommand(data.Rotation, data.Speed ?? NpcVisual.DefaultRotationSpeed);
        if (npcHub[data.NpcId].Rotate(command, NpcLayer.Important))
            yield return Wait.While(() => command.IsRunning);
    }

    IEnumerator<Wait> NpcRotateImmediateVisual(NpcRotateImmediateActionData data)
    {
        npcHub[data.NpcId].RotateImmediately(data.Rotation, NpcLayer.Important);
        yield break;
    }

    /// One that never ends by itself goes on, but keeps nobody waiting and nobody from commanding them.
    IEnumerator<Wait> NpcShowAnimationVisual(NpcShowAnimationActionData data)
    {
        var isLooping = StandardAnimations.Find(data.AnimationType) is { IsLooping: true };
        var command = new ShowAnimationCommand(data.AnimationType);
        if (npcHub[data.NpcId].ShowAnimation(command, isLooping ? NpcLayer.Background : NpcLayer.Important) && !isLooping)
            yield return Wait.While(() => command.IsRunning);
    }

    IEnumerator<Wait> NpcSetStateVisual(NpcSetStateActionData data)
    {
        npcHub.SetState(data.NpcId, data.StateId);
        yield break;
    }

    IEnumerator<Wait> SetGroupVisual(SetGroupActionData data)
    {
        groupModel.Update(data.GroupId);
        yield break;
    }

    /// Parts of cells count too.
    static Vector2 PlaceOf(Vector2 tile)
    {
        var cell = new MapCell((int)MathF.Floor(tile.X), (int)MathF.Floor(tile.Y));
        return ExplorationTilePosition.CellCenterToWorld(cell) + (tile - new Vector2(cell.X, cell.Y)) * new Vector2(1, 0.544f);
    }
}
