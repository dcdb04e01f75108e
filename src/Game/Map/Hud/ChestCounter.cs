using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Windows.Collections;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Map.Hud;

/// How many chests of the island are open. It is locked until the first one is; a tap tells what it is about.
public sealed class ChestCounter : Component
{
    const string Key = "chestCounter";

    [Inject] readonly IAllMapObjectsGlobal mapObjects = null!;
    [Inject] readonly LibChests libChests = null!;
    [Inject] readonly LibAllMapItems libMapItems = null!;
    [Inject] readonly IChestCollections chestCollections = null!;
    [Inject] readonly IChapter chapter = null!;
    [Inject] readonly IPlayer player = null!;
    [Inject] readonly IDialogsController dialogsController = null!;
    [Inject(Optional = true)] readonly IGuiSoundDispatcher? sounds = null;

    readonly Animator motion = new();
    Label counterText = null!;
    SceneObject completeNotificator = null!, locked = null!, count = null!;

    public static SceneObject Build()
    {
        var view = new ChestCounter();
        var button = RoundButton("interface/chest", view.ShowChests, Style.Quiet, 128, GuiSoundEvents.None);
        view.count = new SceneObject("Count", new Area(96, 46), new Picture("interface/counter") { BorderScale = 0, TakesPointer = false },
            Value("", 32, Style.Light).As(out view.counterText).At(Anchors.Center, 0, 1)).At(Anchors.Bottom, 0, 2);
        view.motion.Layer().State("Rest");
        view.motion.Layer().State("Ready", new Clip("Ready").Scale(button, (0, 1), (0.15f, 1.3f, Ease.Out), (0.5f, 1, Ease.Overshoot))).Then("Rest");
        return new("ChestCounter", new Area(128, 134), view, view.motion, button.At(Anchors.Center)
            .With(view.count, view.locked = Mark("icon_lock", "blue", 50).At(Anchors.Bottom, 0, 8),
                view.completeNotificator = Mark("icon_check", "green", 50).At(Anchors.TopRight, -12, -14)));
    }

    protected override void Created()
    {
        foreach (var type in new[] { MapItemType.SimpleItem, MapItemType.QuestItem })
        {
            void Heard(VisitorCase<ObjectId> which) => CheckOpenChest(which.Value, type);
            mapObjects[type]!.OnChanged += Heard;
            WhenGone(() => mapObjects[type]!.OnChanged -= Heard);
        }
        ShowCount();
    }

    /// A chest is open when it has reached its last state.
    void CheckOpenChest(ObjectId id, MapItemType type)
    {
        var record = mapObjects[type]!.GetOrCreateObject(id);
        if (libChests.GetChest((int)record.LibId)?.ChestType != type
            || libMapItems[type]?[(int)record.LibId]?.States is not { } states || record.State < states.Length - 1)
            return;
        chestCollections.OpenChest(chapter.CurrentChapter);
        if (player.IsLocked(Key))
        {
            player.UnlockValue(Key);
            sounds?.FireEvent(GuiSoundEvents.ArtifactNew);
        }
        motion.Play("Ready");
        ShowCount();
    }

    void ShowCount()
    {
        var (opened, total) = chestCollections.GetEpisodeChestStatus(chapter.CurrentChapter);
        counterText.Text = $"{opened}/{total}";
        (locked.Active, count.Active) = (player.IsLocked(Key), !player.IsLocked(Key));
        completeNotificator.Active = opened >= total;
    }

    void ShowChests()
    {
        var (opened, total) = chestCollections.GetEpisodeChestStatus(chapter.CurrentChapter);
        dialogsController.ShowDialogAsync(new ChestDialog(opened, total), DialogSource.ButtonClick);
    }
}
