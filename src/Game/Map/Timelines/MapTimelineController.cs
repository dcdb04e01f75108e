using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Timelines;

/// Plays the written scenes of this island by name: `timelines.PlayTrack("winch", callback: GoOn)`. One at a time: the next one ends the one before.
public sealed class MapTimelineController(GameLevelSettings settings) : Component
{
    [Inject] readonly AssetStore assets = null!;

    readonly Dictionary<string, SceneScript> scenes = [];
    SceneObject? playing;

    /// The story asks for it by this name.
    public string UID => "Scenes";

    public ScenePlayer? Current => playing is { IsAlive: true } ? playing.Get<ScenePlayer>() : null;

    /// Begins within this frame. The callback comes once: when the scene's length has passed, or at once when there is none of this name.
    /// With Hold its last picture stays until the next scene, or until the map goes.
    public void PlayTrack(string trackName, ClipEnd mode = ClipEnd.Stop, Action? callback = null)
    {
        if (Read(trackName) is not { } script)
        {
            Log.Error($"[MapTimelineController] Track '{trackName}' unavailable in object {UID}");
            callback?.Invoke();
            return;
        }
        Play(trackName, script, mode, callback);
    }

    /// There is a scene of this name, and it plays on this island.
    public bool Has(string trackName) => Read(trackName)?.Island.Contains(settings.Name) == true;

    /// Everybody and everything is given back at once.
    public void Stop() => playing?.DestroyNow();

    /// A script that isn't in the island's files yet, or has just been changed.
    public void Play(string name, SceneScript script, ClipEnd mode = ClipEnd.Stop, Action? callback = null)
    {
        Stop();
        playing = new SceneObject($"Scene {name}", new ScenePlayer(name, script, settings.Name, mode, callback));
        Object.Add(playing);
    }

    /// A scene that goes on beside everything else: touches and HUD stay as they are, and the camera unless it may have it. Over when the component or its owner goes.
    public ScenePlayer? PlayAside(SceneObject owner, string name, ClipEnd mode, Action? callback = null, bool takesCamera = false)
    {
        if (Read(name) is not { } script)
            return null;
        var player = new ScenePlayer(name, script, settings.Name, mode, callback) { IsAside = true, TakesCamera = takesCamera };
        owner.Add(new SceneObject($"Scene {name}", player) { Position = -owner.WorldPosition }); // its lines speak of places on the island
        return player;
    }

    /// A broken file costs the player the scene, not the story.
    SceneScript? Read(string name)
    {
        if (scenes.TryGetValue(name, out var known))
            return known;
        var path = SceneScript.PathOf(name);
        if (!assets.Content.Exists(path))
            return null;
        try { return scenes[name] = SceneScript.Parse(assets.Content.ReadText(path), path); }
        catch (InvalidDataException failure)
        {
            Log.Error($"[Scene] {failure.Message}");
            return null;
        }
    }
}
