using System.Numerics;
using System.Runtime.InteropServices;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Mathematics;
using Raylib_cs;
using Color = Cloudlift.Engine.Drawing.Color;
using Material = Cloudlift.Engine.Drawing.Material;

namespace Cloudlift.Engine.Desktop;

/// Brings draw lists to the graphics card: one upload of corners for a picture, one call for each command.
sealed unsafe partial class DrawDevice : IDrawDevice, IDisposable
{
    readonly Folder content;
    readonly CardTextures textures;

    /// More buffers than pictures under way, so that none waits until the card has read the last one.
    readonly CornerBuffer[] buffers = [new(), new(), new(), new()];
    readonly Dictionary<string, ShaderProgram?> shaders = [];
    readonly Dictionary<uint, uint> framebuffers = [];

    /// By the work that they do: the simplest one that is enough draws a plain picture.
    readonly Material[] forPictures = [new("plain"), new("tinted"), new("shape"), Material.Pictures];

    /// The framebuffer that was drawn into last and not waited for yet, and the one in use: changing it ends what the driver
    /// paints in one go. None is the window's.
    uint unfinished, current;
    int buffer;

    /// What the screen doesn't show yet: the whole window, or these parts of it.
    bool isWindowNew;
    readonly List<Rect> newParts = [];
    ScreenCopy? screen;

    public DrawDevice(Folder content) => (this.content, textures) = (content, new(this));

    /// Of the window, in pixels of the screen.
    public static Vector2 WindowSize => new(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());

    /// Throws a <see cref="WindowException"/> when the driver cannot even draw plain pictures.
    public void Check()
    {
        ShaderOf(Material.Pictures);
        textures.AreOnProcessor = ScreenCopy.IsProcessorDrawing();
        screen = textures.AreOnProcessor ? ScreenCopy.Find() : null;
    }

    // ---- Drawing

    public void Draw(DrawList list, RenderTexture? target, Color? clear)
    {
        FreeReleased();
        if (textures.Tidy())
            NativeMemory.GiveBackFreed();
        isWindowNew |= target is null;
        var size = target is null ? WindowSize : new Vector2(target.Width, target.Height);
        DrawInto(target is null ? 0 : FramebufferOf(target));
        unfinished = current;
        Rlgl.Viewport(0, 0, (int)size.X, (int)size.Y);
        var upsideDown = target is { IsLikeWindow: false };
        if (list.Within is { } part)
            ClipTo(part, size, upsideDown, null);
        if (clear is { } color)
        {
            var alpha = color.A;
            var bytes = new Color(color.R * alpha, color.G * alpha, color.B * alpha, alpha).Packed;
            Rlgl.ClearColor((byte)bytes, (byte)(bytes >> 8), (byte)(bytes >> 16), (byte)(bytes >> 24));
            Rlgl.DisableDepthMask(); // nothing has depth, and clearing it would take as long again
            Rlgl.ClearScreenBuffers();
        }
        if (list.Commands.Length > 0)
            DrawCommands(list, size, upsideDown);
        if (list.Within is not null)
            Rlgl.DisableScissorTest();
    }

    void DrawInto(uint framebuffer)
    {
        if (framebuffer == current)
            return;
        FinishPictures();
        Rlgl.EnableFramebuffer(current = framebuffer);
    }

    /// A driver that draws on the processor keeps the textures of every picture under way until as many are under way again:
    /// one with three pictures in it would hold a whole island's for as long as the game runs. So the last one is waited for.
    /// A graphics card would only be kept from working ahead.
    void FinishPictures()
    {
        if (unfinished == 0 || !textures.AreOnProcessor)
            return;
        Rlgl.EnableFramebuffer(current = unfinished);
        Raylib.MemFree(Rlgl.ReadScreenPixels(1, 1));
        unfinished = 0;
    }

    public void Show(RenderTexture picture)
    {
        isWindowNew = true;
        Copy(picture, [new(0, 0, picture.Width, picture.Height)]);
    }

    public void Show(RenderTexture picture, List<Rect> parts)
    {
        if (screen is null || isWindowNew)
        {
            Show(picture);
            return;
        }
        foreach (var part in parts)
            newParts.Add(part.Intersect(new(0, 0, picture.Width, picture.Height)));
        Copy(picture, CollectionsMarshal.AsSpan(newParts));
    }

    void Copy(RenderTexture picture, ReadOnlySpan<Rect> parts)
    {
        if (unfinished != FramebufferOf(picture))
            FinishPictures();
        unfinished = 0; // copying waits as well
        const uint Source = 0x8CA8, Target = 0x8CA9;
        const int Colours = 0x4000;
        Rlgl.BindFramebuffer(Source, FramebufferOf(picture));
        Rlgl.BindFramebuffer(Target, 0);
        foreach (var part in parts)
        {
            var (left, low, right, top) = ((int)part.X, (int)part.Y, (int)part.Right, (int)part.Top);
            CopyPixels(left, low, right, top, left, low, right, top, Colours);
        }
        Rlgl.DisableFramebuffer();
        current = 0;
    }

    /// Brings what was drawn into the window to the screen. Parts of one that has just been resized wait for the next picture, which is a new one.
    public void ShowWindow()
    {
        if (isWindowNew)
            Raylib.SwapScreenBuffer();
        else if (screen!.IsStill(WindowSize))
            foreach (var part in newParts)
                screen.Copy(part);
        newParts.Clear();
        isWindowNew = false;
    }

    /// The binding knows it without its arguments.
    [LibraryImport("raylib", EntryPoint = "rlBlitFramebuffer")]
    private static partial void CopyPixels(int x, int y, int width, int height, int toX, int toY, int toWidth, int toHeight, int buffers);

    void DrawCommands(DrawList list, Vector2 size, bool upsideDown)
    {
        // Uploads of textures bind things of their own, so they come first; new files are decoded side by side.
        foreach (ref readonly var command in list.Commands)
            if (command.Texture.Handle == 0)
                textures.Prepare(command.Texture);
        foreach (ref readonly var command in list.Commands)
            textures.HandleOf(command.Texture);

        var corners = buffers[buffer = (buffer + 1) % buffers.Length];
        corners.Fill(list.Vertices, list.Indices);
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthTest();
        Rlgl.EnableColorBlend();
        Rlgl.ActiveTextureSlot(0);

        var seconds = (float)(Raylib.GetTime() % 3600);
        ShaderProgram? shader = null;
        Material? material = null;
        ShaderParameters? own = null;
        Blend? blend = null;
        Daylight? light = null;
        var isClipped = false;
        foreach (ref readonly var command in list.Commands)
        {
            if (command.Clip is { } clip)
            {
                if (clip.Width < 1 || clip.Height < 1)
                    continue;
                ClipTo(clip, size, upsideDown, list.Within);
            }
            else if (isClipped && list.Within is { } part)
                ClipTo(part, size, upsideDown, null);
            else if (isClipped)
                Rlgl.DisableScissorTest();
            isClipped = command.Clip is not null;

            if (command.Material.Blend != blend)
            {
                // Changing it lets go of shader and corners.
                blend = command.Material.Blend;
                Rlgl.SetBlendMode(blend == Blend.Multiply ? BlendMode.Multiplied : BlendMode.AlphaPremultiply);
                corners.Use();
                (shader, material) = (null, null);
            }
            var before = shader;
            if (command.Material.Shader == Material.Pictures.Shader)
            {
                var next = ShaderOf(forPictures[(int)list.WorkOf(command)]);
                if (next != shader)
                    next.Use(size, upsideDown, seconds);
                (shader, material, own) = (next, command.Material, null);
            }
            else if (command.Material != material || command.Own != own)
            {
                var next = ShaderOf(command.Material);
                if (next != shader)
                    next.Use(size, upsideDown, seconds);
                (shader, material, own) = (next, command.Material, command.Own);
                next.Set(command.Material, command.Own, textures);
            }
            if (shader != before || light != command.Light)
                shader!.Shine(light = command.Light);
            if (command.Material.Shader == Material.Pictures.Shader && textures.HasToFit(command.Texture))
                DrawFitting(list, command, corners);
            else
            {
                textures.Use(command.Texture);
                corners.Draw(command.FirstVertex, command.FirstIndex, command.IndexCount);
            }
        }
        if (isClipped && list.Within is null)
            Rlgl.DisableScissorTest();
        Rlgl.DisableVertexArray();
        Rlgl.DisableTexture();
        Rlgl.DisableShader();
    }

    /// Neighbours that are shown as large use the same copy of their picture.
    void DrawFitting(DrawList list, in DrawCommand command, CornerBuffer corners)
    {
        Rlgl.EnableTexture(textures.HandleOf(command.Texture));
        var vertices = list.Vertices[command.FirstVertex..];
        var indices = list.Indices.Slice(command.FirstIndex, command.IndexCount);
        for (int i = 0, first = 0, copy = -1; i <= indices.Length; i += 3)
        {
            var next = i == indices.Length ? -1 : FittingCopy.Of(vertices[indices[i]], vertices[indices[i + 1]], vertices[indices[i + 2]], command.Texture);
            if (next == copy)
                continue;
            if (i > first)
            {
                FittingCopy.Use(copy);
                corners.Draw(command.FirstVertex, command.FirstIndex + first, i - first);
            }
            (first, copy) = (i, next);
        }
    }

    /// The edges of the first are rounded as if it were alone: a part of a picture has the pixels of the whole.
    static void ClipTo(Rect clip, Vector2 size, bool upsideDown, Rect? within)
    {
        var pixels = Rounded(clip);
        if (within is { } part)
            pixels = pixels.Intersect(Rounded(part));
        Rlgl.EnableScissorTest();
        Rlgl.Scissor((int)pixels.X, (int)pixels.Y, (int)pixels.Width, (int)pixels.Height);

        Rect Rounded(Rect at) =>
            new(MathF.Round(at.X), MathF.Round(upsideDown ? size.Y - at.Top : at.Y), MathF.Round(at.Width), MathF.Round(at.Height));
    }

    ShaderProgram ShaderOf(Material material)
    {
        if (shaders.TryGetValue(material.Shader, out var shader) && shader is not null)
            return shader;
        if (!shaders.ContainsKey(material.Shader))
            shader = shaders[material.Shader] = ShaderProgram.Load(content, material.Shader);
        return shader
            ?? (material.Shader == Material.Pictures.Shader
                ? throw new WindowException($"The game's shaders in {content.Root}/shaders cannot be used; the lines above say why. If the files are whole, please update the graphics driver: it must know OpenGL 3.3.")
                : ShaderOf(Material.Pictures));
    }

    public bool Moves(Material material) => ShaderOf(material).Moves;

    // ---- Textures

    public Task Prepare(Texture texture) => textures.Prepare(texture);

    public void Release(Texture texture) => textures.Release(texture);

    public void GiveBack(long unseenSince)
    {
        // Also ends textures that nobody holds any more.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        textures.MakeRoom(unseenSince, 0);
        FreeReleased();
        if (textures.AreOnProcessor)
            ForgetPictures();
        NativeMemory.GiveBackShaderCompiler();
        NativeMemory.GiveBackFreed();
    }

    /// A driver that draws on the processor keeps the textures of a picture until another one takes its place, and it has as many
    /// places as pictures were ever under way at once. So small ones line up behind one that takes a while.
    void ForgetPictures()
    {
        const int Layers = 24, Places = 12;
        using RenderTexture large = new("Large", 512, 512), small = new("Small", 8, 8), other = new("Other", 8, 8);
        var list = new DrawList();
        list.Begin(new(large.Width, large.Height));
        list.Use(Texture.White);
        for (var i = 0; i < Layers; i++)
            list.Quad(Matrix3x2.Identity, new Rect(0, 0, large.Width, large.Height), default, new Look(Color.White.WithAlpha(0.5f)));
        FramebufferOf(small);
        FramebufferOf(other);
        Draw(list, large, Color.Black);
        list.Begin(new(small.Width, small.Height));
        for (var i = 0; i < Places; i++)
        {
            unfinished = 0; // Nobody waits for the one before, or they would all take the same place.
            Draw(list, i % 2 == 0 ? small : other, Color.Black);
        }
        FinishPictures();
    }

    uint FramebufferOf(RenderTexture target)
    {
        var handle = textures.HandleOf(target);
        if (framebuffers.TryGetValue(handle, out var framebuffer))
            return framebuffer;
        framebuffer = Rlgl.LoadFramebuffer();
        Rlgl.FramebufferAttach(framebuffer, handle, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        if (!Rlgl.FramebufferComplete(framebuffer))
            throw new WindowException($"The graphics driver cannot draw into the texture {target}");
        current = 0; // as the library leaves it
        return framebuffers[handle] = framebuffer;
    }

    void FreeReleased()
    {
        while (textures.Released.TryDequeue(out var handle))
        {
            if (framebuffers.Remove(handle, out var framebuffer))
            {
                Rlgl.UnloadFramebuffer(framebuffer);
                (unfinished, current) = (unfinished == framebuffer ? 0 : unfinished, 0);
            }
            Rlgl.UnloadTexture(handle);
        }
    }

    // ---- Reading back

    public byte[] Read(RenderTexture? source, out int width, out int height)
    {
        DrawInto(0);
        (width, height) = source is null ? ((int)WindowSize.X, (int)WindowSize.Y) : (source.Width, source.Height);
        var pixels = source is null
            ? Rlgl.ReadScreenPixels(width, height)
            : (byte*)Rlgl.ReadTexturePixels(textures.HandleOf(source), width, height, PixelFormat.UncompressedR8G8B8A8);
        var copy = new ReadOnlySpan<byte>(pixels, width * height * 4).ToArray();
        Raylib.MemFree(pixels);
        return copy;
    }

    public void Dispose()
    {
        FreeReleased();
        foreach (var corners in buffers)
            corners.Dispose();
    }
}
