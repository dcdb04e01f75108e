using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Gui;

/// Something that one has waited for takes the whole screen: night and light, glints, a few words above, and a tap anywhere counts.
/// Its window steps aside meanwhile (<see cref="WindowAside"/>).
public abstract class Moment : Component
{
    SceneObject? title;
    bool isTapped;

    protected Limelight Light { get; private set; } = null!;

    /// All that is shown; it shakes when something heavy lands.
    protected SceneObject Scene { get; } = new("Scene", Area.Fill());

    /// <param name="lightUp">how far above the middle of the screen the light is</param>
    protected SceneObject Build(float lightUp, int island)
    {
        var night = Limelight.Build(lightUp, island, out var light);
        Light = light;
        return new("Moment", Area.Fill(), this, new SceneObject("Anywhere", Area.Fill(), new InvisibleButton(Tap)),
            night, new SceneObject("Glints", Area.Fill(60), new Glints(34)), Scene, new SceneObject("Words", Area.Fill()));
    }

    /// Above it all, in place of what was said before.
    protected void Say(string key, string? parameter = null)
    {
        Hush();
        var (group, motion) = (new Group(), new Animator { Unscaled = true });
        title = Title(key).At(Anchors.Top, 0, -100);
        motion.Layer().State("Said", new Clip("Said").Value(v => group.Opacity = v, (0, 0), (0.12f, 1, Ease.Linear)).Scale(title, (0, 0.5f), (0.35f, 1, Ease.Overshoot)));
        Object.Child("Words")!.Add(title.With(group, motion));
        if (parameter is not null)
            title.GetBelow<LocalizationLabel>()!.SetParameter(parameter);
    }

    protected void Hush()
    {
        title?.Destroy();
        title = null;
    }

    protected void Shake()
    {
        var shake = new Animator { Unscaled = true };
        shake.Layer().State("Shake", new Clip("Shake").Value(v => Area.Of(Scene).Nudge = new(0, v), (0, 0), (0.04f, -16), (0.1f, 9), (0.17f, -5), (0.24f, 0)));
        Scene.Add(shake);
    }

    /// As if the player had tapped; it only counts while that is waited for.
    public void Tap() => isTapped = true;

    protected IEnumerator<Wait> UntilTapped(float seconds = float.PositiveInfinity)
    {
        for (isTapped = false; !isTapped && seconds > 0; seconds -= Time.UnscaledDelta)
            yield return Wait.Frame;
    }

    /// Day comes back.
    public IEnumerator<Wait> Leave()
    {
        Light.Strength = 0;
        Hush();
        var (group, motion) = (Scene.Get<Group>() ?? Scene.Add(new Group()), new Animator { Unscaled = true });
        motion.Layer().State("Leaves", new Clip("Leaves").Value(v => group.Opacity = v, (0, 1), (0.25f, 0, Ease.Linear)));
        Scene.Add(motion);
        yield return Wait.RealSeconds(0.3f);
        Object.Destroy();
    }
}
