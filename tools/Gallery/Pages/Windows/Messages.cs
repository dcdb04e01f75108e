using Cloudlift.Game.Gui;
using Cloudlift.Game.Windows;

namespace Cloudlift.Gallery.Pages;

sealed class NoInternet(bool isRussian) : DialogPage(isRussian)
{
    protected override Dialog Dialog() => new NoInternetWindow();
}

sealed class ResetProgress(bool isRussian) : DialogPage(isRussian)
{
    protected override Dialog Dialog() => new ResetProgressWindow();
}

sealed class Travel(bool isRussian) : DialogPage(isRussian)
{
    protected override Dialog Dialog() => TravelWindow.ToChapter(2);
}
