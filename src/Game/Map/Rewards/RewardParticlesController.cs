using System.Numerics;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Screen;

namespace Cloudlift.Game.Map.Rewards;

/// Rewards burst out of where they were earned, lie there for a moment and fly to whoever counts them, one picture for each unit: so many as can be told apart, and then each is worth more.
public sealed class RewardParticlesController : Visual, ILateUpdated
{
    /// Of one item. A server may pay millions.
    const int MostPictures = 200;

    /// Seconds after which a flight is over, however far it was.
    const float ParticleLifetimeReserve = 1.1f;

    /// Squared, in world units: it has arrived.
    const float TargetDistanceThreshold = 0.025f;

    /// Heights in units of the canvas, larger where no counter tells what it was, and the seconds in which a picture grows to its size.
    const float IconSize = 74, CarriedSize = 120, Grows = 0.15f;

    [Inject] readonly IResourceManager resourceManager = null!;
    [Inject] readonly LibItems libItems = null!;
    [Inject] readonly LibCollections libCollections = null!;
    [Inject] readonly GuiRewardTargetsController targets = null!;
    [Inject] readonly TouchBlocksController touchBlocks = null!;
    [Inject] readonly IMapPlaces places = null!;
    [Inject(Optional = true)] readonly IGuiSoundDispatcher? sounds = null;

    readonly List<RewardAnimation> animations = []; // oldest first
    readonly Random random = new(1);
    int questItemsCounter;

    public RewardParticlesController() => TakesPointer = false;

    /// Markers make room while something arrives that a quest was waiting for.
    public event Action? OnShowQuestRewardStart, OnShowQuestRewardFinish;

    /// The player's people have got this item, which they carry themselves.
    public event Action<int>? OnCarried;

    public bool HasFlights => animations.Count > 0;
    public bool IsQuestRewardActive => questItemsCounter > 0;

    /// Nothing lies there any longer for its own sake.
    public void Hurry() => animations.ForEach(animation => animation.Hurry());

    /// Something is on its way to it, or to a part of it.
    public bool FliesTo(SceneObject part)
    {
        foreach (var animation in animations)
            foreach (ref var item in animation.Items)
                if (!item.IsOver && item.Target is { IsAlive: true } target)
                    for (var at = target.Object; at != null; at = at.Parent)
                        if (at == part)
                            return true;
        return false;
    }

    /// Out of this place in the world. It is over at once when there is nothing to see.
    public RewardAnimation ShowReward(Vector2 source, Reward reward, DropParams dropParams, float after = 0)
    {
        var items = new List<RewardItem>();
        foreach (var (itemId, amount) in reward.Each)
            if (Unpack(itemId, reward.IsCollection) is { } item)
                for (int i = 0, pictures = Math.Min(amount, MostPictures); i < pictures; i++)
                    items.Add(item with { Amount = targets.CountedAmount(itemId, (int)((i + 1L) * amount / pictures - (long)i * amount / pictures)) });
        var questItems = items.Count(item => item.IsQuestItem);
        var animation = new RewardAnimation(source, dropParams, items) { TouchBlock = questItems > 0 ? touchBlocks.BlockTouches() : null, After = after };
        if (!animation.IsRunning)
            return animation;
        animation.Begin(random, places.PlayerPosition);
        animations.Add(animation);
        CountQuestItems(questItems);
        return animation;
    }

    RewardItem? Unpack(int itemId, bool isCollection)
    {
        var collected = isCollection ? libCollections[itemId] : null;
        Sprite? icon = null;
        if (collected is { Type: CollectionItemType.Scroll })
            resourceManager.LoadCollectionScroll(collected.EpisodeId, Take);
        else if (collected is not null)
            resourceManager.LoadCollectionArtifact(itemId, Take);
        else if (!isCollection)
            resourceManager.LoadRewardIcon(libItems[itemId].AssetName ?? "", found => icon = found);
        if (icon is null)
        {
            Log.Error($"Failed to load reward icon '{libItems[itemId].AssetName}' for itemId={itemId}, skipped!");
            return null;
        }
        return new(itemId, icon, collected is null ? targets.FindTarget(itemId) : targets.FindTarget(collected.Type),
            Amount: 0, targets.IsQuestItem(itemId));

        void Take(Resource<Sprite> found)
        {
            using (found)
                icon = found;
        }
    }

    void ILateUpdated.LateUpdate()
    {
        for (var i = animations.Count - 1; i >= 0; i--)
            if (!Update(animations[i]))
                End(i);
    }

    /// False when all have arrived.
    bool Update(RewardAnimation animation)
    {
        animation.Advance(Time.Delta);
        var items = animation.Items;
        var isRunning = false;
        (RewardTarget? Of, Vector2 Place)? aim = null; // neighbours mostly fly to the same place
        for (var i = 0; i < items.Length; i++)
        {
            ref var item = ref items[i];
            if (item.IsOver)
                continue;
            isRunning = true;
            var (age, flight) = (animation.AgeOf(i), animation.FlightOf(i));
            if (flight <= 0)
            {
                if (age > 0)
                    animation.Drop(ref item, age);
                continue;
            }
            if (aim is not { } known || known.Of != item.Target)
                aim = (item.Target, PlaceOf(item.Target));
            animation.Steer(ref item, flight, aim.Value.Place, Time.Delta);
            if (flight >= ParticleLifetimeReserve || Vector2.DistanceSquared(item.Place, aim.Value.Place) < TargetDistanceThreshold)
                Arrive(ref item);
        }
        return isRunning;
    }

    /// The HUD's parts have their place in the world under them.
    Vector2 PlaceOf(RewardTarget? target) =>
        target is { IsAlive: true } ? Camera.Main(Stage)!.ScreenToWorld(target.ScreenPosition) : places.PlayerPosition + new Vector2(0, 0.5f);

    void Arrive(ref RewardItem item)
    {
        item.IsOver = true;
        if (item.Target is { IsAlive: true } target)
            target.OnTargetHit(item.Amount);
        else if (item.Target is null)
        {
            targets.Sparkle(Camera.Main(Stage)!.WorldToScreen(item.Place));
            sounds?.FireEvent(GuiSoundEvents.ItemCollect);
            OnCarried?.Invoke(item.ItemId);
        }
        if (item.IsQuestItem)
            CountQuestItems(-1);
    }

    void End(int at)
    {
        var animation = animations[at];
        animations.RemoveAt(at);
        animation.IsRunning = false;
        animation.TouchBlock?.Dispose();
    }

    void CountQuestItems(int change)
    {
        var wasActive = IsQuestRewardActive;
        questItemsCounter += change;
        if (IsQuestRewardActive != wasActive)
            (wasActive ? OnShowQuestRewardFinish : OnShowQuestRewardStart)?.Invoke();
    }

    protected override void Draw(DrawList list, float opacity)
    {
        var (camera, unit) = (Camera.Main(Stage)!, Canvas.ScaleFor(Stage.Input.ScreenSize));
        var look = LookThrough(opacity);
        foreach (var animation in animations)
        {
            var items = animation.Items;
            // Those in front lie lower: the first ones come out last in the picture.
            for (var i = items.Length - 1; i >= 0; i--)
                if (items[i] is { IsOver: false } item && animation.AgeOf(i) is > 0 and var age)
                {
                    var size = (items[i].Target is null ? CarriedSize : IconSize) * unit * Math.Min(age / Grows, 1);
                    list.Use(item.Icon.Texture);
                    list.Quad(Matrix3x2.Identity, Rect.Around(camera.WorldToScreen(item.Place), item.Icon.Size * (size / item.Icon.Size.Y)),
                        item.Icon.Picture, look);
                }
        }
    }
}
