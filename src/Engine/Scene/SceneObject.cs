using System.Numerics;
using Cloudlift.Engine.Injection;

namespace Cloudlift.Engine.Scene;

/// A named place in the tree, with components that give it behaviour. Y points up, angles turn
/// counter-clockwise in degrees, z is only depth.
///
/// Built with `new` it is a mere description; a <see cref="Stage"/> brings it to life with Place.
public sealed class SceneObject
{
    readonly List<SceneObject> children = [];
    readonly List<Component> components = [];
    string name;
    bool active = true;
    Vector3 position;
    float rotation;
    Vector2 scale = Vector2.One;
    Matrix3x2 world;
    float depth;
    bool worldIsKnown;

    public SceneObject(string name) => this.name = name;

    /// Components and child objects in one go: new SceneObject("Lamp", new Light(), new SceneObject("Shade")).
    public SceneObject(string name, params ReadOnlySpan<object> parts) : this(name)
    {
        foreach (var part in parts)
            if (part is SceneObject child)
                Add(child);
            else
                Add((Component)part);
    }

    public string Name
    {
        get => name;
        set
        {
            Stage?.Forget(this);
            name = value;
            Stage?.Note(this);
        }
    }

    /// The names from the root down, for logs.
    public string Path => Parent is null ? name : $"{Parent.Path}/{name}";

    public Stage? Stage { get; internal set; }
    public SceneObject? Parent { get; private set; }
    public IReadOnlyList<SceneObject> Children => children;
    public IReadOnlyList<Component> Components => components;

    /// False once it was destroyed.
    public bool IsAlive { get; internal set; } = true;

    /// Where things made below this object are injected from: its own container or the nearest one above.
    public Container? Container
    {
        get => OwnContainer ?? Parent?.Container ?? Stage?.SceneContainer;
        set => OwnContainer = value;
    }

    internal Container? OwnContainer { get; private set; }

    // ---- Activity

    public bool Active
    {
        get => active;
        set
        {
            if (active == value)
                return;
            active = value;
            Stage?.ActivityChanged(this);
        }
    }

    public bool ActiveInTree => active && (Parent is null || Parent.ActiveInTree);

    // ---- Place

    public Vector3 Position { get => position; set { position = value; Moved(); } }
    public float Rotation { get => rotation; set { rotation = value; Moved(); } }
    public Vector2 Scale { get => scale; set { scale = value; Moved(); } }

    /// From this object's own space to the world, without depth.
    public Matrix3x2 WorldMatrix
    {
        get
        {
            if (!worldIsKnown)
            {
                var own = Matrix3x2.CreateScale(scale)
                    * Matrix3x2.CreateRotation(rotation * (MathF.PI / 180))
                    * Matrix3x2.CreateTranslation(position.X, position.Y);
                world = Parent is null ? own : own * Parent.WorldMatrix;
                depth = position.Z + (Parent?.WorldPosition.Z ?? 0);
                worldIsKnown = true;
            }
            return world;
        }
    }

    public Vector3 WorldPosition
    {
        get
        {
            var matrix = WorldMatrix;
            return new Vector3(matrix.M31, matrix.M32, depth);
        }
        set
        {
            if (Parent is null)
                Position = value;
            else
            {
                Matrix3x2.Invert(Parent.WorldMatrix, out var back);
                Position = new Vector3(Vector2.Transform(new Vector2(value.X, value.Y), back), value.Z - Parent.WorldPosition.Z);
            }
        }
    }

    public float WorldRotation
    {
        get => rotation + (Parent?.WorldRotation ?? 0);
        set => Rotation = value - (Parent?.WorldRotation ?? 0);
    }

    public Vector2 WorldScale => Parent is null ? scale : scale * Parent.WorldScale;

    public Vector2 ToWorld(Vector2 local) => Vector2.Transform(local, WorldMatrix);

    public Vector2 ToLocal(Vector2 world)
    {
        Matrix3x2.Invert(WorldMatrix, out var back);
        return Vector2.Transform(world, back);
    }

    // ---- Tree

    public void Add(SceneObject child) => child.SetParent(this, keepWorldPlace: false);

    public void SetParent(SceneObject? parent, bool keepWorldPlace)
    {
        if (parent == Parent)
            return;
        for (var above = parent; above is not null; above = above.Parent)
            if (above == this)
                throw new ArgumentException($"{Path} cannot go below itself");
        if (parent is { IsAlive: false })
            throw new InvalidOperationException($"{Path} cannot go below {parent}, which is destroyed");
        var (place, turn) = (WorldPosition, WorldRotation);
        var size = WorldScale;
        var wasRoot = Parent is null;
        Parent?.children.Remove(this);
        Parent?.TreeChanged();
        Parent = parent;
        parent?.children.Add(this);
        parent?.TreeChanged();
        Moved();
        if (keepWorldPlace)
        {
            WorldPosition = place;
            WorldRotation = turn;
            if (parent is not null)
                size /= parent.WorldScale;
            Scale = size;
        }
        if (Stage is { } stage)
            stage.ParentChanged(this, wasRoot);
        else if (parent?.Stage is { } joined)
            joined.Place(this, parent);
    }

    public int SiblingIndex
    {
        get => Parent is null ? 0 : Parent.children.IndexOf(this);
        set
        {
            if (Parent is null)
                return;
            Parent.children.Remove(this);
            Parent.children.Insert(Math.Clamp(value, 0, Parent.children.Count), this);
            Parent.TreeChanged();
        }
    }

    public void MoveToLast() => SiblingIndex = int.MaxValue;
    public void MoveToFirst() => SiblingIndex = 0;

    /// Grows whenever something below this object is added, removed or put in another order.
    public int TreeVersion { get; private set; }

    /// A child by name, or by a path such as "MapVisual/Item"; inactive ones too.
    public SceneObject? Child(string path)
    {
        var slash = path.IndexOf('/');
        var first = slash < 0 ? path.AsSpan() : path.AsSpan(0, slash);
        foreach (var child in children)
            if (first.SequenceEqual(child.name))
                return slash < 0 ? child : child.Child(path[(slash + 1)..]);
        return null;
    }

    // ---- Components

    /// On a running object the component is injected and created before this returns; its first frame comes later.
    public T Add<T>(T component) where T : Component
    {
        if (component.Object is not null)
            throw new ArgumentException($"{component} already sits on an object");
        component.Object = this;
        components.Add(component);
        Stage?.Added(component);
        return component;
    }

    public T Add<T>() where T : Component, new() => Add(new T());

    /// The first component of this type or interface on this object.
    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T found && component.life != Component.Life.Destroyed)
                return found;
        return null;
    }

    public T Need<T>() where T : class => Get<T>() ?? throw new InvalidOperationException($"{Path} has no {typeof(T).Name}");

    public T? GetAbove<T>(bool includeSelf = true) where T : class
    {
        for (var o = includeSelf ? this : Parent; o is not null; o = o.Parent)
            if (o.Get<T>() is { } found)
                return found;
        return null;
    }

    /// The first one on this object or below it, depth first.
    public T? GetBelow<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !active)
            return null;
        if (Get<T>() is { } own)
            return own;
        foreach (var child in children)
            if (child.GetBelow<T>(includeInactive) is { } found)
                return found;
        return null;
    }

    /// All on this object and below it, depth first, added to the list.
    public List<T> CollectBelow<T>(List<T>? into = null, bool includeInactive = true) where T : class
    {
        into ??= [];
        if (!includeInactive && !active)
            return into;
        foreach (var component in components)
            if (component is T found && component.life != Component.Life.Destroyed)
                into.Add(found);
        foreach (var child in children)
            child.CollectBelow(into, includeInactive);
        return into;
    }

    // ---- Messages

    /// Calls every component of this object that listens; nobody listening is fine, and what was never created hears nothing.
    public void Send<T>(Action<T> message) where T : class
    {
        for (var i = 0; i < components.Count; i++)
            if (components[i] is T listener && components[i].life is Component.Life.On or Component.Life.Off)
                try { message(listener); }
                catch (Exception failure) { Diagnostics.Log.Exception($"{components[i]}, message {typeof(T).Name}", failure); }
    }

    /// The same for this object and everything below it.
    public void Broadcast<T>(Action<T> message) where T : class
    {
        Send(message);
        for (var i = 0; i < children.Count; i++)
            children[i].Broadcast(message);
    }

    // ---- End

    /// Takes effect at the end of the frame.
    public void Destroy() => Stage?.Destroy(this);
    public void Destroy(float afterSeconds) => Stage?.Destroy(this, afterSeconds);
    public void DestroyNow() => Stage?.DestroyNow(this);

    public override string ToString() => Path;

    internal long Id;

    /// Placed, but not woken yet: nothing below it is injected or created, whatever is switched on and off above.
    internal bool isDormant;

    internal bool IsAsleep => isDormant || Parent is { IsAsleep: true };

    internal void AttachQuietly(SceneObject parent)
    {
        Parent?.children.Remove(this);
        Parent?.TreeChanged();
        Parent = parent;
        parent.children.Add(this);
        parent.TreeChanged();
        Moved();
    }

    internal void Detach(Component component) => components.Remove(component);

    internal void DetachFromParent()
    {
        Parent?.children.Remove(this);
        Parent?.TreeChanged();
        Parent = null;
    }

    void TreeChanged()
    {
        for (var o = this; o is not null; o = o.Parent)
            o.TreeVersion++;
    }

    void Moved()
    {
        if (!worldIsKnown)
            return;
        worldIsKnown = false;
        foreach (var child in children)
            child.Moved();
    }
}
