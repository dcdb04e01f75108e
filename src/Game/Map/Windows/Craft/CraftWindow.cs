using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Rewards;
using Cloudlift.Game.Model;
using Cloudlift.Game.Transactions;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Map.Windows.Craft;

/// The kettle: ingredients go in, it cooks, and a tap opens it. They are only used up when what it has made is out.
public sealed class CraftWindow(CraftInfo recipe) : Dialog
{
    const float CookTime = 1.8f, ShowTime = 1;

    enum State { Open, CraftCook, GetReward, WaitClose }

    [Inject] readonly IPayable payable = null!;
    [Inject] readonly ITransactionController transactionController = null!;
    [Inject] readonly ILocalization localization = null!;
    [Inject(Optional = true)] readonly IGuiSoundDispatcher? sounds = null;
    [Inject(Optional = true)] readonly WindowRewards? rewards = null;

    readonly Animator pot = new() { Unscaled = true };
    SceneObject yield = null!, craftButton = null!, openButton = null!, cross = null!;
    Note note = null!;
    State state;

    protected internal override SceneObject Build()
    {
        var (costs, made) = (payable.Inventory.CreateItemsFromReward(recipe.Cost), payable.Inventory.CreateItemsFromReward(recipe.Reward));
        var kettle = new SceneObject("Kettle", new Area(300, 345), new Picture("interface/craft"), new Button(PotClick), pot);
        yield = Row([.. made.Select(item => Lot($"items/{item.AssetName}", $"+{item.Need}", 130))]);
        pot.Layer().State("Rest");
        pot.Layer().State("CraftCook", new Clip("CraftCook") { Loops = true }.Turn(kettle, (0, 0), (0.08f, 5), (0.24f, -5), (0.4f, 5), (0.48f, 0)).Scale(kettle, (0, 1), (0.24f, 1.05f), (0.48f, 1)));
        pot.Layer().State("RewardHint", new Clip("RewardHint").Scale(yield, (0, 1), (0.15f, 1.25f, Ease.Out), (0.4f, 1, Ease.Overshoot))).Then("Rest");
        pot.Layer().State("OpenPot", new Clip("OpenPot").Scale(kettle, (0, 1), (0.1f, 0.85f, Ease.Out), (0.5f, 1, Ease.Overshoot)).Scale(yield, (0, 1), (0.1f, 0.6f), (0.5f, 1.5f, Ease.Overshoot)));
        craftButton = BigButton("CRAFT_COOK", StartCraft);
        openButton = BigButton("CRAFT_OPEN", OpenPot, Style.Main);
        openButton.Active = false;
        return Window(nameof(CraftWindow), Style.Narrow, 0, [this, Title($"CRAFT_TITLE_{recipe.Id}"), cross = CloseButton(Close), yield, kettle,
            Row([.. costs.Select(item => Resource($"items/{item.AssetName}", item.Have, item.Need, item.Have >= item.Need ? null : () => note.Show(localization["CRAFT_WHERE"]), 150))]),
            Foot(payable.CheckCost(recipe.Cost) ? craftButton : craftButton.Disabled(), openButton), Note(out note)]);
    }

    void PotClick()
    {
        if (state == State.GetReward)
            OpenPot();
        else if (state == State.Open && pot.StateName == "Rest")
            pot.Play("RewardHint");
    }

    public void StartCraft()
    {
        if (state != State.Open)
            return;
        state = State.CraftCook;
        cross.Active = false;
        craftButton.Disabled();
        pot.Play("CraftCook");
        After(CookTime, () =>
        {
            state = State.GetReward;
            (craftButton.Active, openButton.Active) = (false, true);
            pot.Play("Rest");
            sounds?.FireEvent(GuiSoundEvents.QuestComplete);
        });
    }

    public void OpenPot()
    {
        if (state != State.GetReward)
            return;
        state = State.WaitClose;
        openButton.Disabled();
        pot.Play("OpenPot");
        sounds?.FireEvent(GuiSoundEvents.QuestClick);
        Run(Finish());
    }

    /// It flies out of the pot to where it is counted.
    IEnumerator<Wait> Finish()
    {
        yield return Wait.Seconds(ShowTime);
        var canPay = payable.CheckCost(recipe.Cost);
        transactionController.TryTransaction(CraftTransaction.Create(recipe), "craft");
        if (canPay && rewards != null)
            yield return Wait.For(rewards.Pay(yield, recipe.Reward));
        Close();
    }
}
