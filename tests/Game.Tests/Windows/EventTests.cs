using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Transactions;
using Cloudlift.Game.Windows;

namespace Cloudlift.Game.Tests.Windows;

/// The streak of one month gives way to that of the next.
public sealed class EventTests : IDisposable
{
    readonly HeadlessHost host = new();
    readonly TestClock clock = new() { Now = new(2026, 12, 10, 12, 0, 0, TimeSpan.Zero) };

    public EventTests()
    {
        host.Stage.Container.Bind<TimeProvider>(clock);
        GameInstaller.Install(host.Stage);
        host.Stage.Container.Get<ITransactionController>().StartTransaction(TestSetMissionTransaction.Create(10));
    }

    public void Dispose() => host.Dispose();

    void OpenMap() => host.Open(new SceneDefinition("Map", () =>
        [DialogsController.Build(), new SceneObject("Hud", new Canvas(), EventBadges.OnMap())]));

    WinstrikeEventPromoWindow? Window => host.Stage.Find<WinstrikeEventPromoWindow>();
    SceneObject? Badge => host.Stage.Find("EventBadges")!.Children.FirstOrDefault();

    void Click(SceneObject button)
    {
        host.Run(0.6f);
        host.Tap(Area.Of(button).ScreenBounds.Centre);
        host.Run(0.6f);
    }

    void Press(string button) => Click(Window!.Object.CollectBelow<Button>().First(b => b.Object.Name == button).Object);

    [Fact]
    public void An_event_is_told_about_once_then_its_badge_does_it_until_it_ends()
    {
        OpenMap();
        Assert.True(host.RunUntil(() => Window is not null, 4));
        Press("icon_close");
        Assert.Null(Window);

        Click(Badge!);
        Press("PLAY");
        Assert.Null(Window);
        Assert.True(host.Stage.Container.Get<IActionContainer>().GetActionData() is EnterMissionActionData);

        // Back on the map nobody is told again.
        OpenMap();
        host.Run(4);
        Assert.Null(Window);
        var december = Badge!;
        clock.Now = new(2027, 1, 1, 0, 0, 1, TimeSpan.Zero);
        host.Run(0.1f);
        Assert.False(december.IsAlive);
        Assert.NotNull(Badge); // January's
    }

    /// As long as anybody holds them back, and however often: they are only told about once.
    [Fact]
    public void Events_wait_until_everybody_lets_them_speak()
    {
        var map = new Hold();
        host.Open(new SceneDefinition("Map", () => [DialogsController.Build(), new SceneObject("Hud", new Canvas(), map, EventBadges.OnMap())]));
        map.IsSomethingShown = true;
        host.Run(5);
        Assert.Null(Window);
        map.IsSomethingShown = false;
        host.Run(1);
        map.IsSomethingShown = true; // somebody is quicker
        host.Run(0.1f);
        map.IsSomethingShown = false;
        host.Run(1.5f);
        Assert.Null(Window);
        Assert.True(host.RunUntil(() => Window is not null, 1));
    }

    [Fact]
    public void After_the_storys_last_picture_no_event_speaks_up()
    {
        OpenMap();
        var night = host.Stage.SceneContainer.Get<IDialogsController>().ShowDialogAsync(new GoodNightWindow());
        host.Run(3);
        night.Close();
        host.Run(25);
        Assert.Null(Window);
        Assert.NotNull(Badge);
    }

    [Fact]
    public void After_a_won_level_the_gift_on_the_badge_gives_way_to_the_next_one()
    {
        var (events, instance) = (host.Stage.Container.Get<IEventsModel>(), host.Stage.Container.Get<ILibEventSchedule>().Last());
        var (before, now) = (events.GetStepByIndex(instance.TypeId, 1)!, events.GetStepByIndex(instance.TypeId, 2)!);
        events.WriteInstance(instance.Id, now.Floor + 1);
        events.SetWinResult(new(before, now, before.Floor, now.Floor));
        host.Open(new SceneDefinition("Board", () => [DialogsController.Build(), new SceneObject("Hud", new Canvas(), EventBadges.After(BadgePlace.StatisticsScreen, [instance]))]));
        host.Run(0.9f);
        Assert.Equal([Gift(before)], Seen());
        host.Run(2.3f);
        Assert.Equal([Gift(now)], Seen());

        static string Gift(LibEventStep step) => $"items/{step.FieldItems![^1].Name}";
        IEnumerable<string?> Seen() => host.Stage.Find<WinstrikeBadge>()!.Object.Children.Where(gift => gift.Get<Group>()?.Opacity > 0).Select(gift => gift.Need<Picture>().Name);
    }

    /// The tables may be newer than the game.
    [Fact]
    public void An_event_of_an_unknown_type_is_named_once_and_left_out()
    {
        using var log = Log.Capture();
        LibEventInstance[] played = [new(900, 99, clock.Now.UtcDateTime, 5, 0), host.Stage.Container.Get<ILibEventSchedule>().Last()];
        host.Open(new SceneDefinition("Map", () => [DialogsController.Build(), new SceneObject("Hud", new Canvas(), EventBadges.After(BadgePlace.RetryWindow, played))]));
        host.Run(1);
        Assert.Single(host.Stage.Find("EventBadges")!.Children);
        Assert.Contains("99", Assert.Single(log.Errors));
    }

    sealed class Hold : Component, IInstaller, IEventsPromoWindowsController
    {
        public bool IsSomethingShown { get; set; }
        public void SetLocked(bool isLocked) { }
        void IInstaller.Install(Container container) => container.Bind<IEventsPromoWindowsController>(this);
    }
}
