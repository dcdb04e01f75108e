using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Game.Match3;

/// Loads the templates of the views that a level can show, and makes views from them.
public sealed class M3VisualItemFactory : Component, IInstaller
{
    static readonly VisualTags[]
        /// Bombs can appear anywhere, and gift boxes, wheels and trays bring things that no list of the level names.
        Always =
        [
            VisualTags.Bomb, VisualTags.RocketHorizontal, VisualTags.RocketVertical, VisualTags.Boomerang, VisualTags.PlaneMark, VisualTags.Rainbow,
            VisualTags.GiftBox, VisualTags.Fresco, VisualTags.FrescoBlocker, VisualTags.Vase, VisualTags.Wheel, VisualTags.Tray,
        ],
        Walls = [VisualTags.WallHorizontal, VisualTags.WallVertical],
        Flowers = [VisualTags.FlowerBed, VisualTags.FlowerChip];

    [Inject] readonly IM3ResourceManager resourceManager = null!;

    readonly Dictionary<VisualTags, Resource<Prefab>?> visualPrefabs = [];

    public void Install(Container container)
    {
        var catalogue = container.Get<AssetStore>().Catalogue;
        foreach (var look in ItemLook.Table.DistinctBy(look => look.Template))
            catalogue.Add($"{AssetFolders.AddressOf(AssetType.M3VisualItem)}{look.Template}.prefab", () => M3ViewController.Build(look));
    }

    /// The kinds whose templates are here.
    public IEnumerable<VisualTags> Loaded => visualPrefabs.Keys;

    /// Calls back when every kind has its template, or is known to have none.
    public void Preload(LevelXml level, Action callback)
    {
        foreach (var held in visualPrefabs.Values)
            held?.Dispose();
        visualPrefabs.Clear();
        foreach (var tag in KindsOf(level))
            visualPrefabs.TryAdd(tag, null);

        var kinds = visualPrefabs.Keys.ToArray();
        var missing = kinds.Length;
        foreach (var tag in kinds)
            if (ItemLook.Of(tag) is { } look)
                resourceManager.LoadM3VisualItem(look.Template, loaded =>
                {
                    visualPrefabs[tag] = loaded;
                    Count();
                });
            else
            {
                Log.Error($"Visual prefab name not found for tag={tag}");
                Count();
            }

        void Count()
        {
            if (--missing == 0)
                callback();
        }
    }

    /// A new view that belongs to nobody yet.
    public M3ViewController? CreateVisualItem(VisualTags tag)
    {
        // A kind that nobody has drawn yet has no template, but still shows its name.
        var built = visualPrefabs.GetValueOrDefault(tag)?.Instance?.Build() ?? (ItemLook.Of(tag) is { } look ? M3ViewController.Build(look) : null);
        if (built is null)
        {
            Log.Error($"[M3Visual] M3VisualItemFactory contains no definition for {tag}. Returned null!");
            return null;
        }
        built.Active = false;
        return Stage.Place(built, Object).Need<M3ViewController>();
    }

    protected override void Destroyed()
    {
        foreach (var held in visualPrefabs.Values)
            held?.Dispose();
    }

    static IEnumerable<VisualTags> KindsOf(LevelXml level) =>
    [
        .. Always,
        .. level.LevelEmitters.SelectMany(emitter => emitter.EmitterItems).Concat(level.LevelCommonEmitters).Select(item => item.ItemType),
        .. level.LevelFieldItems.Select(item => item.ItemType).Where(tag => tag is not (VisualTags.RandomColorItem or VisualTags.None)),
        .. level.LevelFieldEffects.Select(effect => effect.ItemType),
        .. level.LevelWalls.Count > 0 ? Walls : [],
        .. level.LevelGoals.Any(goal => goal.ItemType == VisualTags.FlowerChip) || level.LevelFieldItems.Any(item => Flowers.Contains(item.ItemType)) ? Flowers : [],
    ];
}
