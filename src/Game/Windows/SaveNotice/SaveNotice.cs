using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Saves;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Windows;

/// Stands above everything for as long as nothing can be saved: the player may make room on the disk and lose nothing.
/// Also tells, for a while, what became of a save that was damaged or deleted.
public sealed class SaveNotice : Component, IUpdated
{
    /// Seconds: the start picture may hide the first of them.
    const float TimeToRead = 20;

    [Inject] readonly Storage storage = null!;

    SceneObject? panel;
    string shown = "";
    SaveNews told;
    double toldSince;

    public static SceneObject Build() =>
        new("SaveNotice", new Canvas { SortingOrder = Layers.Notice, LeastWidth = Style.Slim, TakesPointer = false }, new SaveNotice());

    public void Update()
    {
        if (storage.News != told)
            (told, toldSince) = (storage.News, Time.UnscaledNow);
        var text = storage.Trouble != null ? storage.IsDiskFull ? "SAVE_DISK_FULL" : "SAVE_TROUBLE"
            : Time.UnscaledNow - toldSince > TimeToRead ? ""
            : told switch
            {
                SaveNews.CopyOpened => "SAVE_COPY_OPENED",
                SaveNews.BegunAnew => "SAVE_BEGUN_ANEW",
                SaveNews.WrittenAnew => "SAVE_WRITTEN_ANEW",
                _ => "",
            };
        if (text == shown)
            return;
        shown = text;
        panel?.Destroy();
        panel = text.Length == 0 ? null : Panel("Notice", 1000, 150, Text(text, Style.Small)).At(Anchors.Top, 0, -75 - Style.Gap);
        if (panel is not null)
            Object.Add(panel);
    }
}
