using Cloudlift.Game.Gui;
using Cloudlift.Game.Windows;

namespace Cloudlift.Gallery.Pages;

/// How it all began.
sealed class Comics(bool isRussian) : DialogPage(isRussian)
{
    protected override Dialog Dialog() => new ComicsWindow(["begin_1", "begin_2", "begin_3"]);
}

/// How it went on, and the very last picture.
sealed class ComicsLater(bool isRussian) : DialogPage(isRussian)
{
    protected override Dialog Dialog() => new ComicsWindow(["end_1", "night_1", "night_2"]);
}
