using Cloudlift.Game.Gui;
using Cloudlift.Game.Windows;

namespace Cloudlift.Gallery.Pages;

/// How it all began.
sealed class Comics(bool isRussian) : DialogPage(isRussian), IGalleryPage
{
    public (float From, float Length, float Each) Film => (0.8f, 12, 1);

    protected override Dialog Dialog() => new ComicsWindow(["begin_1", "begin_2", "begin_3"]);
}

/// How it went on, and the very last picture.
sealed class ComicsLater(bool isRussian) : DialogPage(isRussian)
{
    protected override Dialog Dialog() => new ComicsWindow(["end_1", "night_1", "night_2"]);
}

/// What the player says to the last picture.
class GoodNight(bool isRussian) : DialogPage(isRussian)
{
    public override float SecondsToPicture => 5;

    protected override Dialog Dialog() => new GoodNightWindow();
}

/// The light draws back to the lamp, and the title comes.
sealed class GoodNightSaid(bool isRussian) : GoodNight(isRussian), IGalleryPage
{
    public override float SecondsToPicture => 8;
    public (float From, float Length, float Each) Film => (1, 18, 0.5f);

    protected override void Play(Dialog dialog) => ((GoodNightWindow)dialog).Sleep();
}
