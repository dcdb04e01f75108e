using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Engine.Drawing;

/// What a plain picture asks of its shader: as it is, in one factor for each colour, only its shape, or anything.
enum PictureWork { None, Tint, Shape, Any }

/// A run of triangles that go to the screen in one call.
public struct DrawCommand
{
    public Texture Texture;
    public Material Material;

    /// Values of this one drawable, over those of the material.
    public ShaderParameters? Own;

    /// In pixels of the target, y up; drawn only inside.
    public Rect? Clip;

    public int FirstIndex, IndexCount;

    /// None is white.
    public Daylight? Light;

    /// Indices count from this vertex.
    public int FirstVertex;

    /// Its own corners.
    internal int FirstCorner, CornerCount;

    /// How often anything that it refers to has changed, and whether it looks different in every frame all the same.
    internal long Changes;
    internal bool Moves;

    /// One command could do the work of both.
    internal readonly bool DrawsLike(in DrawCommand other) =>
        Texture == other.Texture && Material == other.Material && Own == other.Own && Clip == other.Clip && Light == other.Light;

    internal readonly bool IsLike(in DrawCommand other) =>
        !Moves && Changes == other.Changes && DrawsLike(other) && FirstIndex == other.FirstIndex && IndexCount == other.IndexCount
        && FirstVertex == other.FirstVertex && FirstCorner == other.FirstCorner;
}

/// What a camera's picture is made of: quads and triangles in drawing order. Neighbours of the same texture,
/// material and clip become one command. Drawables fill it; the arrays are kept, so a resting frame allocates nothing.
public sealed class DrawList
{
    /// In pixels.
    const float LargestInLight = 320;

    Vertex[] vertices = new Vertex[4096];
    ushort[] indices = new ushort[6144];
    DrawCommand[] commands = new DrawCommand[64];
    readonly Gathering gathering = new();
    int vertexCount, indexCount, commandCount, firstShown, endShown = int.MaxValue;
    Matrix3x2 space = Matrix3x2.Identity;
    Texture? texture;
    Material material = Material.Pictures;
    ShaderParameters? own;
    Rect? clip;
    Daylight? light;
    bool changed = true;

    /// Where it goes, and what that is cleared with first.
    internal RenderTexture? Target;
    internal Color? Background;

    /// Nothing outside changes, not even when the target is cleared. In whole pixels, y up.
    public Rect? Within { get; internal set; }

    /// Its lowest picture fills the target: nothing that was drawn before can be seen.
    internal bool HidesAllBehind { get; private set; }

    public ReadOnlySpan<Vertex> Vertices => vertices.AsSpan(0, vertexCount);
    public ReadOnlySpan<ushort> Indices => indices.AsSpan(0, indexCount);
    public ReadOnlySpan<DrawCommand> Commands => commands.AsSpan(Math.Min(firstShown, commandCount)..Math.Min(endShown, commandCount));

    /// Those who draw it see only these commands.
    internal void Show(int from, int to) => (firstShown, endShown) = (from, to);

    /// The target's size in pixels.
    public Vector2 TargetSize { get; private set; }

    /// The camera whose picture this is; none in the pass over the whole window.
    public Camera? Camera { get; private set; }

    /// From the units that the drawable speaks in to pixels of the target (y up, from the lower left corner).
    /// In a camera's picture it begins as world units; a canvas sets its own and puts the old one back.
    public Matrix3x2 Space { get => space; set => space = value; }

    /// Drawn with in place of every material: heights or masks of a camera's view.
    public Material? Replacement { get; set; }

    /// Everything is seen through this, from 0 to 1.
    public float Opacity { get; set; } = 1;

    /// In which everything is seen from now on, until somebody takes it away. Costs nothing, unlike a layer over the picture.
    public Daylight? Light
    {
        get => light;
        set
        {
            changed |= light != value;
            light = value;
        }
    }

    /// The clip in force, in pixels of the target.
    public Rect? Clip => clip;

    public void Begin(Vector2 targetSize, Camera? camera = null)
    {
        vertexCount = indexCount = commandCount = 0;
        (TargetSize, Camera) = (targetSize, camera);
        space = Matrix3x2.Identity;
        texture = null;
        material = Material.Pictures;
        own = null;
        clip = null;
        light = null;
        Replacement = null;
        Opacity = 1;
        HidesAllBehind = false;
        Within = null;
        changed = true;
    }

    /// What the following quads are drawn with. Giving the same again costs nothing.
    public void Use(Texture texture, Material? material = null, ShaderParameters? own = null)
    {
        material ??= Material.Pictures;
        if (this.texture == texture && this.material == material && this.own == own)
            return;
        (this.texture, this.material, this.own) = (texture, material, own);
        changed = true;
    }

    /// Draws only inside the rectangle (in the units of <see cref="Space"/>) and inside the clip in force.
    /// Give the result to <see cref="Unclip"/> afterwards.
    public Rect? ClipTo(in Rect inside)
    {
        var before = clip;
        var pixels = Rect.Between(Vector2.Transform(inside.Min, space), Vector2.Transform(inside.Max, space));
        SetClip(before is { } outer ? outer.Intersect(pixels) : pixels);
        return before;
    }

    public void Unclip(Rect? before) => SetClip(before);

    void SetClip(Rect? value)
    {
        if (clip == value)
            return;
        clip = value;
        changed = true;
    }

    // ---- Gathering

    /// What is drawn from now on may change places, thing by thing, where nobody sees it: then fewer commands do.
    internal void BeginGathering() => gathering.Begin(commandCount, vertexCount, indexCount);

    /// Everything since the last call is one thing.
    internal void EndThing() => gathering.Add(commands.AsSpan(0, commandCount), vertexCount);

    internal void Gather()
    {
        var left = gathering.Join(commands.AsSpan(0, commandCount), vertices.AsSpan(0, vertexCount), indices.AsSpan(0, indexCount));
        // Another command may have become the last one.
        changed |= left != commandCount;
        commandCount = left;
    }

    // ---- Comparing

    /// Takes note of what textures and shader values are like now.
    internal void Settle(IDrawDevice device)
    {
        foreach (ref var command in commands.AsSpan(0, commandCount))
        {
            command.Changes = command.Texture.Version + ChangesOf(command.Material) + (command.Own is { } own ? ChangesOf(own) : 0);
            command.Moves = device.Moves(command.Material);
        }
    }

    static long ChangesOf(ShaderParameters parameters)
    {
        long changes = parameters.Version;
        foreach (var (_, _, texture) in parameters.Values)
            changes += texture?.Version ?? 0;
        return changes;
    }

    /// Whether it makes the very same picture; both have settled.
    internal bool LooksLike(DrawList other) => commandCount == other.commandCount && CommonStart(other) == commandCount && HasSameGround(other);

    internal bool HasSameGround(DrawList other) => Target == other.Target && Background == other.Background && TargetSize == other.TargetSize;

    /// How many of the first commands do the very same.
    internal int CommonStart(DrawList other)
    {
        var both = Math.Min(commandCount, other.commandCount);
        for (var i = 0; i < both; i++)
        {
            ref readonly var command = ref commands[i];
            if (!command.IsLike(other.commands[i])
                || !indices.AsSpan(command.FirstIndex, command.IndexCount).SequenceEqual(other.indices.AsSpan(command.FirstIndex, command.IndexCount))
                || !MemoryMarshal.AsBytes(CornersOf(command)).SequenceEqual(MemoryMarshal.AsBytes(other.CornersOf(other.commands[i]))))
                return i;
        }
        return both;
    }

    ReadOnlySpan<Vertex> CornersOf(in DrawCommand command) => vertices.AsSpan(command.FirstCorner, command.CornerCount);

    /// Most pictures need little for each pixel.
    internal PictureWork WorkOf(in DrawCommand command)
    {
        var (isPlain, isTinted, isShape) = (command.Light is null, true, true);
        foreach (ref readonly var corner in CornersOf(command))
            (isPlain, isTinted, isShape) = (isPlain && corner.Look.IsPlain, isTinted && corner.Look.IsTintOnly, isShape && corner.Look.IsShapeOnly);
        return isPlain ? PictureWork.None : isTinted ? PictureWork.Tint : isShape ? PictureWork.Shape : PictureWork.Any;
    }

    // ---- Copying

    internal void BeginLike(DrawList other)
    {
        Begin(other.TargetSize, other.Camera);
        (Target, Background) = (other.Target, other.Background);
    }

    internal void GoOnLike(in DrawCommand command)
    {
        Use(command.Texture, command.Material, command.Own);
        SetClip(command.Clip);
        Light = command.Light;
    }

    /// Four corners for each, if the command has nothing else and no clip.
    internal ReadOnlySpan<Vertex> QuadsOf(in DrawCommand command)
    {
        if (command.Clip is not null || command.IndexCount * 4 != command.CornerCount * 6)
            return default;
        var order = indices.AsSpan(command.FirstIndex, command.IndexCount);
        var first = command.FirstCorner - command.FirstVertex;
        for (var i = 0; i < order.Length; i += 6, first += 4)
            if (order[i] != first || order[i + 1] != first + 1 || order[i + 2] != first + 2
                || order[i + 3] != first || order[i + 4] != first + 2 || order[i + 5] != first + 3)
                return default;
        return CornersOf(command);
    }

    internal void Copy(DrawList from, in DrawCommand command)
    {
        var shift = command.FirstVertex - command.FirstCorner;
        from.CornersOf(command).CopyTo(Reserve(command.CornerCount, command.IndexCount, out var order, out var first));
        for (var i = 0; i < order.Length; i++)
            order[i] = (ushort)(from.indices[command.FirstIndex + i] + shift + first);
    }

    internal void Copy(ReadOnlySpan<Vertex> quad)
    {
        quad.CopyTo(Reserve(4, 6, out var order, out var first));
        PutInOrder(order, first);
    }

    /// Only the part of an upright quad that lies between these places.
    internal void Copy(ReadOnlySpan<Vertex> quad, Vector2 min, Vector2 max)
    {
        var corners = Reserve(4, 6, out var order, out var first);
        PutInOrder(order, first);
        var (from, size) = (quad[0], quad[2].Place - quad[0].Place);
        var slope = (quad[2].Picture - from.Picture) / size;
        (min, max) = (Vector2.Max(min, Vector2.Min(from.Place, quad[2].Place)), Vector2.Min(max, Vector2.Max(from.Place, quad[2].Place)));
        for (var i = 0; i < 4; i++)
        {
            var place = new Vector2(i is 0 or 3 ? min.X : max.X, i < 2 ? min.Y : max.Y);
            corners[i] = new(place, from.Picture + (place - from.Place) * slope, from.Look);
        }
    }

    static void PutInOrder(Span<ushort> quad, ushort first)
    {
        quad[0] = first;
        quad[1] = (ushort)(first + 1);
        quad[2] = (ushort)(first + 2);
        quad[3] = first;
        quad[4] = (ushort)(first + 2);
        quad[5] = (ushort)(first + 3);
    }

    // ---- Pictures

    /// A sprite on the place of an object.
    public void Sprite(Sprite sprite, in Matrix3x2 place, in Look look, Material? material = null, ShaderParameters? own = null)
    {
        Use(sprite.Texture, material, own);
        Quad(place, sprite.Bounds, sprite.Picture, look);
    }

    /// A sprite stretched into a rectangle; the edges of one with a border keep their width, which is
    /// <paramref name="borderScale"/> units for each pixel (as its own pixels per unit say when it is 0).
    public void Sprite(Sprite sprite, in Matrix3x2 place, in Rect into, in Look look,
        Material? material = null, ShaderParameters? own = null, float borderScale = 0)
    {
        Use(sprite.Texture, material, own);
        if (sprite.Border.IsNone)
            Quad(place, into, sprite.Picture, look);
        else
            Sliced(sprite, place, into, look, borderScale > 0 ? borderScale : 1 / sprite.PixelsPerUnit);
    }

    void Sliced(Sprite sprite, in Matrix3x2 place, in Rect into, in Look look, float scale)
    {
        var (border, picture) = (sprite.Border, sprite.Picture);
        // A box too small for its edges shrinks them rather than letting them cross.
        scale = Math.Min(scale, Math.Min(
            into.Width / Math.Max(border.Left + border.Right, 0.001f),
            into.Height / Math.Max(border.Top + border.Bottom, 0.001f)));
        Span<float> xs = [into.X, into.X + border.Left * scale, into.Right - border.Right * scale, into.Right];
        Span<float> ys = [into.Y, into.Y + border.Bottom * scale, into.Top - border.Top * scale, into.Top];
        var (dot, line) = (1f / sprite.Texture.Width, 1f / sprite.Texture.Height);
        Span<float> us = [picture.X, picture.X + border.Left * dot, picture.Z - border.Right * dot, picture.Z];
        Span<float> vs = [picture.W, picture.W - border.Bottom * line, picture.Y + border.Top * line, picture.Y];
        for (var row = 0; row < 3; row++)
            for (var column = 0; column < 3; column++)
                if (xs[column + 1] > xs[column] && ys[row + 1] > ys[row])
                    Quad(place, new Rect(xs[column], ys[row], xs[column + 1] - xs[column], ys[row + 1] - ys[row]),
                        new Vector4(us[column], vs[row + 1], us[column + 1], vs[row]), look);
    }

    /// A rectangle of the texture in use. The picture is given as left, top, right and bottom, from 0 to 1.
    public void Quad(in Matrix3x2 place, in Rect at, in Vector4 picture, in Look look)
    {
        var m = place * space;
        var origin = new Vector2(m.M31 + at.X * m.M11 + at.Y * m.M21, m.M32 + at.X * m.M12 + at.Y * m.M22);
        var right = new Vector2(at.Width * m.M11, at.Width * m.M12);
        var up = new Vector2(at.Height * m.M21, at.Height * m.M22);
        Quad(origin, origin + right, origin + right + up, origin + up, picture, look);
    }

    /// Four corners in pixels of the target: lower left, lower right, upper right, upper left.
    void Quad(Vector2 a, Vector2 b, Vector2 c, Vector2 d, in Vector4 picture, in Look look)
    {
        var low = Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d));
        var high = Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d));
        if (high.X <= 0 || high.Y <= 0 || low.X >= TargetSize.X || low.Y >= TargetSize.Y)
            return;
        var shown = look.Faded(Opacity);
        if (material.IsSolid && shown.IsSolid && clip is null && Replacement is null && Covers(a, b, c, d))
            HideAll();
        if (light is not null && Math.Max((b - a).Length(), (d - a).Length()) is var longest and > LargestInLight)
        {
            Divide(a, b, c, d, picture, look, (int)MathF.Ceiling(longest / LargestInLight));
            return;
        }
        var corners = Reserve(4, 6, out var triangles, out var first);
        corners[0].Place = a;
        corners[0].Picture = new Vector2(picture.X, picture.W);
        corners[0].Look = shown;
        corners[1].Place = b;
        corners[1].Picture = new Vector2(picture.Z, picture.W);
        corners[1].Look = shown;
        corners[2].Place = c;
        corners[2].Picture = new Vector2(picture.Z, picture.Y);
        corners[2].Look = shown;
        corners[3].Place = d;
        corners[3].Picture = new Vector2(picture.X, picture.Y);
        corners[3].Look = shown;
        PutInOrder(triangles, first);
    }

    /// Light is only known at corners, so large pictures get more of them.
    void Divide(Vector2 a, Vector2 b, Vector2 c, Vector2 d, in Vector4 picture, in Look look, int parts)
    {
        for (var y = 0; y < parts; y++)
            for (var x = 0; x < parts; x++)
            {
                var (left, right, low, high) = ((float)x / parts, (x + 1f) / parts, (float)y / parts, (y + 1f) / parts);
                Quad(At(left, low), At(right, low), At(right, high), At(left, high),
                    new(float.Lerp(picture.X, picture.Z, left), float.Lerp(picture.W, picture.Y, high),
                        float.Lerp(picture.X, picture.Z, right), float.Lerp(picture.W, picture.Y, low)), look);
            }

        Vector2 At(float across, float up) => Vector2.Lerp(Vector2.Lerp(a, b, across), Vector2.Lerp(d, c, across), up);
    }

    /// From corner to corner of the target, but for a rounding error.
    bool Covers(Vector2 a, Vector2 b, Vector2 c, Vector2 d) =>
        Math.Max(a.X, d.X) < 0.5f && Math.Max(a.Y, b.Y) < 0.5f && Math.Min(b.X, c.X) > TargetSize.X - 0.5f && Math.Min(c.Y, d.Y) > TargetSize.Y - 0.5f;

    void HideAll()
    {
        vertexCount = indexCount = commandCount = 0;
        (changed, HidesAllBehind) = (true, true);
        BeginGathering();
    }

    /// Any shape, with the texture in use; places are in the object's own units. At most 65,536 corners.
    public void Triangles(in Matrix3x2 place, ReadOnlySpan<Vertex> corners, ReadOnlySpan<ushort> triangles)
    {
        if (corners.IsEmpty || triangles.IsEmpty)
            return;
        var m = place * space;
        var into = Reserve(corners.Length, triangles.Length, out var order, out var first);
        for (var i = 0; i < corners.Length; i++)
        {
            into[i] = corners[i];
            into[i].Place = Vector2.Transform(corners[i].Place, m);
            into[i].Look = corners[i].Look.Faded(Opacity);
        }
        for (var i = 0; i < triangles.Length; i++)
            order[i] = (ushort)(triangles[i] + first);
    }

    /// A mesh on the place of an object, its own tints multiplied with the look's.
    public void Mesh(Mesh mesh, in Matrix3x2 place, in Look look)
    {
        if (mesh.TriangleCount == 0)
            return;
        var m = place * space;
        var corners = mesh.Corners;
        var into = Reserve(corners.Length, mesh.Triangles.Length, out var order, out var first);
        var shown = look.Faded(Opacity);
        var tint = Color.FromPacked(shown.Tint);
        for (var i = 0; i < corners.Length; i++)
        {
            into[i].Place = Vector2.Transform(corners[i].Place, m);
            into[i].Picture = corners[i].Picture;
            into[i].Look = shown;
            if (corners[i].Tint != Color.White)
                into[i].Look.Tint = (corners[i].Tint * tint).Packed;
        }
        for (var i = 0; i < order.Length; i++)
            order[i] = (ushort)(mesh.Triangles[i] + first);
    }

    /// Room at the end of the list; begins a new command where the last one cannot go on.
    Span<Vertex> Reserve(int corners, int order, out Span<ushort> triangles, out ushort first)
    {
        if (changed || vertexCount + corners - commands[commandCount - 1].FirstVertex > ushort.MaxValue + 1)
            NewCommand(corners);
        if (vertexCount + corners > vertices.Length)
            Array.Resize(ref vertices, Math.Max(vertices.Length * 2, vertexCount + corners));
        if (indexCount + order > indices.Length)
            Array.Resize(ref indices, Math.Max(indices.Length * 2, indexCount + order));
        ref var command = ref commands[commandCount - 1];
        first = (ushort)(vertexCount - command.FirstVertex);
        command.IndexCount += order;
        command.CornerCount += corners;
        var room = vertices.AsSpan(vertexCount, corners);
        triangles = indices.AsSpan(indexCount, order);
        vertexCount += corners;
        indexCount += order;
        return room;
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    void NewCommand(int corners)
    {
        if (texture is null)
            throw new InvalidOperationException("Nothing was said about the texture to draw with; call Use first");
        if (corners > ushort.MaxValue + 1)
            throw new ArgumentException($"A shape of {corners} corners is too big; split it into several of at most 65,536");
        // Commands share a vertex base as long as their indices can reach it.
        var firstVertex = commandCount > 0 && vertexCount + corners - commands[commandCount - 1].FirstVertex <= ushort.MaxValue + 1
            ? commands[commandCount - 1].FirstVertex
            : vertexCount;
        texture.LastSeen = Environment.TickCount64;
        if (commandCount == commands.Length)
            Array.Resize(ref commands, commands.Length * 2);
        commands[commandCount++] = new DrawCommand
        {
            Texture = texture, Material = Replacement ?? material, Own = own, Clip = clip, Light = light, FirstIndex = indexCount, FirstVertex = firstVertex,
            FirstCorner = vertexCount,
        };
        changed = false;
    }
}
