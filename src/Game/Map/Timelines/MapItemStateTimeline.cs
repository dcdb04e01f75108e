using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Map.Npcs;
using Cloudlift.Game.Map.Objects;
using static Cloudlift.Game.Map.Field.GameLevelSettings;

namespace Cloudlift.Game.Map.Timelines;

/// How a thing comes to a new look, and what goes on as long as it has it. What it looks like from the start needs no coming.
public sealed class MapItemStateTimeline(SceneOfLook[] scenes) : MapObjectComponent
{
    [Inject] readonly MapTimelineController timelines = null!;
    [Inject] readonly IVisualActionsController visualActions = null!;
    [Inject] readonly CharactersGroupController charactersGroup = null!;

    ScenePlayer? player;
    IDisposable? pause;
    SceneOfLook? current;
    int wanted = -1;

    public override void SetItemState(MapObjectStateParam state) => Follow(state.VisualState);
    public override void ChangeItemState(MapObjectStateParam state) => Follow(state.VisualState);

    void Follow(int look)
    {
        if (look == wanted || Array.Find(scenes, scene => scene.Look == look) is not { } found)
            return;
        wanted = look;
        if (charactersGroup.CharactersInited)
            Show(found);
        else
            Run(ShowLater(found));
    }

    IEnumerator<Wait> ShowLater(SceneOfLook look)
    {
        yield return Wait.Until(() => charactersGroup.CharactersInited);
        if (look.Look == wanted)
            Show(look);
    }

    void Show(SceneOfLook look)
    {
        var isFirst = current is null;
        current = look;
        if (isFirst || look.Transition is not { } transition)
        {
            GoOn();
            return;
        }
        pause?.Dispose();
        pause = look.PausesStory ? visualActions.Pause() : null;
        Play(transition, ClipEnd.Hold, () =>
        {
            if (player != null && current == look && IsAlive) // else it was cut off by another look, or with the map
                GoOn();
        });
        if (player is not { IsOver: false }) // it can't be played
            GoOn();
    }

    /// The pause is its own: whatever the thing looks like by now, the story goes on.
    void GoOn()
    {
        pause?.Dispose();
        pause = null;
        if (current?.Loop is { } loop)
            Play(loop, ClipEnd.Loop);
        else
            player?.Object.Destroy();
    }

    void Play(string scene, ClipEnd mode, Action? callback = null)
    {
        player?.Object.DestroyNow();
        player = null;
        player = timelines.PlayAside(Object, scene, mode, callback);
    }

    /// Nobody waits for the new look of what is gone.
    public override void DeleteObject() => pause?.Dispose();
    protected override void Destroyed() => pause?.Dispose();
}
