using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Saves;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Windows;

/// Stands above everything for as long as nothing can be saved: the player may make room on the disk and lose nothing.
public sealed class SaveNotice : Component, IUpdated
{
    [Inject] readonly Storage storage = null!;

    SceneObject? panel;

    public static SceneObject Build() =>
        new("SaveNotice", new Canvas { SortingOrder = Layers.Notice, LeastWidth = Style.Slim, TakesPointer = false }, new SaveNotice());

    public void Update()
    {
        if (storage.Trouble != null == panel is not null)
            return;
        panel?.Destroy();
        panel = storage.Trouble == null ? null
            : Panel("Notice", 1000, 150, Text(storage.IsDiskFull ? "SAVE_DISK_FULL" : "SAVE_TROUBLE", Style.Small)).At(Anchors.Top, 0, -75 - Style.Gap);
        if (panel is not null)
            Object.Add(panel);
    }
}
