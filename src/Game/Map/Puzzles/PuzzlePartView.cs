using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Ground;

namespace Cloudlift.Game.Map.Puzzles;

/// What one sees of a part: its look in each state, with shadow and light. Names of pictures are those of the island's atlas.
public sealed class PuzzlePartView(string atlas, PuzzlePlace puzzle, PuzzlePartPlace place, Vector2 foot) : Component, IUnderClouds
{
    const float EachPicture = 0.1f, Sewing = 0.55f, FlashTime = 0.4f;

    /// Wider than what one sees: fingers are thick.
    const float TouchRoom = 0.12f;

    [Inject] readonly Pictures pictures = null!;
    [Inject(Optional = true)] readonly CloudTilemapController? clouds = null;
    [Inject(Optional = true)] readonly LightController? light = null;

    readonly SpriteRenderer body = new() { SortingOrder = MapOrder.Standing };
    readonly SceneObject figure = new("Figure"), picture = new("Picture"), shadow = Standing.Shadow(null), touched = new("Touch");
    readonly TouchShape shape = new(default);
    SceneObject? lamps, final;
    Routine? moving;
    string look = "";

    public PuzzleAnimationController Motion { get; private set; } = null!;

    /// What hops and swings, and the picture in it.
    public SceneObject Figure => figure;
    public SceneObject Picture => picture;

    /// Where bursts come from, in the world.
    public Vector2 Middle => foot + new Vector2(0, place.Up) + (body.Sprite?.Bounds.Centre ?? default) * Size;

    float Size => Standing.Size * place.Size;

    public bool CanBeTouched { set => shape.Enabled = value; }

    protected override void Created()
    {
        picture.Scale = new(Size);
        picture.Add(body);
        figure.Add(picture);
        touched.Add(shape);
        Object.Add(shadow);
        Object.Add(new SceneObject("Up", figure, touched) { Position = new(0, place.Up, 0) });
        Object.Add(Motion = new(figure, puzzle.Hangs));
    }

    /// Its depth is where it stands, or so much nearer.
    internal static Vector3 PlaceOf(PuzzlePartPlace place, Vector2 foot) => new(foot, CorrectionZHelper.GetZCorrection(foot - new Vector2(0, place.Nearer)).Z);

    void IUnderClouds.FollowClouds(CloudRegion? parting)
    {
        var wasThere = Object.Active;
        FollowClouds();
        if (parting != null && !wasThere && Object.ActiveInTree)
            Run(HideUnderClouds.ComeOut(parting, ExplorationTilePosition.WorldToCell(foot), body, shadow.Need<SpriteRenderer>()));
    }

    public void FollowClouds() => Object.Active = IsWanted && clouds?.IsCovered(ExplorationTilePosition.WorldToCell(foot)) != true;

    /// The thing it belongs to may have no place for it yet, or any more.
    public bool IsWanted
    {
        get;
        set
        {
            field = value;
            FollowClouds();
        }
    } = true;

    // ---- Looks

    /// The picture whose name ends like this.
    public void Show(string ending)
    {
        moving?.Stop();
        look = ending;
        Put(place.Picture + ending);
    }

    /// For a moment, and then it is as before.
    public void Flash(string ending)
    {
        if (ending.Length == 0 || Find(place.Picture + ending) is null || !IsOn)
            return;
        moving?.Stop();
        moving = Run(Flashing(ending));
    }

    IEnumerator<Wait> Flashing(string ending)
    {
        Put(place.Picture + ending);
        yield return Wait.Seconds(FlashTime);
        Put(place.Picture + look);
    }

    /// By pictures that are numbered from 1, and then this one.
    public void ShowAfter(string series, string ending)
    {
        Show(ending);
        if (IsOn && series.Length > 0 && Find($"{place.Picture}{series}1") != null)
            moving = Run(Series());

        IEnumerator<Wait> Series()
        {
            for (var i = 1; Find($"{place.Picture}{series}{i}") != null; i++)
            {
                Put($"{place.Picture}{series}{i}");
                yield return Wait.Seconds(EachPicture);
            }
            Put(place.Picture + ending);
        }
    }

    /// Pictures that follow each other without end, over its own; none when there are no such.
    public SpriteRenderer? Loop(string name)
    {
        if (Find(name + "1") is null)
            return null;
        Sprite[] series = [.. Enumerable.Range(1, 99).Select(n => Find($"{name}{n}")).TakeWhile(sprite => sprite != null)!];
        var view = new SpriteRenderer(series[0]) { SortingOrder = MapOrder.Standing };
        picture.Add(new SceneObject(name, view, new FrameLoop(view, series)) { Position = new(0, 0, -0.0003f) });
        return view;
    }

    void Put(string name)
    {
        if (Find(name) is not { } sprite || body.Sprite == sprite)
            return;
        body.Sprite = sprite;
        shadow.Need<SpriteRenderer>().Sprite = Find(name + "_shadow");
        lamps?.Destroy();
        lamps = Find(name + "_lamps") is { } lit ? light?.Lamp(lit) : null;
        if (lamps != null)
            picture.Add(lamps);
        var bounds = sprite.Bounds;
        shape.Outline = Outline.Capsule(bounds.Centre * Size, bounds.Size * Size + new Vector2(TouchRoom));
    }

    internal Sprite? Find(string name) => pictures.Find($"{atlas}/{name}");

    // ---- What comes to it

    /// Over it, for good: sewn on from one side to the other, before one's eyes or long ago.
    public void ShowFinal(bool isFinal, bool isSeen)
    {
        if (isFinal == (final != null) || puzzle.Final.Length == 0)
            return;
        final?.Destroy();
        final = null;
        if (!isFinal || Find(place.Picture + puzzle.Final) is not { } sprite)
            return;
        var view = new SpriteRenderer(sprite) { SortingOrder = MapOrder.Standing };
        picture.Add(final = new("Final", view) { Position = new(0, 0, -0.0002f) });
        if (Find(place.Picture + puzzle.Final + "_lamps") is { } lit && light != null)
            final.Add(Seam(lit));
        if (isSeen && IsOn)
            Run(Sew(view));
    }

    /// It shines on its own part only.
    SceneObject Seam(Sprite lit) => new("Lamps",
        new SceneObject("Light", new SpriteRenderer(lit) { SeenBy = LightController.Lights, Fill = Color.White }),
        new SceneObject("Glow", new SpriteRenderer(pictures["effects/glow"])
            { SeenBy = LightController.Lights, Tint = Color.Parse("#ffe6c4"), Opacity = 0.6f }) { Scale = new(1.05f) });

    IEnumerator<Wait> Sew(SpriteRenderer seam)
    {
        var (half, middle) = (seam.Sprite!.Bounds.Size * Size / 2, Middle);
        for (var passed = 0f; passed < Sewing && seam.IsAlive; passed += Time.Delta)
        {
            seam.Within = new Rect(middle.X - half.X, middle.Y - half.Y, 2 * half.X * passed / Sewing, 2 * half.Y);
            yield return Wait.Frame;
        }
        seam.Within = null;
    }

    /// It has come into its right state.
    public void Sparkle() =>
        Standing.Burst(Object, pictures["effects/sparkle"], new(Middle - foot, -0.01f), (body.Sprite?.Bounds.Size ?? Vector2.One) * Size,
            8, Color.Parse("#ffe27a"), size: 0.18f, speed: 1.2f, glow: 1);

    sealed class FrameLoop(SpriteRenderer view, Sprite[] series) : Component, IUpdated
    {
        void IUpdated.Update() => view.Sprite = series[(int)(Time.Now / EachPicture) % series.Length];
    }
}
