using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Map.Screen;

/// How much is there now of what somebody has just been given, over their head: "2/3". It goes by itself.
public sealed class CountPopUp(SceneObject pivot, int itemId) : Component, ILateUpdated
{
    const float Reads = 2.2f, Above = 16, AboveWords = 110;

    [Inject] readonly PopUpCanvasController popUps = null!;
    [Inject(Optional = true)] readonly IDialogsController? dialogs = null;

    readonly Animator motion = new();
    Label count = null!;
    float height = Above;

    public int ItemId => itemId;

    internal SceneObject Build(ItemRatio item)
    {
        var group = new Group { TakesPointer = false };
        var face = new SceneObject("Count", new Area { Fit = Fit.Both, Pivot = new(0.5f, 0), Anchors = Anchors.Center }, group,
            new Picture("interface/frame") { BorderScale = 0.8f, TakesPointer = false }, new Row { Spacing = 6, Padding = new(26, 30, 8, 14) },
            Icon($"items/{item.AssetName}", 76), Value("", 48, Style.Ink).As(out count), motion, this);
        motion.Layer().State("Told", new Clip("Told").Scale(face, (0, 0.3f), (0.22f, 1, Ease.Overshoot))
            .Value(v => group.Opacity = v, (0, 1), (Reads, 1), (Reads + 0.3f, 0)).AtEnd(() => Object.Destroy()));
        motion.Layer().State("Gone", new Clip("Gone").Value(v => group.Opacity = v, (0, 1), (0.15f, 0)).AtEnd(() => Object.Destroy()));
        Show(item);
        return face;
    }

    /// Another one has arrived.
    internal void Show(ItemRatio item)
    {
        count.Text = $"{Math.Min(item.Have, item.Need)}/{item.Need}";
        motion.Play("Told");
    }

    public void LateUpdate()
    {
        if (!pivot.IsAlive)
            return;
        // A window has the word, and counts for itself.
        if (dialogs is { IsAnyDialogActive: true } && motion.StateName == "Told")
            motion.Play("Gone");
        var area = Object.Need<Area>();
        // What is said has one line or two.
        if (height <= Above + AboveWords && popUps.HasWords(area.ScreenBounds))
            height += AboveWords;
        var at = PopUpCanvasController.PlaceOf(pivot, Object.Parent!.Need<Area>()) + new Vector2(0, height);
        area.Offset = at with { Y = popUps.BelowCounters(at.Y, area.Height) };
    }
}
