using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Npcs;
using Cloudlift.Game.Map.Rewards;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Map.Targets;
using Cloudlift.Game.Model;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.Hud;

/// Planks, ropes and gears have no counter: whoever gets them shows how many there are, of how many a quest needs.
/// What has the rest of them shows its price, so that nobody has to ask the building again.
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
    [Inject] readonly IMapPlaces places = null!;
    [Inject] readonly IActionContainer visualQueue = null!;
    [Inject] readonly IVisualActionsController visualActions = null!;

    Routine? offering;

    protected override void Created() => rewards.OnCarried += Tell;
    protected override void Destroyed() => rewards.OnCarried -= Tell;

    void Tell(int itemId)
    {
        if (dialogs.IsAnyDialogActive || !charactersGroup.CharactersInited || NeedOf(itemId) is not (> 0 and var need))
            return;
        var (name, have) = (libItems[itemId].AssetName ?? "", payable.GetItemAmount(itemId));
        popUps.ShowCount(charactersGroup.MainCharacter.Pivot, new(itemId, name, need, have));
        if (have >= need)
            return;
        offering?.Stop();
        offering = Run(OfferTheRest(new(itemId, name, need, have, 0)));
    }

    /// When nothing else is to be seen, and only what is in view: the camera stays.
    IEnumerator<Wait> OfferTheRest(ItemInfo item)
    {
        yield return Wait.While(() => rewards.HasFlights || visualActions.HasActiveActions || visualQueue.HasData);
        if (dialogs.IsAnyDialogActive || payable.GetItemAmount(item.ItemId) >= item.Need)
            yield break;
        var view = Camera.Main(Stage)!.WorldRect;
        foreach (var source in targets.GetSources(item, new NavigationTargetComparer(places.PlayerPosition)))
            if (source.IsAvailable && view.Contains(source.NavigationPivot))
                source.ShowPrice();
    }

    int NeedOf(int itemId) => questController.ActiveQuests.SelectMany(quest => targets.GetAllTargetsForQuest(quest.QuestId))
        .Select(target => target.Controller?.GetObjectState()?.Cost[itemId] ?? 0).FirstOrDefault(amount => amount > 0);
}
