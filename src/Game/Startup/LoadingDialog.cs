using System.Globalization;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Network;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Startup;

/// How much of the first downloads is here. Not to be seen when there are none.
public sealed class LoadingDialog : Component, IUpdated
{
    const int Kilobyte = 1024, Megabyte = 1024 * Kilobyte;

    [Inject(Optional = true)] readonly INetworkProgress? networkProgress = null;

    SceneObject loadingPanel = null!;
    Label counter = null!;
    Picture bar = null!;
    LoadInfo shown;

    /// Once: the game may begin.
    public event Action? OnLoadingCompleteEvent;

    public bool IsLoadingComplete { get; private set; }

    public static SceneObject Build()
    {
        var dialog = new LoadingDialog();
        dialog.loadingPanel = Column(Value("", Style.Large, Style.Light, Style.Dusk).As(out dialog.counter), Bar(out dialog.bar, colour: "orange", width: 900)).At(Anchors.Bottom, 0, 130);
        dialog.loadingPanel.Active = false;
        return new(nameof(LoadingDialog), new Canvas { SortingOrder = Layers.Hud }, dialog, dialog.loadingPanel);
    }

    protected override void Started() => Update();

    public void Update()
    {
        var now = networkProgress?.GetProgress() ?? new(0, 0, IsFinished: true);
        if (now != shown && now.TotalLoadSize > 0)
            Show(now);
        if (!now.IsFinished || IsLoadingComplete)
            return;
        IsLoadingComplete = true;
        OnLoadingCompleteEvent.Tell();
    }

    void Show(LoadInfo now)
    {
        shown = now;
        loadingPanel.Active = true;
        var share = now.IsFinished ? 1 : Math.Clamp((float)now.CurrentDownLoaded / now.TotalLoadSize, 0, 1);
        bar.FillAmount = share;
        var (unit, name) = now.TotalLoadSize >= Megabyte ? (Megabyte, "Mb") : (Kilobyte, "Kb");
        var total = (float)now.TotalLoadSize / unit;
        counter.Text = string.Create(CultureInfo.InvariantCulture, $"{total * share:F1}{name}/{total:F1}{name}");
    }
}
