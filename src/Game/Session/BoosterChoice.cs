using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Windows;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Session;

/// What can be taken into a level: chosen with a tap, bought when there is none, and free while a timed booster runs.
public sealed class BoosterChoice : Component
{
    [Inject] readonly LibBooster libBooster = null!;
    [Inject] readonly LibItems libItems = null!;
    [Inject] readonly IPayable payable = null!;
    [Inject] readonly ITimeBoosters timeBoosters = null!;
    [Inject] readonly IDialogsController dialogsController = null!;
    [Inject(Optional = true)] readonly IGuiSoundDispatcher? sounds = null;

    readonly OrderedDictionary<int, SlotLook> slots = [];
    readonly HashSet<int> selected = [];

    public static SceneObject Build(out BoosterChoice choice) =>
        Section("ENTER_BOOSTERS", new SceneObject("Boosters", new Area { Fit = Fit.Both }, new Row { Spacing = Style.Gap }, choice = new BoosterChoice()));

    /// In the order of their table. What is free comes along in any case.
    public IReadOnlyList<BoosterType> Chosen =>
    [
        .. libBooster.BoostersInfo.Where(booster => selected.Contains(booster.ItemId)
            || slots.ContainsKey(booster.ItemId) && timeBoosters.IsBoosterActive(booster.ItemId))
            .Select(booster => booster.BoosterId),
    ];

    protected override void Created()
    {
        foreach (var item in libBooster.EnterMissionBoosters)
        {
            Object.Add(Slot($"items/{libItems[item]!.AssetName}", () => Select(item)).As<SlotLook>(out var look));
            slots.Add(item, look);
        }
        Run(FollowTimes());
    }

    void Select(int item)
    {
        if (timeBoosters.IsBoosterActive(item))
            return;
        if (payable.GetItemAmount(item) == 0)
        {
            sounds?.FireEvent(GuiSoundEvents.ButtonClick);
            Run(Buy(item));
            return;
        }
        sounds?.FireEvent(GuiSoundEvents.SwitchSelect);
        if (!selected.Remove(item))
            selected.Add(item);
        Show(item);
    }

    IEnumerator<Wait> Buy(int item)
    {
        var window = dialogsController.ShowDialogAsync(new BoosterBuyWindow(libBooster[item]!.PurchaseId), DialogSource.ButtonClick);
        yield return Wait.Until(() => window.IsClosed);
        if (window.IsBought)
            selected.Add(item);
        Show(item);
    }

    IEnumerator<Wait> FollowTimes()
    {
        while (true)
        {
            foreach (var item in slots.Keys)
                Show(item);
            yield return Wait.RealSeconds(0.5f);
        }
    }

    void Show(int item)
    {
        if (timeBoosters.IsBoosterActive(item))
            slots[item].Show(SlotState.Endless, Clock(TimeSpan.FromSeconds(timeBoosters.GetBoosterCooldown(item))));
        else if (payable.GetItemAmount(item) is var amount and > 0)
            slots[item].Show(selected.Contains(item) ? SlotState.Chosen : SlotState.HasCount, $"{amount}");
        else
            slots[item].Show(SlotState.Empty);
    }
}
