using System.Numerics;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Tests;

public class StageTests
{
    interface IGreeter { string Greeting { get; } }
    sealed class Greeter(string greeting) : IGreeter { public string Greeting => greeting; }

    sealed class Diary(List<string> lines, string name) : Component, IUpdated, ILateUpdated, IAnimated
    {
        [Inject(Optional = true)] readonly IGreeter? greeter = null;
        public string? Value;
        public Action? OnUpdate;

        protected override void Created() => lines.Add($"{name} created {greeter?.Greeting}".TrimEnd());
        protected override void TurnedOn() => lines.Add($"{name} on");
        protected override void Started() => lines.Add($"{name} started {Value}".TrimEnd());
        protected override void TurnedOff() => lines.Add($"{name} off");
        protected override void Destroyed() => lines.Add($"{name} destroyed");
        public void Update() { lines.Add($"{name} update"); OnUpdate?.Invoke(); }
        public void Animate() => lines.Add($"{name} animate");
        public void LateUpdate() => lines.Add($"{name} late");
    }

    readonly Stage stage = new();
    readonly List<string> lines = [];

    List<string> Take()
    {
        var taken = lines.ToList();
        lines.Clear();
        return taken;
    }

    [Fact]
    public void A_placed_tree_is_injected_and_created_before_anything_turns_on_and_starts_with_its_first_frame()
    {
        stage.Container.Bind<IGreeter>(new Greeter("hello"));
        var inner = new Diary(lines, "inner");
        var outer = new Diary(lines, "outer");
        stage.Place(new SceneObject("Outer", outer, new SceneObject("Inner", inner)));
        Assert.Equal(["outer created hello", "inner created hello", "outer on", "inner on"], Take());

        outer.Value = "with a value";
        stage.Step(0.1f);
        Assert.Equal(["outer started with a value", "inner started", "outer update", "inner update",
            "outer animate", "inner animate", "outer late", "inner late"], Take());

        outer.Object.Active = false;
        stage.Step(0.1f);
        Assert.Equal(["outer off", "inner off"], Take());

        outer.Object.Active = true;
        outer.Object.Destroy();
        Assert.True(outer.IsAlive);
        Take();
        stage.Step(0.1f);
        Assert.Equal(["outer off", "outer destroyed", "inner off", "inner destroyed"], Take()[^4..]);
        Assert.False(outer.IsAlive);
        Assert.Null(stage.Find<Diary>());
    }

    [Fact]
    public void What_a_farewell_adds_to_its_parent_goes_with_it()
    {
        var parent = stage.Place(new SceneObject("Parent", new SceneObject("Child")));
        parent.Child("Child")!.Add(new Goodbye(() =>
        {
            parent.Add(new Diary(lines, "late"));
            parent.Add(new SceneObject("New child", new Diary(lines, "later")));
        }));
        parent.DestroyNow();
        Assert.Equal(["late created", "late on", "later created", "later on", "later off", "later destroyed", "late off", "late destroyed"], Take());
    }

    [Fact]
    public void Who_comes_during_a_frame_has_started_and_found_its_place_before_it_is_drawn_and_undoes_its_ties_when_gone()
    {
        var late = new Diary(lines, "late");
        var asleep = new SceneObject("Asleep", new Diary(lines, "asleep")) { Active = false };
        var maker = new Diary(lines, "maker") { OnUpdate = () => { if (!late.IsAlive) stage.Place(new SceneObject("Late", late, asleep)); } };
        stage.Place(new SceneObject("Maker", maker));
        stage.Draw = () => lines.Add("drawn");
        stage.Step(0.1f);
        Assert.Equal(["late created", "late on", "maker animate", "maker late", "late started", "late late", "drawn"], Take()[^7..]);

        late.Object.Broadcast<Diary>(d => lines.Add(d.Object.Name));
        Assert.Equal(["Late"], Take());

        late.WhenGone(() => lines.Add("undone"));
        late.Object.DestroyNow();
        Assert.Equal(["late off", "late destroyed", "undone"], Take());
    }

    [Fact]
    public void What_fails_is_logged_with_its_owner_and_the_frame_goes_on()
    {
        stage.Place(new SceneObject("Bad", new Diary(lines, "bad") { OnUpdate = () => throw new InvalidOperationException("oops") }));
        stage.Place(new SceneObject("Good", new Diary(lines, "good")));
        using var log = Log.Capture();
        stage.Step(0.1f);
        Assert.Contains("good update", lines);
        Assert.Contains("Bad (Diary)", Assert.Single(log.Errors));
    }

    [Fact]
    public void Changing_scenes_says_goodbye_first_then_binds_injects_and_creates_and_spares_what_is_kept()
    {
        stage.Load(new SceneDefinition("First", () => [new SceneObject("Old", new Diary(lines, "old"))]));
        stage.Step(0.1f);
        var session = new Diary(lines, "session");
        stage.Keep(stage.Place(new SceneObject("sessionData", session)));
        Take();

        stage.Load(new SceneDefinition("Second", () => [new SceneObject("New", new Diary(lines, "new"), new GreeterInstaller())]));
        stage.Step(0.1f);
        Assert.Equal(["old off", "old destroyed", "new created from the scene", "new on"], Take()[^4..]);
        Assert.True(session.IsAlive);
        Assert.NotNull(stage.Find("sessionData"));
        Assert.Null(stage.Find("Old"));
    }

    sealed class GreeterInstaller : Component, IInstaller
    {
        public void Install(Container container) => container.BindAll(new Greeter("from the scene"));
    }

    [Fact]
    public void Bindings_may_change_while_the_game_runs_and_living_objects_follow_when_injected_again()
    {
        stage.Container.Bind<IGreeter>(new Greeter("old"));
        var holder = new Holder();
        stage.Place(new SceneObject("Holder", holder));
        Assert.Equal("old!", holder.Seen);
        stage.Container.Bind<IGreeter>(new Greeter("new"));
        stage.InjectAgain();
        Assert.Equal("new!", holder.Seen);
        stage.Container.Unbind<IGreeter>();
        using var log = Log.Capture();
        stage.InjectAgain();
        Assert.Null(holder.Greeter);
        Assert.Contains("Holder (Holder): nothing is bound to IGreeter", Assert.Single(log.Warnings));
    }

    sealed class Holder : Component
    {
        [Inject] public IGreeter? Greeter { get; private set; }
        public string Seen = "";
        [Inject] void Ready() => Seen = Greeter?.Greeting + "!";
    }

    [Fact]
    public void Routines_run_their_first_part_at_once_wait_nested_and_end_with_their_object()
    {
        var owner = new Diary([], "owner");
        stage.Place(new SceneObject("Owner", owner));
        var ready = false;

        IEnumerator<Wait> Inner() { lines.Add("inner"); yield return Wait.Seconds(0.25f); lines.Add("inner done"); }
        IEnumerator<Wait> Outer()
        {
            lines.Add("begin");
            yield return Wait.For(Inner());
            yield return Wait.Until(() => ready);
            lines.Add("ready");
            yield return Wait.EndOfFrame;
            lines.Add("end of frame");
            yield return Wait.Frame;
            lines.Add("never");
        }
        var routine = owner.Run(Outer());
        Assert.Equal(["begin", "inner"], Take());
        stage.Time.Scale = 0;
        for (var i = 0; i < 5; i++) stage.Step(0.1f);
        Assert.Empty(Take());
        stage.Time.Scale = 1;
        for (var i = 0; i < 3; i++) stage.Step(0.1f);
        Assert.Equal(["inner done"], Take());
        ready = true;
        stage.Step(0.1f);
        Assert.Equal(["ready", "end of frame"], Take());
        owner.Object.Active = false;
        stage.Step(0.1f);
        Assert.Empty(Take());
        Assert.False(routine.IsRunning);
    }

    sealed class EachFrame(Action update) : Component, IUpdated
    {
        void IUpdated.Update() => update();
    }

    /// Whoever moves by the frame's time would move twice in it.
    [Fact]
    public void A_routine_that_begins_in_an_update_goes_on_in_the_next_frame()
    {
        IEnumerator<Wait> Steps() { lines.Add("first"); yield return Wait.Frame; lines.Add("second"); }
        var isBegun = false;
        stage.Place(new SceneObject("Player", new EachFrame(() =>
        {
            if (!isBegun)
                stage.Routines.Run(Steps());
            isBegun = true;
        })));
        stage.Step(0.1f);
        Assert.Equal(["first"], Take());
        stage.Step(0.1f);
        Assert.Equal(["second"], Take());
    }

    [Fact]
    public void Routines_start_and_go_on_only_while_their_object_is_on_and_always_clean_up()
    {
        var owner = new Diary([], "owner");
        stage.Place(new SceneObject("Owner", owner));

        IEnumerator<Wait> Steps(Action? then = null)
        {
            try { lines.Add("begin"); yield return Wait.Frame; then?.Invoke(); lines.Add("went on"); yield return Wait.Frame; }
            finally { lines.Add("clean"); }
        }
        owner.Enabled = false;
        owner.Run(Steps());
        stage.Step(0.1f);
        Assert.Equal(["begin", "went on"], Take());
        owner.Object.Active = false;
        Assert.Equal(["clean"], Take());

        using (var log = Log.Capture())
        {
            Assert.False(owner.Run(Steps()).IsRunning);
            Assert.Contains("Owner (Diary) is switched off", Assert.Single(log.Warnings));
            owner.Object.Active = true;
            Assert.Empty(Take());
        }

        // One that ends its own object finishes the part it is in, and cleans up once.
        owner.Run(Steps(() => owner.Object.DestroyNow()));
        stage.Step(0.1f);
        Assert.Equal(["begin", "went on", "clean"], Take());

        IEnumerator<Wait> Outer()
        {
            try { yield return Wait.For(Steps(() => throw new InvalidOperationException("oops"))); }
            finally { lines.Add("clean around it"); }
        }
        using var errors = Log.Capture();
        stage.Routines.Run(Outer());
        stage.Step(0.1f);
        Assert.Equal(["begin", "clean", "clean around it"], Take());
        Assert.Single(errors.Errors);
    }

    [Fact]
    public void A_dormant_tree_sleeps_until_it_is_woken_whatever_happens_around_it()
    {
        stage.Container.Bind<IGreeter>(new Greeter("hello"));
        var parent = stage.Place(new SceneObject("Parent"));
        var sleeper = stage.PlaceDormant(new SceneObject("Sleeper", new Diary(lines, "sleeper")), parent);
        parent.Active = false;
        parent.Active = true;
        stage.InjectAgain();
        sleeper.Add(new Diary(lines, "late"));
        stage.Step(0.1f);
        Assert.Empty(Take());
        stage.Wake(sleeper);
        Assert.Equal(["sleeper created hello", "late created hello", "sleeper on", "late on"], Take());
    }

    [Fact]
    public void What_is_destroyed_may_take_its_neighbours_along_and_nothing_comes_to_life_below_it()
    {
        var parent = stage.Place(new SceneObject("Parent", new SceneObject("First"), new SceneObject("Second"), new SceneObject("Third", new Diary(lines, "third"))));
        parent.Child("Third")!.Add(new Goodbye(() => { parent.Child("First")!.DestroyNow(); parent.Child("Second")!.DestroyNow(); }));
        var passing = parent.Add(new Diary(lines, "passing"));
        passing.Destroy();
        parent.Destroy();
        stage.Step(0.1f);
        Assert.Contains("third destroyed", Take());
        Assert.False(parent.IsAlive);
        Assert.Contains("destroyed", Assert.Throws<InvalidOperationException>(() => stage.Place(new SceneObject("Late"), parent)).Message);
    }

    sealed class Goodbye(Action action) : Component
    {
        protected override void Destroyed() => action();
    }

    [Fact]
    public void Places_follow_their_parents_and_can_stay_where_they_are_when_the_parent_changes()
    {
        var arm = new SceneObject("Arm") { Position = new Vector3(10, 0, 1), Rotation = 90, Scale = new Vector2(2, 2) };
        var hand = new SceneObject("Hand") { Position = new Vector3(1, 0, 1) };
        arm.Add(hand);
        AssertNear(new Vector3(10, 2, 2), hand.WorldPosition);
        arm.Position = new Vector3(0, 0, 0);
        AssertNear(new Vector3(0, 2, 1), hand.WorldPosition);
        hand.SetParent(null, keepWorldPlace: true);
        AssertNear(new Vector3(0, 2, 1), hand.Position);
        Assert.Equal(90, hand.Rotation, 3);
        Assert.Equal(2, hand.Scale.X, 3);

        static void AssertNear(Vector3 expected, Vector3 actual) => Assert.True((expected - actual).Length() < 0.001f, $"{expected} / {actual}");
    }

    [Fact]
    public void Those_who_listen_hear_of_focus_and_of_the_end_while_everything_still_lives()
    {
        var diary = new Diary(lines, "one");
        stage.Place(new SceneObject("One", diary));
        Take();
        using var log = Log.Capture();
        stage.FocusChanged += _ => throw new InvalidOperationException("no");
        stage.FocusChanged += on => lines.Add($"focus {on}");
        stage.Quitting += () => lines.Add($"quitting, alive {diary.IsAlive}");
        stage.HasFocus = false;
        stage.HasFocus = false;
        stage.Dispose();
        Assert.Equal(["focus False", "quitting, alive True", "one off", "one destroyed"], Take());
        Assert.Single(log.Errors);
    }
}
