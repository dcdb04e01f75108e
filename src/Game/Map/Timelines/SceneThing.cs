using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Ground;
using Cloudlift.Game.Map.Objects;

namespace Cloudlift.Game.Map.Timelines;

/// A thing in a scene: one of the island's, which makes room for its copy meanwhile, or something that is only there for the scene.
sealed class SceneThing : SceneBody
{
    readonly SceneObject whole, picture = new("Picture"), shadow = Standing.Shadow(null);
    readonly SpriteRenderer body = new() { SortingOrder = MapOrder.Standing };

    /// Who turns round fades into their own mirror picture: a picture that turned like a door would be as thin as paper half way.
    readonly SpriteRenderer turned = new() { FlipX = true };
    readonly SceneSteps<ThingLook?> looks = new(null);
    readonly SceneSteps<float> paces = new(1);
    readonly SceneNumber sizes = new(1), flips = new(0);
    readonly Func<SceneSpot, ThingLook> findLook;
    readonly Original? original;
    bool isKnown, isTaken, isDisguised;
    ThingLook? shown;

    public SceneThing(string name, SceneObject stage, Func<SpriteRenderer, SceneSpot, ThingLook> findLook, Original? original) : base(name)
    {
        this.findLook = look => findLook(body, look);
        picture.Add(body);
        picture.Add(new SceneObject("Turned", turned) { Position = new(0, 0, -0.00005f) });
        whole = new($"Thing {name}", picture, shadow, Pivot);
        stage.Add(whole);
        this.original = original;
        if (original is null)
            return;
        Start = new(original.Place);
        sizes.First = original.Size;
        looks.Add(float.NegativeInfinity, this.findLook(new(Name: original.Look)));
    }

    /// What stands on the island, until the first line about it. Its look is the name of a picture; scenery is known by it, and its shadow is part of the land.
    public sealed record Original(Vector2 Place, string Look, Action<bool> SetPlayed, float Size = 1, bool Flip = false, bool IsScenery = false, bool HasShadow = true)
    {
        /// It looks otherwise than on the island, and does so no longer.
        public Action<bool>? SetDisguised { get; init; }
    }

    public override void Add(SceneLine line, Func<SceneSpot, SceneBody?> find)
    {
        // Its first line only says which of the island's it is.
        if (original is { IsScenery: true } && !isKnown)
            line = line with { To = null, Shift = null, Size = null, Look = null };
        isKnown = true;
        base.Add(line, find);
        if (line.Look is { } look)
            looks.Add(line.At, findLook(look));
        if (line.Pace is { } pace)
            paces.Add(line.At, looks.At(line.At).Value is { EachPicture: > 0 and var usual } ? pace == 0 ? 0 : usual / pace : 1);
        else if (line.Look != null && !paces.IsEmpty)
            paces.Add(line.At, 1);
        if (line.Size is { } size)
            sizes.Add(line, size);
        if (line.Flip is { } flip)
            flips.Add(line, flip ? 1 : 0);
    }

    public override void Apply(float time, float weight)
    {
        var look = looks.At(time).Value;
        var isThere = time >= FirstAt && look != null;
        Take(isThere);
        if (whole.Active != isThere)
            whole.Active = isThere;
        if (!isThere)
            return;
        if (shown != look)
            Show(look!);
        var (stance, opacity, size, flip) = (At(time), Opacity.At(time), sizes.At(time) * Standing.Size, flips.At(time));
        Place(whole, stance with { Turn = 0 });
        picture.Position = new(0, stance.Height, 0);
        picture.Rotation = -stance.Turn;
        picture.Scale = new(size * (original is { Flip: true } ? -1 : 1) * (flip < 1 ? 1 : -1), size);
        shadow.Scale = new(size);
        // First the new picture comes, then the old one goes: together they are never thinner than one.
        body.Opacity = opacity * (flip < 1 ? Math.Min(1, 2 - 2 * flip) : 1);
        turned.Opacity = flip < 1 ? opacity * Math.Min(1, 2 * flip) : 0;
        if (look!.Over.Active != opacity > 0.2f) // its lamps go with it
            look.Over.Active = !look.Over.Active;
        if (body.SortingOrder is MapOrder.Standing or MapOrder.Air)
            body.SortingOrder = OrderAt(stance);
        (turned.Sprite, turned.SortingOrder) = (turned.Opacity > 0 ? body.Sprite : null, body.SortingOrder);
        shadow.Need<SpriteRenderer>().Opacity = original is { HasShadow: false } ? 0 : opacity * Standing.ShadowOpacity / (1 + Math.Max(0, stance.Height));
        Pivot.Position = new(0, stance.Height + (body.Sprite?.Bounds.Top ?? 1) * size + 0.1f, 0);
        look!.Move(paces.Sum(time, static pace => pace));
    }

    void Show(ThingLook look)
    {
        if (shown != null)
            shown.Over.Active = false;
        (shown, body.Sprite, shadow.Need<SpriteRenderer>().Sprite) = (look, look.Picture, look.Shadow);
        if (look.Over.Parent is null)
            picture.Add(look.Over);
        look.Over.Active = true;
        Disguise(look.Picture != looks.At(float.NegativeInfinity).Value?.Picture);
    }

    void Disguise(bool value)
    {
        if (value == isDisguised)
            return;
        isDisguised = value;
        original?.SetDisguised?.Invoke(value);
    }

    void Take(bool isPlayed)
    {
        if (isPlayed == isTaken)
            return;
        isTaken = isPlayed;
        original?.SetPlayed(isPlayed);
    }

    /// Scenery that has gone in the scene doesn't come back as long as the map stands; then the story knows.
    public override void End()
    {
        if (original is not { IsScenery: true } || Opacity.At(Length) > 0)
            Take(false);
        Disguise(false);
        if (original is null && whole.Active && body is { Opacity: > 0, Sprite: { } carried } && Steps is [.., { IsCarried: true, Target: SceneActor carrier }])
            carrier.Keep(new Vector2(whole.Position.X, whole.Position.Y), new Keepsake(carried) { Height = picture.Position.Y, Turn = picture.Rotation, Size = picture.Scale });
        whole.DestroyNow();
    }
}
