using System.Numerics;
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
    [Inject] readonly VisualActionsController visualActions = null!;
    [Inject] readonly RewardParticlesController rewards = null!;
    [Inject] readonly ObjectsController objectsController = null!;
    [Inject] readonly IMapPlaces places = null!;
    [Inject] readonly IExplorationSoundDispatcher sounds = null!;
    [Inject] readonly ExplorationSettings settings = null!;
    [Inject] readonly LibCollections libCollections = null!;

    protected override void Created()
    {
        visualActions.Plays<ShowRewardActionData>(ShowRewardVisual);
        visualActions.Plays<ShowCollectionOnDropActionData>(ShowCollectionOnDropVisual);
    }

    /// What a quest waits for is waited for; everything else flies while the story goes on.
    IEnumerator<Wait> ShowRewardVisual(ShowRewardActionData data)
    {
        sounds.FireOnceEvent(data.SoundEvent);
        var flight = Run(Whole(Drop(data.MapObjectId, data.Reward, settings.Drop.RegularParams), data.OnShowReward));
        if (data.BlocksTouch)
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

    /// Out of the thing; without one, out of the player's bag.
    RewardAnimation Drop(int mapObjectId, Reward reward, DropParams dropParams)
    {
        if (!objectsController.TryGetObject(mapObjectId, out var mapObject))
            return rewards.ShowReward(places.PlayerPosition, reward, dropParams);
        mapObject.OnUseItemInvoke();
        mapObject.Animate(MapObjectAnimations.DropResources);
        return rewards.ShowReward(mapObject.Position, reward, dropParams);
    }
}
