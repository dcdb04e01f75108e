using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Windows;

namespace Cloudlift.Game.Tests.Windows;

public class ComicsTests
{
    /// A quick second tap never skips a page; a missing page is no end.
    [Theory]
    [InlineData("begin_1, begin_2, begin_3", 3)]
    [InlineData("begin_1, nowhere, begin_3", 2)]
    [InlineData("nowhere", 0)]
    [InlineData("", 0)]
    public void Each_tap_turns_one_page_and_the_last_one_closes_the_book(string pages, int taps)
    {
        using var log = Log.Capture();
        using var host = new HeadlessHost();
        GameInstaller.Install(host.Stage);
        host.Open(new SceneDefinition("Map", () => [DialogsController.Build()]));
        var window = host.Stage.SceneContainer.Get<IDialogsController>().ShowDialogAsync(new ComicsWindow(pages.Split(',')));
        host.Run(1);
        var middle = host.Stage.Input.ScreenSize / 2;
        for (var i = 0; i < taps; i++)
        {
            Assert.False(window.IsClosed);
            host.Tap(middle);
            host.Tap(middle);
            host.Run(0.7f);
        }
        Assert.True(window.IsClosed);
    }

    /// However long one looks: a postmistress at the side of the first picture says "shh", and that is what the story is about.
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1280, 800)]
    [InlineData(1024, 740)]
    [InlineData(600, 1000)]
    public void No_window_cuts_off_who_stands_at_the_side_of_a_picture(int width, int height)
    {
        using var host = new HeadlessHost();
        GameInstaller.Install(host.Stage);
        host.Stage.Input.ScreenSize = new(width, height);
        host.Open(new SceneDefinition("Map", () => [DialogsController.Build()]));
        host.Stage.SceneContainer.Get<IDialogsController>().ShowDialogAsync(new ComicsWindow(["begin_1"]));
        host.Run(25);
        var picture = host.Stage.FindAll<Picture>().Single(p => p.Object.Name == "Picture" && p.Sprite is not null);
        Assert.InRange(Area.Of(picture.Object).Size.X / Area.Of(picture.Object.Parent!).Size.X, 1, 1.12f);
    }
}
