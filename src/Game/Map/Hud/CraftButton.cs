using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Map.Rewards;
using Cloudlift.Game.Map.Windows.Craft;
using Cloudlift.Game.Model;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Map.Hud;

/// Opens the kettle, from the first ingredient on. Marked when something can be cooked.
public sealed class CraftButton : Component
{
    const float RequirementDelay = 0.5f;

    [Inject] readonly ICraft craft = null!;
    [Inject] readonly IDialogsController dialogsController = null!;
    [Inject] readonly RewardParticlesController reward = null!;
    [Inject(Optional = true)] readonly IGuiSoundDispatcher? sounds = null;

    SceneObject button = null!, notifyIcon = null!;
    Routine? waiting;

    public static SceneObject Build()
    {
        var view = new CraftButton { notifyIcon = Mark("icon_check", "green", 50).At(Anchors.TopRight, -12, -14) };
        view.button = RoundButton("interface/craft", view.CraftClick, Style.Quiet, 128).With(view.notifyIcon);
        return new("CraftButton", new Area(128, 134), view, view.button.With(new TutorialItem(TutorialUid.CraftButton)));
    }

    protected override void Created()
    {
        craft.OnCraftRequirementComplete += UpdateSoon;
        craft.OnCraftComplete += UpdateView;
        craft.OnAnyIngredientCollected += UpdateView;
        (button.Active, notifyIcon.Active) = (IsNeeded, craft.IsCraftRequirementComplete);
    }

    protected override void Destroyed()
    {
        craft.OnCraftRequirementComplete -= UpdateSoon;
        craft.OnCraftComplete -= UpdateView;
        craft.OnAnyIngredientCollected -= UpdateView;
    }

    bool IsNeeded => craft.AnyIngredientCollected || craft.CraftCompleteCount > 0;

    void UpdateView()
    {
        if (IsNeeded && !button.Active)
            sounds?.FireEvent(GuiSoundEvents.QuestNew);
        if (craft.IsCraftRequirementComplete && !notifyIcon.Active)
            sounds?.FireEvent(GuiSoundEvents.QuestComplete);
        (button.Active, notifyIcon.Active) = (IsNeeded, craft.IsCraftRequirementComplete);
    }

    /// Not before the ingredients have landed.
    void UpdateSoon()
    {
        if (waiting is not { IsRunning: true })
            waiting = Run(Wait());

        IEnumerator<Wait> Wait()
        {
            yield return Engine.Routines.Wait.Seconds(RequirementDelay);
            yield return Engine.Routines.Wait.While(() => reward.HasFlights);
            UpdateView();
        }
    }

    void CraftClick()
    {
        if (craft.CurRecipe is { } recipe)
            dialogsController.ShowDialogAsync(new CraftWindow(recipe), DialogSource.UserInteraction);
    }
}
