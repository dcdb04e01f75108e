/*
 * Lays still pictures over the loaded island, so that a scene's arrangement can be judged before
 * or without its movement. A page lists its Parts and may name one thing to remove; More hands the
 * page to Layout, which waits for the level, removes that thing and turns each Part into scene
 * objects. Layout also switches the camera controller off and holds zoom and position itself. Show
 * gives a part its depth, shadow and lamps, while a ray of light takes a way of its own.
 */
using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Ground;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Map.Screen;

namespace Cloudlift.Gallery.Pages;

/// What scenes lay, lift and turn on Nightlight, each where it belongs: plain pictures that stand still.
abstract class ScenePropsPage(float x, float y, float zoom, string keys = "") : IslandPage("Nightlight", keys, 5)
{
    /// So high above its place, so much nearer than others there, and turned clockwise.
    protected sealed record Part(string Picture, Vector2 At, float Up = 0, float Turn = 0, float Size = 1, float Nearer = 0, bool Flip = false, float Opacity = 1);

    /// <summary>
    /// Enumerated once, after the level has loaded, and each part is shown as it comes.
    /// </summary>
    protected abstract IEnumerable<Part> Parts { get; }

    /// A thing of the island that makes room.
    protected virtual uint Gone => 0;

    protected static Vector2 Cell(int column, int row) => ExplorationTilePosition.CellCenterToWorld(new(column, row));

    protected override IEnumerable<Component> More(GameLevelSettings island) => [new Layout(this, island, new(x, y), zoom)];

    sealed class Layout(ScenePropsPage page, GameLevelSettings island, Vector2 place, float zoom) : Component, IUpdated
    {
        [Inject] readonly LevelController level = null!;
        [Inject] readonly CameraController camera = null!;
        [Inject] readonly LightController light = null!;
        [Inject] readonly ObjectsController objects = null!;
        [Inject] readonly Pictures pictures = null!;

        protected override void Created()
        {
            camera.Enabled = false;
            level.OnAfterLevelLoaded += () =>
            {
                // Zero means that nothing makes way. Otherwise the library id is turned into the
                // id of its place, and the thing must exist on the island.
                if (page.Gone > 0)
                    objects[island.MapObjects.First(thing => thing.QuestItem == page.Gone).Id].OnObjectDelete();
                foreach (var part in page.Parts)
                    Object.Add(Show(part));
            };
        }

        /// <summary>
        /// Set anew in each update, so that no other change of the camera lasts.
        /// </summary>
        public void Update()
        {
            Camera.Main(Stage)!.Size = zoom;
            camera.Object.Position = new(place, 0);
        }

        /// A ray is light: it is added to the air, and what it falls on shows its own colours.
        SceneObject Ray(Part part) => new("Ray",
            new SceneObject("In the air", new SpriteRenderer(pictures[part.Picture]) { SortingOrder = MapOrder.Night + 1, Glow = 1, Tint = Color.Parse("#ffb45c"), Opacity = part.Opacity }),
            new SceneObject("On things", new SpriteRenderer(pictures[part.Picture]) { SeenBy = LightController.Lights, SortingOrder = MapOrder.Standing, Tint = Color.Parse("#ffdba6") }))
        {
            Position = new(part.At + new Vector2(0, part.Up), 0), Scale = new(Standing.Size * part.Size), Rotation = -part.Turn,
        };

        SceneObject Show(Part part)
        {
            // A ray is told by its picture's name. It uses place, height, turn, size and opacity
            // of the part; Nearer and Flip have no effect on it.
            if (part.Picture == "objects_3/lamp_ray")
                return Ray(part);
            var stands = new SceneObject(part.Picture, new SpriteRenderer(pictures[part.Picture]) { SortingOrder = MapOrder.Standing, Opacity = part.Opacity })
            {
                // Depth is taken from a point lower by Nearer, and the height is then given back.
                // With y = 5, Nearer 0.3 and Up 1, the part is sorted as if at 4.7 but drawn at 6.
                // Up alone thus never changes the depth.
                Position = CorrectionZHelper.GetZCorrection(part.At - new Vector2(0, part.Nearer)) + new Vector3(0, part.Up + part.Nearer, 0),
                Scale = new Vector2(part.Flip ? -1 : 1, 1) * (Standing.Size * part.Size),
                Rotation = -part.Turn,
            };
            // Small ones would drown in the dark: a light of their own shape shows their colours.
            if (part.Picture.Contains("thread") || part.Picture.Contains("raindrop"))
                stands.Add(new SceneObject("Light", new SpriteRenderer(pictures[part.Picture]) { SeenBy = LightController.Lights, Fill = Color.White, Opacity = 0.8f }));
            // Lamps are optional: they are added if there is a picture of the same name ending in
            // _lamps.
            if (pictures.Find(part.Picture + "_lamps") is { } lamps)
                stands.Add(light.Lamp(lamps));
            // The shadow goes beside the part and not below it in the tree, otherwise it would be
            // lifted, turned and scaled along with it.
            var whole = new SceneObject("Part", stands);
            if (pictures.Find(part.Picture + "_shadow") is { } shadow)
            {
                var shade = Standing.Shadow(shadow);
                // The shadow stays on the ground at the part's place, however high Up lifts the
                // part.
                shade.Position = new(part.At, 0);
                whole.Add(shade);
            }
            return whole;
        }
    }
}

/// The wheel pulls: what it has reached is taut, the rest still lies in the grass. At its end chews somebody.
sealed class SceneThread() : ScenePropsPage(13.2f, 7.5f, 3)
{
    /// <summary>
    /// The island's own thing 315 is removed before the parts are laid.
    /// </summary>
    protected override uint Gone => 315;

    static readonly MapCell[] way = [new(21, 6), new(19, 5), new(17, 6), new(16, 8), new(15, 10), new(13, 11), new(12, 13), new(11, 15), new(9, 16), new(8, 17)];

    protected override IEnumerable<Part> Parts
    {
        get
        {
            Vector2[] corners = [.. way.Select(ExplorationTilePosition.CellCenterToWorld)];
            var at = corners[0];
            var pieces = 0;
            // Has no step of its own, because one stretch may take many pieces. A corner nearer
            // than one piece is passed without moving, so the thread cuts it slightly and all
            // pieces keep the same length.
            for (var next = 1; next < corners.Length; )
                if (Vector2.Distance(at, corners[next]) < Standing.Size)
                    next++;
                else
                {
                    var step = Vector2.Normalize(corners[next] - at) * Standing.Size;
                    // The angle is negated because Turn counts clockwise: a step straight down has
                    // an angle of -90 and gives a turn of 90.
                    var turn = -MathF.Atan2(step.Y, step.X) * 180 / MathF.PI;
                    // The first nine pieces are taut. The counter has already gone up when the
                    // remainder is taken, so pieces ten and eleven are slack, twelve is a loop,
                    // and so on by threes.
                    yield return new(pieces++ < 9 ? "objects_3/thread_taut" : pieces % 3 == 0 ? "objects_3/thread_loop" : "objects_3/thread_slack", at, Turn: turn);
                    at += step;
                }
            // Here at is where the last piece ended, less than one piece from the last corner, so
            // chewer and thread end follow if the way is changed.
            yield return new("people_acting/biscuit_chew", at - new Vector2(0.19f, 0.22f), Flip: true);
            yield return new("objects_3/thread_end", at, Nearer: 0.3f);
        }
    }
}

/// It goes round over the clouds, and somebody sees it.
sealed class SceneRay() : ScenePropsPage(21.5f, 11.75f, 3.8f, "f")
{
    /// <summary>
    /// The ray hangs 2.2 above its cell; Turn -2 leans it two degrees against the clock.
    /// </summary>
    protected override IEnumerable<Part> Parts =>
    [
        new("effects/cloud_3", Cell(23, 24), Size: 2.6f, Opacity: 0.9f), new("effects/cloud_1", Cell(26, 25), Size: 3, Opacity: 0.9f), new("effects/cloud_2", Cell(20, 25), Size: 2.8f, Opacity: 0.9f),
        new("objects_3/lamp_ray", Cell(17, 21), Up: 2.2f, Turn: -2, Opacity: 0.75f),
    ];
}

/// Patience's nightcap is on, and is lifted.
sealed class SceneCap() : ScenePropsPage(3.2f, 1.8f, 2.3f)
{
    /// <summary>
    /// The island's own thing 310 goes, since the page draws it twice itself, as body and cap.
    /// </summary>
    protected override uint Gone => 310;

    protected override IEnumerable<Part> Parts
    {
        get
        {
            var place = Cell(4, 4) + new Vector2(0.1f, -1.5f);
            (float X, Vector2 Cap, float Turn)[] caps = [(-3.1f, new(0, 0), 0), (0, new(-0.2f, 0.62f), 6)];
            foreach (var (x, cap, turn) in caps)
            {
                var at = place + new Vector2(x, 0);
                yield return new("objects_3/310_0_bare", at);
                // The cap's height goes into Up and not into the place, so it keeps the body's
                // depth, and 0.01 nearer is enough to draw it in front.
                yield return new("objects_3/310_0_cap", at + new Vector2(cap.X, 0), cap.Y, turn, Nearer: 0.01f);
            }
        }
    }
}

/// Rain for one person.
sealed class SceneRain() : ScenePropsPage(9.2f, 3.6f, 1.5f)
{
    protected override IEnumerable<Part> Parts
    {
        get
        {
            var place = Cell(9, 5);
            yield return new("people_acting/otto_startled", place);
            // Shares the person's place and is only lifted, so both have the same depth.
            yield return new("people/wisp_stand", place, Up: 1.42f);
            (float X, float Up)[] drops = [(-0.12f, 1.28f), (0.07f, 1.22f)];
            foreach (var (x, up) in drops)
                yield return new("effects/raindrop", place + new Vector2(x, 0), up, Nearer: 0.1f);
            // Like the drops, the splashes have raindrop in their names, by which Show gives them
            // a light of their own shape. This one sits at a height of 0.92, the next on the
            // ground beside the person.
            yield return new("effects/raindrop_splash1", place + new Vector2(0.03f, 0), 0.92f, Nearer: 0.1f);
            yield return new("effects/raindrop_splash2", place + new Vector2(0.45f, -0.1f), Nearer: 0.1f);
        }
    }
}
