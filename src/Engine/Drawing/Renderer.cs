using System.Numerics;
using System.Runtime.InteropServices;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Drawing;

/// Draws a stage: its cameras one after the other, then what lies over the whole screen. What looks like last time
/// isn't drawn again. Exists only where there is a device to draw with; the game never needs it.
public sealed class Renderer
{
    readonly Stage stage;
    readonly IDrawDevice device;
    readonly DrawOrder drawables = new();
    readonly List<Camera> cameras = [];

    /// The pictures of this frame and of the last one, and one for pictures in between.
    List<DrawList> pictures = [], shown = [];
    DrawList single = new();
    readonly List<DrawList> window = [];
    readonly WindowPicture shownPicture;
    int count, shownCount, lowest;
    bool isStale, isLost, isDescribing;

    /// When this frame began, and the one before, by the system's clock.
    long begun, before;

    public Renderer(Stage stage, IDrawDevice device)
    {
        (this.stage, this.device, shownPicture) = (stage, device, new(device));
        foreach (var component in stage.FindAll<Component>())
            Join(component);
        stage.Joined += Join;
        stage.Left += Leave;
        stage.Moved += FindPlacesBelow;
        stage.FrameBegins += () => (before, begun) = (begun, Environment.TickCount64);
        stage.Draw = DrawFrame;
        stage.Container.Bind(this);
        stage.Container.Bind(device);
    }

    /// Quads and draw calls of the last picture of the window, for those who measure.
    public (int Triangles, int Commands) LastFrame { get; private set; }

    /// Whether the last frame drew the window anew, or left it as it was.
    public bool HasDrawn { get; private set; }

    /// How much of the window the last frame painted, from 0 to 1.
    public float Painted => HasDrawn ? shownPicture.Painted : 0;

    /// The next frame is drawn from scratch even if nothing has changed.
    public void Refresh() => isStale = true;

    /// The next frame is shown as a whole, whatever has changed: the screen may have lost the last one.
    public void ShowAgain() => isLost = true;

    /// Unpacks the images of everything that stands in the scene, seen or not: before a curtain opens.
    public Task PrepareAll()
    {
        drawables.Sort();
        var images = new HashSet<Texture>();
        foreach (var drawable in drawables.Sorted)
            if (drawable.MainTexture is { } image)
                images.Add(image);
        return Task.WhenAll(images.Select(device.Prepare));
    }

    /// Lets go of all that the last frame didn't need, and of free memory. The game stands still for some hundredths of a second:
    /// call it while nobody sees that.
    public void GiveBack()
    {
        // They hold what they showed last.
        pictures.Clear();
        shown.Clear();
        window.Clear();
        single = new();
        shownPicture.GiveBack();
        (shownCount, isStale) = (0, true);
        device.GiveBack(before);
    }

    /// Draws every frame from scratch, changed or not, as when the view moves: for those who measure.
    public bool NeverRests { get; set; }

    void DrawFrame()
    {
        count = 0;
        drawables.Sort();
        isDescribing = true;
        var isFirst = true;
        for (var i = 0; i < cameras.Count; i++)
        {
            var camera = cameras[i];
            var background = camera.Background ?? (isFirst && camera.Target is null ? Color.Black : null);
            if (isFirst && camera.Target is null && !camera.FillsTarget)
                ClearWindow();
            isFirst &= camera.Target is not null;
            Describe(Next(), camera, camera.Target, camera.Sees, background, null);
        }
        DescribeOverScreen(isFirst ? Color.Black : null);
        isDescribing = false;
        Send();
    }

    DrawList Next()
    {
        if (count == pictures.Count)
            pictures.Add(new DrawList());
        return pictures[count++];
    }

    internal void Draw(Camera camera, RenderTexture target, LayerMask sees, Color? background, Material? replacement)
    {
        if (!isDescribing)
            drawables.Sort();
        Describe(single, camera, target, sees, background, replacement);
        single.Settle(device);
        DrawNews(target);
    }

    /// Of a picture that is painted again and again, only what is new.
    void DrawNews(RenderTexture target)
    {
        const int Square = 8;
        const float Most = 0.6f;
        var news = target.Handle == 0 || single.Background is null ? null : target.News ?? new NewParts(Square);
        target.News = news;
        news?.Find(new(ref single));
        if (news is { Parts.Count: 0 })
            return;
        if (news is null || news.Share > Most)
            device.Draw(single, target, single.Background);
        else
            foreach (var part in news.Parts)
            {
                single.Within = part;
                device.Draw(single, target, single.Background);
            }
        target.Version++;
    }

    void Describe(DrawList list, Camera camera, RenderTexture? target, LayerMask sees, Color? background, Material? replacement)
    {
        var size = target is null ? stage.Input.ScreenSize : new Vector2(target.Width, target.Height);
        list.Begin(size, camera);
        list.Replacement = replacement;
        if (!camera.FillsTarget)
        {
            list.ClipTo(camera.PixelRectIn(size));
            if (background is { } color)
            {
                list.Use(Texture.White);
                list.Quad(Matrix3x2.Identity, camera.PixelRectIn(size), default, new Look(color));
                background = null;
            }
        }
        (list.Target, list.Background) = (target, background);
        list.Space = camera.ToPixels(size);
        var (space, place) = (list.Space, default((SortingLayer, int)?));
        foreach (var drawable in drawables.Sorted)
            if (drawable is { IsPart: false, IsOverScreen: false } && drawable.SeenBy.Meets(sees))
            {
                if (drawable.SortedAt is var at && at != place)
                {
                    if (place is not null)
                        list.Gather();
                    list.BeginGathering();
                    place = at;
                }
                drawable.DrawInto(list);
                list.Space = space;
                list.EndThing();
            }
        if (place is not null)
            list.Gather();
    }

    /// Nothing else draws on the part that a smaller view leaves.
    void ClearWindow()
    {
        var list = Next();
        list.Begin(stage.Input.ScreenSize);
        (list.Target, list.Background) = (null, Color.Black);
    }

    void DescribeOverScreen(Color? background)
    {
        var list = Next();
        list.Begin(stage.Input.ScreenSize);
        (list.Target, list.Background) = (null, background);
        foreach (var drawable in drawables.Sorted)
            if (drawable is { IsPart: false, IsOverScreen: true })
            {
                drawable.DrawInto(list);
                list.Space = Matrix3x2.Identity;
            }
    }

    /// Textures first: the window's pictures may show them.
    void Send()
    {
        for (var i = 0; i < count; i++)
            if (pictures[i].Target is { } target && IsNew(i))
            {
                device.Draw(pictures[i], target, pictures[i].Background);
                target.News = null;
                target.Version++;
            }
        var before = lowest;
        lowest = FindLowest();
        var isNew = isStale || NeverRests || count != shownCount || lowest != before;
        for (var i = lowest; i < count; i++)
            isNew |= pictures[i].Target is null && IsNew(i);
        // With other pictures below, the same commands are others.
        HasDrawn = isNew && DrawWindow(hasSameLowest: lowest == before);
        // Where only parts are new, the rest of the screen keeps what it has lost.
        if (isLost && Painted < 1)
            HasDrawn = shownPicture.ShowAgain() || HasDrawn || DrawWindow(isFromScratch: true, hasSameLowest: true);
        (isStale, isLost) = (false, false);
        (pictures, shown, shownCount) = (shown, pictures, count);
    }

    /// The first picture of the window of which something can be seen.
    int FindLowest()
    {
        for (var i = count - 1; i > 0; i--)
            if (pictures[i] is { Target: null, HidesAllBehind: true } list)
            {
                list.Background = Color.Black;
                return i;
            }
        return 0;
    }

    bool DrawWindow(bool hasSameLowest, bool isFromScratch = false)
    {
        isFromScratch |= isStale || NeverRests;
        LastFrame = default;
        window.Clear();
        var (still, isStill) = (0, !isStale && hasSameLowest);
        for (var i = lowest; i < count; i++)
            if (pictures[i] is { Target: null } list)
            {
                isStill &= i < shownCount && list.HasSameGround(shown[i]) && (window.Count == 0 ? list.Background is { A: 1 } : list.Background is null);
                var common = isStill ? list.CommonStart(shown[i]) : 0;
                // One that has lost its last things moves those of the next one down to their places.
                isStill = isStill && common == list.Commands.Length && common == shown[i].Commands.Length;
                still += common;
                window.Add(list);
                LastFrame = (LastFrame.Triangles + list.Indices.Length / 3, LastFrame.Commands + list.Commands.Length);
            }
        if (isStale)
            shownPicture.Forget();
        return shownPicture.Draw(CollectionsMarshal.AsSpan(window), still, isFromScratch);
    }

    bool IsNew(int picture)
    {
        pictures[picture].Settle(device);
        return isStale || picture >= shownCount || !pictures[picture].LooksLike(shown[picture]);
    }

    void Join(Component component)
    {
        if (component is Drawable drawable)
        {
            drawable.FindPlaceInTree();
            drawables.Add(drawable);
        }
        else if (component is Camera camera && !cameras.Contains(camera))
        {
            cameras.Add(camera);
            SortCameras();
        }
    }

    void Leave(Component component)
    {
        if (component is Drawable drawable)
            drawables.Remove(drawable);
        else if (component is Camera camera)
            cameras.Remove(camera);
    }

    static void FindPlacesBelow(SceneObject o)
    {
        for (var i = 0; i < o.Components.Count; i++)
            if (o.Components[i] is Drawable { IsListed: true } drawable)
                drawable.FindPlaceInTree();
        for (var i = 0; i < o.Children.Count; i++)
            FindPlacesBelow(o.Children[i]);
    }

    void SortCameras() => cameras.Sort(static (a, b) => a.DrawingOrder != b.DrawingOrder ? a.DrawingOrder.CompareTo(b.DrawingOrder) : a.Id.CompareTo(b.Id));
}
