using Cloudlift.Game.Gui;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Startup;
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
    protected override Dialog Dialog() => TravelWindow.ToLevel(2);
}

sealed class CannotStart(bool isRussian) : DialogPage(isRussian)
{
    protected override Dialog Dialog() => new StartFailureWindow(new StorageException("The save /home/juna/.local/share/Cloudlift/saves/DataStorage.bytes.db is damaged (file is not a database)"));
}
