using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Map.Rewards;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.VisualActions;

/// What things give comes out of them and flies to the player.
public sealed class RewardVisuals : Component
{
    /// Seconds in which a thing is seen to change, before it gives anything.
    const float Changing = 0.45f;

    [Inject] readonly VisualActionsController visualActions = null!;
    [Inject] readonly IActionContainer queue = null!;
    [Inject] readonly RewardParticlesController rewards = null!;
    [Inject] readonly ObjectsController objectsController = null!;
    [Inject] readonly IMapPlaces places = null!;
    [Inject] readonly IExplorationSoundDispatcher sounds = null!;
    [Inject] readonly ExplorationSettings settings = null!;
    [Inject] readonly LibCollections libCollections = null!;

    protected override void Created()
    {
        visualActions.Plays<ShowRewardActionData>(ShowRewardVisual, needsHud: true);
        visualActions.Plays<ShowCollectionOnDropActionData>(ShowCollectionOnDropVisual, needsHud: true);
    }

    /// What a quest waits for is waited for, if need be by the change of the thing that gives it; everything else flies while the story goes on.
    IEnumerator<Wait> ShowRewardVisual(ShowRewardActionData data)
    {
        sounds.FireOnceEvent(data.SoundEvent);
        var flight = Run(Whole(Drop(data.MapObjectId, data.Reward, settings.Drop.RegularParams), data.OnShowReward));
        if (data.BlocksTouch && !IsAboutToChange(data.MapObjectId))
            yield return Wait.For(flight);
    }

    /// Who waits for the end hears of it, also when the player leaves the map meanwhile.
    IEnumerator<Wait> Whole(RewardAnimation flight, Action? onShowReward)
    {
        try
        {
            yield return Wait.EndOfFrame; // not in the middle of the transaction that gives it
            yield return Wait.While(() => flight.IsRunning);
        }
        finally
        {
            if (!Stage.IsQuitting)
                onShowReward?.Invoke();
        }
    }

    IEnumerator<Wait> ShowCollectionOnDropVisual(ShowCollectionOnDropActionData data)
    {
        sounds.FireOnceEvent(data.SoundEvent);
        var isArtifact = libCollections[data.Reward.Each.First().Key] is { Type: CollectionItemType.Artifact };
        Drop(data.MapObjectId, data.Reward, isArtifact ? settings.Drop.CollectionArtifactParams : settings.Drop.CollectionScrollParams);
        yield break;
    }

    /// As soon as all that it gives is on its way.
    bool IsAboutToChange(int mapObjectId) => queue.Waiting.FirstOrDefault(next => next is not (ShowRewardActionData or ShowCollectionOnDropActionData)) switch
    {
        MapItemNextStateActionData change => change.ObjectIds.Contains(mapObjectId),
        MapItemDeleteActionData end => end.MapObjectId == mapObjectId,
        _ => false,
    };

    /// Out of the thing; without one, out of the player's bag.
    RewardAnimation Drop(int mapObjectId, Reward reward, DropParams dropParams)
    {
        if (!objectsController.TryGetObject(mapObjectId, out var mapObject))
            return rewards.ShowReward(places.PlayerPosition, reward, dropParams);
        mapObject.OnUseItemInvoke();
        if (IsAboutToChange(mapObjectId))
            return rewards.ShowReward(mapObject.Position, reward, dropParams, Math.Max(Changing, mapObject.Object.GetBelow<MapItemView>()?.SecondsToBuild ?? 0));
        mapObject.Animate(MapObjectAnimations.DropResources);
        return rewards.ShowReward(mapObject.Position, reward, dropParams);
    }
}
