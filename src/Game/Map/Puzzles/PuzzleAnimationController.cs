using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Map.Puzzles;

/// How a part of a puzzle moves. It is switched off while it rests: then it costs nothing.
public sealed class PuzzleAnimationController(SceneObject figure, bool hangs) : Component, IUpdated
{
    public const string Unlock = "Unlock", OnNavigation = "OnNavigation", FalseSelection = "FalseSelection", Selected = "Selected", Touched = "Touched", Turned = "Turned";

    readonly Dictionary<string, Clip> clips = [];
    ClipPlayer player = null!;
    bool isLocked = true, isSelected;

    /// Once: it belongs to the game from now on.
    public void OnUnlock()
    {
        if (!isLocked)
            return;
        isLocked = false;
        PlayCustomAnimation(Unlock);
    }

    public void OnNavigate() => PlayCustomAnimation(OnNavigation);
    public void OnFalseSelection() => PlayCustomAnimation(FalseSelection);

    /// It sways until it isn't any more.
    public void SetSelected(bool value)
    {
        isSelected = value;
        if (value || player.Clip?.Name == Selected)
            PlayCustomAnimation(value ? Selected : Unlock);
    }

    public void PlayCustomAnimation(string name)
    {
        player.Play(clips[name], blend: 0.05f);
        Enabled = true;
    }

    protected override void Created()
    {
        player = new(this);
        foreach (var clip in (Clip[])
        [
            new Clip(Unlock).ScaleX(figure, (0, 1)).ScaleY(figure, (0, 1), (0.12f, 0.95f), (0.26f, 1.05f), (0.38f, 1)).Turn(figure, (0, 0)),
            new Clip(OnNavigation).MoveY(figure, (0, 0), (0.14f, 0.13f, Ease.Out), (0.28f, 0, Ease.In), (0.38f, 0.05f, Ease.Out), (0.48f, 0, Ease.In))
                .Scale(figure, (0, 1), (0.14f, 1.1f), (0.34f, 1)).Turn(figure, (0, 0)),
            new Clip(FalseSelection).Turn(figure, (0, 0), (0.06f, 7), (0.14f, -7), (0.22f, 5), (0.3f, -3), (0.38f, 0)).Scale(figure, (0, 1)),
            hangs
                ? new Clip(Touched).Turn(figure, (0, 0), (0.1f, 13), (0.32f, -10), (0.55f, 7), (0.78f, -4), (1, 2), (1.2f, 0)).Scale(figure, (0, 1))
                : new Clip(Touched).ScaleX(figure, (0, 1), (0.06f, 1.08f), (0.18f, 0.97f), (0.3f, 1))
                    .ScaleY(figure, (0, 1), (0.06f, 0.88f), (0.18f, 1.06f), (0.3f, 1)).Turn(figure, (0, 0)),
            // The next picture is there already, and comes round from where the last one was.
            new Clip(Turned).Turn(figure, (0, 90), (0.2f, -6, Ease.Out), (0.3f, 0)).Scale(figure, (0, 0.92f), (0.16f, 1.05f), (0.3f, 1)),
            new Clip(Selected) { Loops = true }.Turn(figure, (0, 0), (0.5f, 3), (1.5f, -3), (2, 0)).Scale(figure, (0, 1)),
        ])
            clips[clip.Name] = clip;
        Enabled = false;
    }

    void IUpdated.Update()
    {
        if (!player.Advance(Time.Delta, out _))
            return;
        if (isSelected && player.Clip?.Name != Selected)
            PlayCustomAnimation(Selected);
        else
            Enabled = false;
    }
}
