using System.Numerics;
using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Sound.Events;

namespace Cloudlift.Game.Match3;

/// Everything that shows or sounds the board. The rules call it; whoever draws puts itself in the slots before the level is built.
/// A new board is headless: it plays all the same, in the same time, since no rule ever asks a picture.
public sealed class BoardViews
{
    sealed class Nobody : IItemView, IItemViewPool, IEffectViews, ITrailViews, IBeamViews, IWallViews,
        IFixtureViews, IFieldEffectViews, IBannerViews, IMatch3SoundDispatcher
    {
        public void Set(Entity e, M3SoundEvent soundEvent) { }
        public SoundEventId Set(M3SoundEvent soundEvent) => SoundEventId.Empty;
        public void Clear(Entity e, M3SoundEvent soundEvent) { }
        public void Clear(M3SoundEvent soundEvent, SoundEventId eventId) { }
        public void Invoke(M3SoundEvent soundEvent) { }
        public IItemView? GetItemFromPool(VisualTags tag, Vector3 position, Entity entity, int layer) => null;
    }

    static readonly Nobody Nothing = new();

    readonly World world;

    internal BoardViews(World world) => this.world = world;

    /// Where the rules report what happens to an item. An item without a picture has a view that does nothing.
    public IItemView this[Entity item] => world.TryGet<IItemView>(item, out var view) ? view : Nothing;

    public IItemViewPool Items { get; set; } = Nothing;
    public IEffectViews Effects { get; set; } = Nothing;
    public ITrailViews Trails { get; set; } = Nothing;
    public IBeamViews Beams { get; set; } = Nothing;
    public IWallViews Walls { get; set; } = Nothing;
    public IFixtureViews Fixtures { get; set; } = Nothing;
    public IFieldEffectViews FieldEffects { get; set; } = Nothing;
    public IBannerViews Banners { get; set; } = Nothing;
    public IMatch3SoundDispatcher Sounds { get; set; } = Nothing;
}
