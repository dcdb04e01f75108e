using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Npcs;
using Cloudlift.Game.Map.Screen;

namespace Cloudlift.Game.Map.Objects;

/// Watches who comes near its thing: they may have something to say about it, once until the game closes.
/// Nobody does while a window is open or a scene plays.
public sealed class AreaReqChecker : MapObjectComponent, IUpdated
{
    const float UntilHidden = 9999999;

    [Inject] readonly NpcHub npcHub = null!;
    [Inject] readonly CharactersGroupController charactersGroup = null!;
    [Inject] readonly IGamePopUps gamePopUps = null!;
    [Inject] readonly IVisualActionsController visualActions = null!;
    [Inject(Optional = true)] readonly IDialogsController? dialogsController = null;

    /// On all maps: who comes back from a level hasn't forgotten it.
    sealed class Said : HashSet<string>;

    readonly List<AreaReaction> inside = [];
    Said said = null!;
    AreaReaction[] areas = [];
    TextBubblePopUpController? bubble;
    bool hasLooked;

    bool IsInterrupted => dialogsController is { IsAnyDialogActive: true } || visualActions.ActionContainerIsRunning;

    protected override void Created()
    {
        if (Stage.Container.Find<Said>() is null)
            Stage.Container.Bind(new Said());
        said = Stage.Container.Get<Said>();
    }

    /// Each look has areas of its own.
    public override void SetItemState(MapObjectStateParam state) => areas = state.State.Areas ?? [];

    public override void DeleteObject()
    {
        foreach (var area in inside)
            Invoke(area.OnExit);
        foreach (var area in areas)
            Invoke(area.OnDestroy);
        inside.Clear();
        areas = [];
    }

    /// Whoever stands there when the map opens has come before, and said it then.
    void IUpdated.Update()
    {
        var isFirst = !hasLooked;
        hasLooked = charactersGroup.CharactersInited;
        if (areas.Length == 0)
            return;
        if (IsInterrupted)
            bubble?.ClosePopUp();
        foreach (var area in areas)
        {
            var isInside = Find(area.Npc) is { } npc && area.Outline.Contains(npc.WorldPosition - MapObject.Position);
            if (isInside == inside.Contains(area))
                continue;
            if (isInside)
                inside.Add(area);
            else
                inside.Remove(area);
            if (!isFirst)
                Invoke(isInside ? area.OnEnter : area.OnExit);
        }
    }

    NpcVisual? Find(string npc)
    {
        var id = npc switch
        {
            "main" => charactersGroup.CharactersInited ? charactersGroup.MainCharacter.Id : null,
            "secondary" => charactersGroup.FirstFollower,
            _ => npc,
        };
        return npcHub.NpcExists(id) ? npcHub[id!] : null;
    }

    void Invoke(VisualAction[] actions)
    {
        foreach (var action in actions)
            if (!IsInterrupted)
                Play(action);
    }

    void Play(VisualAction action)
    {
        switch (action.Type)
        {
            case VisualAction.ActionType.ShowNpcBubble when Find(action.Npc) is { } speaker && said.Add(action.Local):
                bubble = gamePopUps.CreateTextBubble(speaker.Pivot, action.Local, action.MindBubbleTime > 0 ? action.MindBubbleTime : UntilHidden) ?? bubble;
                break;
            case VisualAction.ActionType.HideNpcBubble:
                gamePopUps.HideAllTextBubbles();
                break;
            case VisualAction.ActionType.NpcAnimation when Find(action.Npc) is { } actor:
                actor.ShowAnimation(new ShowAnimationAndRotateToCommand(action.Animation, MapObject.Position), NpcLayer.Background);
                break;
            case VisualAction.ActionType.ObjectAnimation:
                MapObject.Animate(action.Animation);
                break;
        }
    }
}
