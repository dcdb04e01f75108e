using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Sound.Events;

namespace Cloudlift.Game.Match3;

/// Finds the sound that answers to a board event among the active presets.
public sealed class Match3SoundDispatcher : Component, IMatch3SoundDispatcher, IInstaller
{
    [Inject] readonly SoundController soundController = null!;

    readonly Dictionary<M3SoundEvent, SoundEventAsset> m3SoundEventsIndex = [];
    readonly Dictionary<Entity, List<(M3SoundEvent Event, SoundEventId Id)>> loops = [];

    /// The state of the presets that the index was built for.
    int currentPresetId;

    public void Install(Container container) => container.Bind<IMatch3SoundDispatcher>(this);

    public void Invoke(M3SoundEvent soundEvent) => Need(soundEvent)?.Invoke();

    public SoundEventId Set(M3SoundEvent soundEvent) => Find(soundEvent)?.Set() ?? SoundEventId.Empty;

    public void Clear(M3SoundEvent soundEvent, SoundEventId eventId) => Find(soundEvent)?.Clear(eventId);

    public void Set(Entity e, M3SoundEvent soundEvent)
    {
        if (Need(soundEvent) is not { } asset)
            return;
        if (!loops.TryGetValue(e, out var owned))
        {
            // Those that have fallen silent are mostly gone.
            foreach (var (other, left) in loops)
                if (left.Count == 0)
                    loops.Remove(other);
            loops[e] = owned = [];
        }
        owned.Add((soundEvent, asset.Set()));
    }

    public void Clear(Entity e, M3SoundEvent soundEvent)
    {
        if (!loops.TryGetValue(e, out var owned))
            return;
        var at = owned.FindLastIndex(l => l.Event == soundEvent);
        if (at < 0)
        {
            Log.Error($"[SOUND DISPATCHER] {Time.Frame}. Match3SoundDispatcher: not found {e} {soundEvent}.");
            return;
        }
        owned[at].Id.Clear();
        owned.RemoveAt(at);
    }

    SoundEventAsset? Need(M3SoundEvent soundEvent)
    {
        var asset = Find(soundEvent);
        if (asset is null)
            Log.Error($"[SOUND DISPATCHER] {Time.Frame}. Match3SoundDispatcher: asset not found for {soundEvent}.");
        return asset;
    }

    SoundEventAsset? Find(M3SoundEvent soundEvent)
    {
        if (currentPresetId != soundController.PresetStateId)
        {
            currentPresetId = soundController.PresetStateId;
            m3SoundEventsIndex.Clear();
            foreach (var binding in soundController.Bindings)
                if (Enum.TryParse<M3SoundEvent>(binding.SoundEvent.Name, out var onBoard))
                    m3SoundEventsIndex[onBoard] = binding.SoundEvent;
        }
        return m3SoundEventsIndex.GetValueOrDefault(soundEvent);
    }
}
