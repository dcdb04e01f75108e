using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Drawing.Particles;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Ground;

/// The clouds: puffs that stand among the things, so that roofs and treetops stick out. Where a region opens they swell,
/// drift apart and thin out, those nearest to the opening first.
public sealed class CloudsTilemapRender : Component, IUpdated
{
    /// Puffs hang so far below the middle of their cell, yet hide what stands on it.
    const float Sag = 0.3f, Front = 0.28f;

    /// Seconds for one puff to go, and to come.
    const float Parting = 0.75f, Gathering = 0.6f;

    /// Less of a roof or a treetop is only a coloured scrap.
    const float EnoughInSight = 0.25f;

    /// The first ones are large enough that nothing is seen between them. The last ones only end a bank to its sides and behind it.
    static readonly string[] kinds = ["cloud_a", "cloud_b", "cloud_c", "cloud_d"];
    const int Large = 3;

    [Inject] readonly Pictures pictures = null!;
    [Inject] readonly CloudTilemapController clouds = null!;

    readonly Dictionary<MapCell, List<Puff>> puffs = [];
    readonly List<Puff> changing = [], all = [];
    readonly List<Rect> inFront = [];
    IUnderClouds[] hidden = [];
    HideUnderClouds[] tall = [];

    /// Foot: hides that of a tall thing, which would stand on top of the clouds.
    enum Role { Puff, Foot, Shade, Mist }

    /// Where it belongs, and since when it comes (or goes, away from the opening).
    sealed class Puff(Role role, SceneObject view, SpriteRenderer picture, float phase)
    {
        public readonly Role Role = role;
        public readonly SceneObject View = view;
        public readonly SpriteRenderer Picture = picture;
        public readonly Vector3 Home = view.Position;
        public readonly Vector2 Size = view.Scale;
        public readonly float Opacity = picture.Opacity, Phase = phase;
        public float Time;
        public Vector2? Way;
    }

    protected override void Created()
    {
        hidden = [.. Object.Parent!.CollectBelow<IUnderClouds>()];
        tall = [.. hidden.OfType<HideUnderClouds>().Where(thing => thing.IsTall)];
        Gather(null);
        clouds.OnOpenCloudRegion += Part;
    }

    protected override void Destroyed() => clouds.OnOpenCloudRegion -= Part;

    void IUpdated.Update()
    {
        var now = Ambience.Slowest(Time);
        foreach (var puff in all)
            if (puff.Role == Role.Puff && puff.Way is null)
                puff.View.Position = puff.Home + new Vector3(0.05f * MathF.Sin(now * 0.5f + puff.Phase), 0.035f * MathF.Sin(now * 0.7f + puff.Phase * 1.7f), 0);
        for (var i = changing.Count - 1; i >= 0; i--)
            if (Move(changing[i]))
                changing.RemoveAt(i);
    }

    // ---- Coming

    /// Every covered cell gets what its place in the bank asks for. Near a region that is parting, that is more.
    void Gather(CloudRegion? parting)
    {
        var near = parting is null ? null : Around(Around(parting.Cells));
        foreach (var region in clouds.Regions)
            if (region.IsActive)
                foreach (var cell in region.Cells)
                    if (near?.Contains(cell) != false)
                        Cover(cell, isFirst: parting == null);
        foreach (var thing in tall)
            thing.SticksOut = ShareInSight(thing.Object) > EnoughInSight;
        foreach (var thing in hidden)
            thing.FollowClouds(parting);
    }

    static HashSet<MapCell> Around(IReadOnlyCollection<MapCell> cells)
    {
        HashSet<MapCell> around = [.. cells];
        foreach (var cell in cells)
            around.UnionWith(Vector2IntHelper.GetAdjacentXY(cell));
        return around;
    }

    /// How much of something looks out over the clouds before it: both taken as ellipses.
    float ShareInSight(SceneObject thing)
    {
        const int Steps = 8;
        var place = BoundsOf(thing);
        inFront.Clear();
        foreach (var puff in all)
            if (puff is { Role: Role.Puff, Way: null } && puff.Home.Z < thing.Position.Z && BoundsOf(puff.View) is var bounds && bounds.Overlaps(place))
                inFront.Add(bounds);
        var (inSight, points) = (0, 0);
        for (var i = 0; i < Steps * Steps; i++)
        {
            var at = place.Min + place.Size * (new Vector2(i % Steps, i / Steps) + new Vector2(0.5f)) / Steps;
            if (!IsInside(place, at))
                continue;
            points++;
            if (!IsHidden(at))
                inSight++;
        }
        return (float)inSight / points;

        bool IsHidden(Vector2 at)
        {
            foreach (var puff in inFront)
                if (IsInside(puff, at))
                    return true;
            return false;
        }

        static bool IsInside(Rect ellipse, Vector2 at) => ((at - ellipse.Centre) / (ellipse.Size / 2)).LengthSquared() < 1;
    }

    static Rect BoundsOf(SceneObject thing)
    {
        var (bounds, foot, size) = (thing.Need<SpriteRenderer>().Bounds, new Vector2(thing.Position.X, thing.Position.Y), thing.Scale);
        return new(foot.X + bounds.X * size.X, foot.Y + bounds.Y * size.Y, bounds.Width * size.X, bounds.Height * size.Y);
    }

    void Cover(MapCell cell, bool isFirst)
    {
        // Deep inside a bank every second column is enough: nobody sees more than its surface.
        var isRim = IsAtRim(cell);
        var isFront = !clouds.IsCovered(new(cell.X + (cell.Y & 1), cell.Y - 1)) && !clouds.IsCovered(new(cell.X + (cell.Y & 1) - 1, cell.Y - 1));
        // Seeds in a row give chances in a row, and a bank with furrows: so they are mixed well.
        var chance = new Random(unchecked((int)((uint)(cell.X * 5689 + cell.Y * 12289) * 2654435769u >> 7)));
        var place = ExplorationTilePosition.CellCenterToWorld(cell);
        foreach (var thing in tall)
            if (thing.TilePos == cell && thing.Object.Position is var foot)
            {
                Add(Role.Foot, new(foot.X, foot.Y - 0.3f), new(0.6f), front: 0.1f);
                break;
            }
        if (isRim || (cell.X & 1) == 0 || IsNearRim(cell))
            Add(Role.Puff, place + new Vector2(chance.NextSingle() - 0.5f, (chance.NextSingle() - 0.5f) * 0.6f) * 0.8f - new Vector2(0, Sag),
                new((isRim ? 0.9f : 1) + chance.NextSingle() * 0.3f));
        if (!isFront)
            return;
        // Where a bank ends towards the eye: its shade on the ground, and thin mist.
        Add(Role.Shade, place + new Vector2(0.15f, -0.45f), new(2.6f, 1.5f));
        Add(Role.Mist, place + new Vector2(0, -0.32f), new(2.1f, 0.95f), front: 0.1f);

        void Add(Role role, Vector2 at, Vector2 size, float front = Front)
        {
            if (!puffs.TryGetValue(cell, out var here))
                puffs[cell] = here = [];
            foreach (var puff in here)
                if (puff.Role == role)
                    return;
            var picture = role switch
            {
                Role.Puff or Role.Foot =>
                    new SpriteRenderer(pictures[$"clouds/{kinds[chance.Next(isRim && !isFront ? kinds.Length : Large)]}"]) { SortingOrder = MapOrder.Standing },
                Role.Shade => new SpriteRenderer(pictures["island/mist"]) { SortingOrder = MapOrder.Shade, Fill = Color.Parse("#22467a"), Opacity = 0.5f },
                _ => new SpriteRenderer(pictures["island/mist"]) { SortingOrder = MapOrder.Standing, Tint = Color.Parse("#f3f5ff"), Opacity = 0.42f },
            };
            var depth = CorrectionZHelper.GetZCorrection(at + new Vector2(0, front)).Z;
            var added = new Puff(role, new SceneObject("Cloud", picture) { Position = new(at, depth), Scale = size }, picture, cell.X * 1.3f + cell.Y * 2.1f);
            Object.Add(added.View);
            here.Add(added);
            all.Add(added);
            if (isFirst)
                return;
            picture.Opacity = 0;
            changing.Add(added);
        }
    }

    bool IsAtRim(MapCell cell)
    {
        Span<MapCell> around = stackalloc MapCell[6];
        Vector2IntHelper.GetAdjacentXYNonAlloc(cell, around);
        foreach (var next in around)
            if (!clouds.IsCovered(next))
                return true;
        return false;
    }

    bool IsNearRim(MapCell cell)
    {
        Span<MapCell> around = stackalloc MapCell[6];
        Vector2IntHelper.GetAdjacentXYNonAlloc(cell, around);
        foreach (var next in around)
            if (IsAtRim(next))
                return true;
        return false;
    }

    // ---- Going

    void Part(CloudRegion region)
    {
        if (!region.Cells.Any(puffs.ContainsKey))
            return; // it has gone before
        foreach (var cell in region.Cells)
            if (puffs.Remove(cell, out var here))
                foreach (var puff in here)
                {
                    var home = new Vector2(puff.Home.X, puff.Home.Y);
                    (puff.Way, puff.Time) = (home - region.Opening, -region.PartsAfter(home));
                    if (!changing.Contains(puff)) // it may still have been coming
                        changing.Add(puff);
                }
        Gather(region);
        Sparkle(region);
    }

    // ---- In one piece

    /// Clouds that a scene moves as a whole; what lay under them comes to light.
    public sealed class Lifted
    {
        readonly List<Puff> puffs = [];

        internal Lifted(IEnumerable<object> taken) => puffs.AddRange(taken.Cast<Puff>());

        public void Show(float height, float opacity)
        {
            foreach (var puff in puffs)
            {
                puff.View.Position = puff.Home + new Vector3(0, height, 0);
                puff.Picture.Opacity = puff.Opacity * opacity * (puff.Role == Role.Shade ? Math.Max(0, 1 - height) : 1);
            }
        }

        public void Destroy()
        {
            foreach (var puff in puffs)
                puff.View.Destroy();
            puffs.Clear();
        }
    }

    /// The region opens, and its clouds are the scene's. None when it has opened before.
    public Lifted? Lift(char region)
    {
        if (clouds.Regions.FirstOrDefault(other => other.Id == region) is not { IsActive: true } found)
            return null;
        List<Puff> taken = [];
        foreach (var cell in found.Cells)
            if (puffs.Remove(cell, out var here))
                taken.AddRange(here);
        all.RemoveAll(taken.Contains);
        changing.RemoveAll(taken.Contains);
        found.IsLifted = true;
        clouds.OpenClouds(found.Cells[0]);
        Gather(found);
        return new(taken);
    }

    /// True when it has come or gone.
    bool Move(Puff puff)
    {
        puff.Time += Time.Delta;
        if (puff.Way is not { } way)
        {
            puff.Picture.Opacity = puff.Opacity * Math.Min(1, puff.Time / Gathering);
            return puff.Time >= Gathering;
        }
        var t = Math.Clamp(puff.Time / Parting, 0, 1);
        if (t == 1)
        {
            all.Remove(puff);
            puff.View.Destroy();
            return true;
        }
        var moved = Vector2.Normalize(way + new Vector2(0.001f, 0.2f)) * t * t * 1.9f + new Vector2(0, 0.45f * t);
        puff.View.Position = puff.Home + new Vector3(moved, 0);
        puff.View.Scale = puff.Size * (1 + 0.4f * t);
        puff.Picture.Opacity = puff.Opacity * (1 - t * t * (3 - 2 * t));
        return false;
    }

    void Sparkle(CloudRegion region)
    {
        var (reach, seconds) = (region.Reach, region.PartsAfter(region.Opening + new Vector2(region.Reach, 0)));
        var sparkles = new SceneObject("Sparkles", new ParticleSystem(pictures["effects/sparkle"])
        {
            Rate = 14 * reach, Duration = seconds, Lifetime = (0.5f, 1f), Speed = (0.1f, 0.4f),
                Size = (0.12f, 0.3f), Shape = new(new(reach * 1.2f, reach * 0.9f)),
            OpacityOverLife = new((0, 0), (0.3f, 1), (1, 0)), Glow = 1, SortingOrder = MapOrder.Air,
        }) { Position = new(region.Opening, 0) };
        Object.Add(sparkles);
        sparkles.Destroy(seconds + 1);
    }
}
