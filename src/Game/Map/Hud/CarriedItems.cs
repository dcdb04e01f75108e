using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Npcs;
using Cloudlift.Game.Map.Rewards;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Map.Targets;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Map.Hud;

/// Planks, ropes and gears have no counter: whoever gets them shows how many there are, of how many a quest needs.
public sealed class CarriedItems : Component
{
    [Inject] readonly RewardParticlesController rewards = null!;
    [Inject] readonly CharactersGroupController charactersGroup = null!;
    [Inject] readonly PopUpCanvasController popUps = null!;
    [Inject] readonly IDialogsController dialogs = null!;
    [Inject] readonly TargetDataSource targets = null!;
    [Inject] readonly IQuestController questController = null!;
    [Inject] readonly IPayable payable = null!;
    [Inject] readonly LibItems libItems = null!;

    protected override void Created() => rewards.OnCarried += Tell;
    protected override void Destroyed() => rewards.OnCarried -= Tell;

    void Tell(int itemId)
    {
        if (!dialogs.IsAnyDialogActive && charactersGroup.CharactersInited && NeedOf(itemId) is > 0 and var need)
            popUps.ShowCount(charactersGroup.MainCharacter.Pivot, new(itemId, libItems[itemId].AssetName ?? "", need, payable.GetItemAmount(itemId)));
    }

    int NeedOf(int itemId) => questController.ActiveQuests.SelectMany(quest => targets.GetAllTargetsForQuest(quest.QuestId))
        .Select(target => target.Controller?.GetObjectState()?.Cost[itemId] ?? 0).FirstOrDefault(amount => amount > 0);
}
