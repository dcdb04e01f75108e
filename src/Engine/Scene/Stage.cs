using System.Numerics;
using Cloudlift.Engine.Chance;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Input;
using Cloudlift.Engine.Routines;

namespace Cloudlift.Engine.Scene;

/// A running game: its objects, clocks and routines, and the order of a frame.
/// Nothing in it is static, so several can run side by side.
public sealed class Stage : IDisposable
{
    readonly SceneIndex index = new();
    readonly List<SceneObject> roots = [];
    readonly List<SceneObject> kept = [];
    readonly List<Component> starting = [];
    readonly List<SceneObject> doomed = [];
    readonly List<Component> doomedComponents = [];
    readonly List<(SceneObject Object, double At)> doomedLater = [];
    readonly FrameList<IUpdated> updated = new();
    readonly FrameList<ILateUpdated> lateUpdated = new();
    readonly FrameList<IAnimated> animated = new();
    SceneDefinition? next;
    long ids;

    public Stage(Container? container = null)
    {
        Container = container ?? new Container();
        SceneContainer = new Container(Container);
        Routines = new RoutineRunner(Time);
        Container.Bind(this);
        Container.Bind(Time);
        Container.Bind(Input);
        Container.Bind(Random);
    }

    public GameTime Time { get; } = new();
    public InputState Input { get; } = new();
    public RandomHelper Random { get; } = new();
    public RoutineRunner Routines { get; }

    /// Lives as long as the program.
    public Container Container { get; }

    /// Lives as long as the current scene.
    public Container SceneContainer { get; private set; }

    public string SceneName { get; private set; } = "";
    public IReadOnlyList<SceneObject> Roots => roots;

    /// Draws what there is to see; the window sets it, a game without one needs none.
    public Action? Draw { get; set; }

    /// Before anything else in a frame; finished loads are answered here.
    public event Action? FrameBegins;

    public event Action<Component>? Joined;
    public event Action<Component>? Left;

    /// An object has another parent now.
    public event Action<SceneObject>? Moved;

    // ---- The program around it

    /// The player looks at the game and not at another program.
    public bool HasFocus
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            FocusChanged.Tell(value);
        }
    } = true;

    public event Action<bool>? FocusChanged;

    /// The game ends after this frame.
    public void Quit() => IsQuitting = true;

    /// What is destroyed now goes because everything does.
    public bool IsQuitting { get; private set; }

    /// The last moment in which everything is still there.
    public event Action? Quitting;

    // ---- A frame

    /// input -> first frames -> updates and routines -> animators -> late updates -> drawing -> end-of-frame steps -> destruction
    public void Step(float seconds)
    {
        Time.Advance(seconds);
        FrameBegins.Tell();
        StartNewcomers();
        updated.Call(static c => c.Update());
        Routines.Update();
        animated.Call(static c => c.Animate());
        lateUpdated.Call(static c => c.LateUpdate());
        // Who came during this frame is seen in it: nothing shows itself half made, or beside its place.
        for (var rounds = 0; rounds < 8 && starting.Count > 0; rounds++)
            StartNewcomers(isAfterLateUpdates: true);
        try { Draw?.Invoke(); }
        catch (Exception failure) { Log.Exception("Drawing", failure); }
        Routines.EndFrame();
        DestroyDoomed();
        Input.EndFrame();
        if (next is { } scene)
        {
            next = null;
            Change(scene);
        }
    }

    // ---- Objects

    /// Brings a described tree to life: inject, created, turned on. Its first frame comes later, so the caller may still set values.
    public SceneObject Place(SceneObject root, SceneObject? parent = null, Container? container = null)
    {
        PlaceDormant(root, parent);
        Wake(root, container);
        return root;
    }

    /// Puts a tree in its place without injecting or creating anything yet.
    public SceneObject PlaceDormant(SceneObject root, SceneObject? parent = null)
    {
        if (parent is { Stage: null } or { IsAlive: false })
            throw new InvalidOperationException($"{root} cannot be placed below {parent}, which is {(parent.IsAlive ? "not part of the running game" : "destroyed")}");
        if (parent is not null && root.Parent != parent)
        {
            // Attach before the tree belongs to the stage, so that joining happens once, here.
            root.AttachQuietly(parent);
        }
        else if (root.Parent is null)
            roots.Add(root);
        root.isDormant = true;
        Enter(root);
        return root;
    }

    /// Injects a dormant tree, from its own container when one is given, then creates it.
    public void Wake(SceneObject root, Container? container = null)
    {
        if (container is not null)
            root.Container = container;
        root.isDormant = false;
        InjectTree(root, root.Container ?? SceneContainer);
        CreateTree(root);
    }

    /// Fills the members of every living component again, after bindings have changed.
    public void InjectAgain()
    {
        foreach (var root in roots.ToArray())
            if (!root.isDormant)
                InjectTree(root, SceneContainer);
    }

    /// Every component of the object and below it, inactive ones too.
    static void InjectTree(SceneObject root, Container container)
    {
        container = root.OwnContainer ?? container;
        for (var i = 0; i < root.Components.Count; i++)
            container.Inject(root.Components[i]);
        for (var i = 0; i < root.Children.Count; i++)
            if (!root.Children[i].isDormant)
                InjectTree(root.Children[i], container);
    }

    public SceneObject? Find(string name, bool includeInactive = false) => index.Find(name, includeInactive);
    public T? Find<T>(bool includeInactive = false) where T : class => index.Find<T>(includeInactive);
    public List<T> FindAll<T>(bool includeInactive = false) where T : class => index.FindAll<T>(includeInactive);

    /// The touch shapes at this place of the world, those nearest to the eye first.
    public void TouchShapesAt(Vector2 world, List<TouchShape> into)
    {
        into.Clear();
        foreach (var component in index.All(typeof(TouchShape)))
            if (component is TouchShape { IsOn: true } shape && shape.Contains(world))
                into.Add(shape);
        into.Sort(static (a, b) => a.Object.WorldPosition.Z.CompareTo(b.Object.WorldPosition.Z) is var order && order != 0 ? order : b.Id.CompareTo(a.Id));
    }

    /// The components of exactly this type, oldest first, whether they are on or off.
    internal IReadOnlyList<Component> All<T>() where T : Component => index.All(typeof(T));

    public void Destroy(SceneObject o)
    {
        if (o.IsAlive && !doomed.Contains(o))
            doomed.Add(o);
    }

    public void Destroy(SceneObject o, float afterSeconds) => doomedLater.Add((o, Time.Now + afterSeconds));

    public void Destroy(Component component)
    {
        if (component.IsAlive)
            doomedComponents.Add(component);
    }

    public void DestroyNow(Component component)
    {
        if (component.life == Component.Life.Destroyed)
            return;
        component.RunDestroyed();
        Routines.StopAll(component);
        index.Remove(component);
        component.Object.Detach(component);
    }

    public void DestroyNow(SceneObject o)
    {
        if (!o.IsAlive)
            return;
        DestroyTree(o);
        o.DetachFromParent();
        roots.Remove(o);
        kept.Remove(o);
    }

    // ---- Scenes

    /// Replaces the current scene at the end of this frame.
    public void Load(SceneDefinition scene) => next = scene;

    /// The object outlives scene changes. The next scene's container injects it again.
    public void Keep(SceneObject root)
    {
        if (!kept.Contains(root))
            kept.Add(root);
    }

    public void Dispose()
    {
        IsQuitting = true;
        Quitting.Tell();
        foreach (var root in roots.ToArray())
            DestroyNow(root);
    }

    void Change(SceneDefinition scene)
    {
        foreach (var root in roots.ToArray())
            if (!kept.Contains(root))
                DestroyNow(root);

        SceneName = scene.Name;
        SceneContainer = new Container(Container);
        SceneObject[] built;
        try { built = [.. scene.Build()]; }
        catch (Exception failure)
        {
            Log.Exception($"Scene {scene.Name}", failure);
            return;
        }
        foreach (var root in built)
            PlaceDormant(root);
        foreach (var root in built)
            foreach (var installer in root.CollectBelow<IInstaller>())
                try { installer.Install(SceneContainer); }
                catch (Exception failure) { Log.Exception($"{installer}.Install", failure); }
        foreach (var root in built)
            root.isDormant = false;
        InjectAgain();
        CreateTrees(built);
    }

    // ---- Life of components

    internal void Join(Component component)
    {
        if (!component.started)
            starting.Add(component);
        else
            JoinFrames(component);
        Joined?.Invoke(component);
    }

    internal void Leave(Component component)
    {
        starting.Remove(component);
        if (component.inFrames)
        {
            component.inFrames = false;
            if (component is IUpdated u) updated.Leave(u);
            if (component is ILateUpdated l) lateUpdated.Leave(l);
            if (component is IAnimated a) animated.Leave(a);
        }
        Left?.Invoke(component);
    }

    internal void Added(Component component)
    {
        component.Id = ++ids;
        index.Add(component);
        if (component.Object.IsAsleep)
            return;
        (component.Object.Container ?? SceneContainer).Inject(component);
        if (!component.Object.ActiveInTree)
            return;
        component.RunCreated();
        component.Refresh();
    }

    internal void ActivityChanged(SceneObject o)
    {
        if (o.ActiveInTree && !o.IsAsleep && HasNewcomers(o))
            CreateTree(o);
        else
            RefreshTree(o);
    }

    internal void ParentChanged(SceneObject o, bool wasRoot)
    {
        if (wasRoot)
            roots.Remove(o);
        if (o.Parent is null)
            roots.Add(o);
        ActivityChanged(o);
        Moved?.Invoke(o);
    }

    internal void Note(SceneObject o) => index.Add(o);
    internal void Forget(SceneObject o) => index.Remove(o);

    void Enter(SceneObject o)
    {
        if (o.Stage is not null)
            return;
        o.Stage = this;
        o.Id = ++ids;
        index.Add(o);
        foreach (var component in o.Components)
        {
            component.Id = ++ids;
            index.Add(component);
        }
        foreach (var child in o.Children)
            Enter(child);
    }

    void CreateTree(SceneObject root) => CreateTrees([root]);

    /// Everything is created before anything is turned on, early components first.
    void CreateTrees(ReadOnlySpan<SceneObject> trees)
    {
        var fresh = new List<Component>();
        foreach (var tree in trees)
            if (tree.ActiveInTree)
                CollectActive(tree, fresh);
        var ordered = false;
        foreach (var component in fresh)
            ordered |= component.Order != 0;
        var line = ordered ? [.. fresh.OrderBy(c => c.Order)] : fresh;
        foreach (var component in line)
            component.RunCreated();
        foreach (var component in line)
            component.Refresh();
    }

    static void CollectActive(SceneObject o, List<Component> into)
    {
        if (!o.Active || o.isDormant)
            return;
        into.AddRange(o.Components);
        for (var i = 0; i < o.Children.Count; i++)
            CollectActive(o.Children[i], into);
    }

    static bool HasNewcomers(SceneObject o)
    {
        if (!o.Active || o.isDormant)
            return false;
        for (var i = 0; i < o.Components.Count; i++)
            if (o.Components[i].life == Component.Life.New)
                return true;
        for (var i = 0; i < o.Children.Count; i++)
            if (HasNewcomers(o.Children[i]))
                return true;
        return false;
    }

    void RefreshTree(SceneObject o)
    {
        var active = o.ActiveInTree;
        for (var i = 0; i < o.Components.Count; i++)
        {
            o.Components[i].Refresh();
            // Those of a disabled component go on, but only as long as its object is on.
            if (!active && i < o.Components.Count)
                Routines.StopAll(o.Components[i]);
        }
        for (var i = 0; i < o.Children.Count; i++)
            RefreshTree(o.Children[i]);
    }

    void StartNewcomers(bool isAfterLateUpdates = false)
    {
        if (starting.Count == 0)
            return;
        var newcomers = starting.ToArray();
        starting.Clear();
        foreach (var component in newcomers)
            component.RunStarted();
        foreach (var component in newcomers)
            if (component.IsOn)
                JoinFrames(component);
        if (!isAfterLateUpdates)
            return;
        foreach (var component in newcomers)
            if (component is ILateUpdated late && component.IsOn)
                FrameList<ILateUpdated>.Call(late, static c => c.LateUpdate());
    }

    void JoinFrames(Component component)
    {
        if (component.inFrames)
            return;
        component.inFrames = true;
        if (component is IUpdated u) updated.Join(u);
        if (component is ILateUpdated l) lateUpdated.Join(l);
        if (component is IAnimated a) animated.Join(a);
    }

    void DestroyDoomed()
    {
        for (var i = doomedLater.Count - 1; i >= 0; i--)
            if (Time.Now >= doomedLater[i].At)
            {
                Destroy(doomedLater[i].Object);
                doomedLater.RemoveAt(i);
            }
        // What is destroyed may doom others: they go in the same frame.
        for (var i = 0; i < doomedComponents.Count; i++)
            DestroyNow(doomedComponents[i]);
        doomedComponents.Clear();
        for (var i = 0; i < doomed.Count; i++)
            DestroyNow(doomed[i]);
        doomed.Clear();
    }

    void DestroyTree(SceneObject o)
    {
        DestroyComponents(o);
        for (var i = o.Children.Count - 1; i >= 0; i--)
            if (i < o.Children.Count)
                DestroyTree(o.Children[i]);
        // What a child's farewell has added here must go, too, or it would live on and keep the whole scene in memory.
        for (var i = 0; i < o.Children.Count; i++)
            if (o.Children[i].IsAlive)
                DestroyTree(o.Children[i]);
        DestroyComponents(o);
        index.Remove(o);
        o.IsAlive = false;
    }

    void DestroyComponents(SceneObject o)
    {
        // A farewell may itself destroy what stands beside it, so the lists can be shorter than a moment ago.
        for (var i = o.Components.Count - 1; i >= 0; i--)
        {
            if (i >= o.Components.Count || o.Components[i] is not { life: not Component.Life.Destroyed } component)
                continue;
            component.RunDestroyed();
            Routines.StopAll(component);
            index.Remove(component);
        }
    }
}
