using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Session;

/// Clouds that drift together from both sides, and a picture of what can be done on the board, with a line about it.
public sealed class CloudCurtain : Component, ICover, IUpdated
{
    const float SecondsToClose = 0.3f, SecondsToOpen = 0.35f;

    /// What explains something new stays for so long; the usual pictures go as soon as the board is there.
    const float SecondsToRead = 1.6f;

    /// From here on the picture and the sky behind the clouds appear.
    const float SkyFrom = 0.5f;

    /// Where they end up, as shares of half the screen, and how wide they are there.
    static readonly (string Picture, float X, float Y, float Width)[] Clouds =
    [
        ("cloud_c", -0.35f, 0.85f, 1.5f), ("cloud_b", 0.4f, 0.9f, 1.5f), ("cloud_a", -0.95f, 0.55f, 1.5f), ("cloud_c", 0.95f, 0.5f, 1.6f),
        ("cloud_a", 0.25f, 0.25f, 1.5f), ("cloud_b", -0.35f, 0.15f, 1.5f), ("cloud_c", -0.95f, -0.15f, 1.6f), ("cloud_a", 0.9f, -0.2f, 1.5f),
        ("cloud_c", 0.3f, -0.5f, 1.6f), ("cloud_a", -0.35f, -0.6f, 1.5f), ("cloud_b", -0.95f, -0.95f, 1.6f),
        ("cloud_c", 0.95f, -1, 1.6f), ("cloud_b", 0, -1.15f, 1.5f),
    ];

    /// How far out of sight they begin, as a share of half the screen. While the player is still being asked they look in beside the window;
    /// on a high screen, which it fills, they wait outside.
    const float Outside = 1.1f, OutsideOfHigh = 1.38f;

    /// The usual levels, the hard ones, the very hard ones.
    static readonly Color[] Lights = [Color.White, Color.Parse("#d9ccff"), Color.Parse("#ffc9b8")];

    /// In the order in which one learns them. The first levels have so many, and each later one has one more.
    const int FirstHints = 2;
    static readonly string[] DefaultHints = ["rocket", "rocket_2", "plane", "bomb", "rainbow", "combo"];

    [Inject] readonly LibPreloaderHints libHints = null!;
    [Inject] readonly Pictures pictures = null!;

    readonly Group group = new() { TakesPointer = false }, back = new() { Opacity = 0 };
    readonly Patch sky = new();
    readonly Picture hint = new() { KeepsAspect = true };
    readonly SceneObject words = Text("", Style.Large, Style.Dusk);
    readonly SceneObject[] clouds = new SceneObject[Clouds.Length];
    readonly HashSet<string> explained = [];
    float closed, toRead;
    Vector2 seen;

    /// How far it shall be closed, from 0 to 1.
    public float Goal { get; set; }
    public bool IsClosed => closed == 1;
    public bool IsOpen => closed == 0;
    bool ICover.IsClosed => closed > 0.5f;
    public bool IsRead => toRead <= 0 || !HasHint;

    /// Something to look at until the board is there; the map needs none.
    public bool HasHint { get; set; }

    /// The name of its picture.
    public string? Hint { get; private set; }

    public bool TakesPointer { set => group.TakesPointer = value; }

    public static SceneObject Build()
    {
        var curtain = new CloudCurtain();
        return new("Preloader", new Canvas { SortingOrder = Layers.Curtain }, curtain.group, curtain, new PreloaderController(curtain));
    }

    /// For a level: its colour, and the picture that goes with it.
    public void Dress(Mission? mission)
    {
        HasHint = true;
        sky.Color = Lights[Math.Clamp(mission?.Difficulty ?? 0, 0, Lights.Length - 1)];
        foreach (var cloud in clouds)
            cloud.Need<Picture>().Color = sky.Color;
        var isNew = libHints.GetHint(mission?.HintName, out var own) && pictures.Find($"hints/{own.ImagePath}") != null;
        Hint = isNew ? own!.ImagePath! : AnotherHint(Math.Clamp(mission?.Id ?? DefaultHints.Length, FirstHints, DefaultHints.Length));
        toRead = isNew && !explained.Contains(Hint) ? SecondsToRead : 0;
        hint.Sprite = pictures[$"hints/{Hint}"];
        words.Need<LocalizationLabel>().Show($"LOADING_{Hint.ToUpperInvariant()}");
    }

    /// Of the first ones, any but the last that was shown.
    string AnotherHint(int count)
    {
        var last = Array.IndexOf(DefaultHints, Hint, 0, count);
        var next = Stage.Random.Next(last < 0 ? count : count - 1);
        return DefaultHints[last >= 0 && next >= last ? next + 1 : next];
    }

    protected override void Created()
    {
        Object.Add(new SceneObject("Sky", Area.Fill(), back, sky));
        for (var i = 0; i < clouds.Length; i++)
            Object.Add(clouds[i] = new SceneObject("Cloud", new Area(1, 1), new Picture($"clouds/{Clouds[i].Picture}") { TakesPointer = false }));
        Object.Add(new SceneObject("Hint", new Area(880, 460), new Group(), hint).With(words));
        var below = Area.Of(words);
        (below.Anchors, below.Pivot, below.Offset, below.MaxWidth) = (Anchors.Bottom, new(0.5f, 1), new(0, -26), 920);
        Move();
    }

    void IUpdated.Update()
    {
        if (IsClosed && toRead > 0 && (toRead -= Time.UnscaledDelta) <= 0)
            explained.Add(Hint!);
        if (closed == Goal && (closed == 0 || Area.Of(Object).Size == seen))
            return;
        var step = Time.UnscaledDelta / (Goal > closed ? SecondsToClose : SecondsToOpen);
        closed = Goal > closed ? Math.Min(Goal, closed + step) : Math.Max(Goal, closed - step);
        Move();
    }

    void Move()
    {
        seen = Area.Of(Object).Size;
        var (half, way) = (seen / 2, closed * closed * (3 - 2 * closed));
        var outside = seen.X < seen.Y ? OutsideOfHigh : Outside;
        for (var i = 0; i < clouds.Length; i++)
        {
            var (_, x, y, width) = Clouds[i];
            var area = Area.Of(clouds[i]);
            clouds[i].Active = closed > 0;
            area.Size = new Vector2(1, 0.46f) * (width * half.X);
            // Each from the side it is on.
            area.Offset = half * new Vector2(x + (x < 0 ? -1 : 1) * (1 - way) * (outside + width / 2), y);
        }
        back.Opacity = Math.Clamp((closed - SkyFrom) / (1 - SkyFrom), 0, 1);
        var card = Object.Child("Hint")!;
        card.Active = back.Opacity > 0 && HasHint;
        card.Need<Group>().Opacity = back.Opacity;
        // As large as the window has room for, in any shape.
        card.Scale = new((0.8f + 0.2f * way) * Math.Min(seen.X / 1020, seen.Y / 1080));
    }
}
