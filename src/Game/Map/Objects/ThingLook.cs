using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Ground;

namespace Cloudlift.Game.Map.Objects;

/// One look of a thing: its picture, its shadow, what moves on it, and the lamps that it has in the dark.
public sealed class ThingLook
{
    /// Parts of a look that move, by the ending of their pictures: each picture is shown so long, over the thing or in its place.
    static readonly (string Ending, float EachPicture, bool IsWhole)[] motions = [("wheel", 0.11f, false), ("steam", 0.17f, false), ("step", 0.13f, true)];

    /// How much nearer to the eye than the thing's own foot: its deck may begin half a unit lower.
    const float RailBefore = -0.006f;

    readonly SpriteRenderer body;
    readonly List<(SpriteRenderer View, Sprite[] Pictures, float EachPicture)> moving = [];

    /// The body is the thing's own, whatever its look is.
    public ThingLook(SpriteRenderer body, Pictures pictures, string name, LightController? light)
    {
        this.body = body;
        (Picture, Shadow) = (pictures.Find(name + "_deck") ?? pictures[name], pictures.Find(name + "_shadow"));
        foreach (var (ending, eachPicture, isWhole) in motions)
            if (pictures.Find($"{name}_{ending}1") is { } first)
            {
                var view = isWhole ? body : new SpriteRenderer(first) { SortingOrder = MapOrder.Standing, Dimming = body.Dimming };
                if (!isWhole)
                    Over.Add(new SceneObject(ending, view) { Position = new(0, 0, -0.0001f) });
                moving.Add((view, [.. Enumerable.Range(1, 99).Select(n => pictures.Find($"{name}_{ending}{n}"))
                    .TakeWhile(sprite => sprite != null)!], eachPicture));
            }
        // What people walk over has a rail that hides their feet: it stands before all who are on it.
        if (pictures.Find(name + "_front") is { } rail)
            Over.Add(new SceneObject("front", new SpriteRenderer(rail) { SortingOrder = MapOrder.Standing }) { Position = new(0, 0, RailBefore) });
        if (pictures.Find(name + "_lamps") is { } lit && light?.Lamp(lit) is { } lamps)
            Over.Add(lamps);
    }

    public Sprite Picture { get; }
    public Sprite? Shadow { get; }

    /// What lies over the body: a part of the thing as long as it looks like this.
    public SceneObject Over { get; } = new("Over");

    /// What is seen of it beside the body.
    public IEnumerable<SpriteRenderer> Views => moving.Select(part => part.View).Where(view => view != body);

    /// After so many seconds of moving as fast as usual.
    public void Move(double seconds)
    {
        for (var i = 0; i < moving.Count; i++)
            moving[i].View.Sprite = moving[i].Pictures[(int)(seconds / moving[i].EachPicture) % moving[i].Pictures.Length];
    }

    /// Seconds for each picture of what moves most; 0 when nothing does.
    public float EachPicture => moving.Count > 0 ? moving[0].EachPicture : 0;

    /// Each island has its things in an atlas of its own; what has only one look has no number.
    public static string NameOf(Pictures pictures, string thing, int look, int chapter) =>
        pictures.Find($"objects_{chapter}/{thing}_{look}") != null ? $"objects_{chapter}/{thing}_{look}" : $"objects_{chapter}/{thing}";
}
