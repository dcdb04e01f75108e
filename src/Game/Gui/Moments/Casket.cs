using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Drawing.Particles;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Gui;

/// Something shut that has something good in it: a chest, the kettle. It drops into the middle, waits with a hop now and then,
/// strains when it is touched, and bursts open. Its pictures are NAME with shut, ajar, open and lid.
public sealed class Casket(string name) : Component
{
    public const float Size = 780;

    /// Seconds that its parts take. After the first three hops it is high time that somebody taps it.
    public const float DropTime = 0.7f, StrainTime = 0.8f;
    const float Hop = 1.5f;

    /// Where it stands, as a share of its picture.
    const float Ground = 0.164f;

    static readonly Color Gold = Color.Parse("#ffc24a"), Hot = Color.Parse("#ffdf8a");

    [Inject] readonly Pictures pictures = null!;

    readonly Picture look = new($"{name}shut") { TakesPointer = false, KeepsAspect = true };
    readonly Shine column = new("moments/column") { Color = Color.Clear }, gleam = new("effects/glow") { Color = Color.Clear };
    readonly Group all = new();
    readonly Animator motion = new() { Unscaled = true };
    SceneObject box = null!, lid = null!, shadow = null!, spout = null!;
    ParticleSystem? steam;

    /// It has landed, once after its fall and once after each hop.
    public event Action? OnLanded;

    /// Where all of it comes out.
    public SceneObject Mouth { get; } = new SceneObject("Mouth", new Area()).At(Anchors.Center, 0, 60);

    /// Its spout, when it has one, lets off steam while it strains.
    public bool HasSteam { get; init; }

    /// <param name="y">of its middle, above that of the screen</param>
    public SceneObject Build(float y)
    {
        box = new("Box", new Area(Size, Size) { Pivot = new(0.5f, Ground) }, new SceneObject("Look", Area.Fill(), look),
            new SceneObject("Gleam", new Area(820, 300), gleam).At(Anchors.Center, -10, 64), spout = new SceneObject("Spout", new Area()).At(Anchors.Center, 340, 60), Mouth);
        lid = new("Lid", new Area(Size, Size), new Picture($"{name}lid") { TakesPointer = false, KeepsAspect = true });
        shadow = new("Shadow", new Area(820, 150), new Picture("effects/soft_shadow") { TakesPointer = false });
        Move();
        return new SceneObject("Casket", new Area(Size, Size), this, all, motion, shadow.At(Anchors.Center, -10, -268),
            new SceneObject("Column", new Area(1500, 980), column).At(Anchors.Center, 0, 430),
            box.At(Anchors.Center, 0, (Ground - 0.5f) * Size), lid.At(Anchors.Center)).At(Anchors.Center, 0, y);
    }

    public void Drop() => motion.Play("Drops");
    public void Wait() => motion.Play("Waits");

    /// Something goes in, or can hardly be held: the lid dances.
    public void Strain() => motion.Play("Strains");
    public void Swallow() => motion.Play("Swallows");
    public void Burst() => motion.Play("Bursts");

    protected override void Started()
    {
        if (HasSteam)
            spout.Add(steam = new ParticleSystem
            {
                MovesParticles = true, Unscaled = true, PlaysWhenTurnedOn = false, Loops = true, Rate = 26,
                Sprites = [pictures["effects/cloud_1"], pictures["effects/cloud_2"], pictures["effects/cloud_3"]],
                Lifetime = (0.5f, 1), Shape = new(new(16), Direction: 48, Spread: 9), Speed = (380, 620), Drag = 0.5f, Size = (90, 150), Rotation = (-12, 12),
                SizeOverLife = new((0, 0.3f), (1, 1.3f)), OpacityOverLife = new((0, 0.9f), (0.5f, 0.7f), (1, 0)),
            });
    }

    void Whistle(bool does)
    {
        if (does)
            steam?.Play();
        else
            steam?.StopEmitting();
    }

    // ---- How it moves

    void Move()
    {
        Clip Looks(string clip, string shown, bool hasLid = false, float length = 0, bool loops = false) => new Clip(clip, length) { Loops = loops }
            .Steps<string>(v => look.Name = $"{name}{v}", (0, shown)).Switch(lid, (0, hasLid));

        var layer = motion.Layer();
        layer.State("Away", Looks("Away", "shut").Value(v => all.Opacity = v, (0, 0)).Value(Light, (0, 0)));
        layer.State("Drops", Squashed(
            Looks("Drops", "shut", length: DropTime).Value(v => all.Opacity = v, (0, 0), (0.08f, 1, Ease.Linear))
                .Value(Lift, (0, 1000), (0.34f, 0, Ease.In), (0.46f, 46, Ease.Out), (0.58f, 0, Ease.In)), 0.34f, 0.2f)
            .Turn(box, (0, -9), (0.34f, 3), (0.46f, -2), (0.58f, 0)).At(0.34f, () => OnLanded?.Invoke())).Then("Waits");
        layer.State("Waits", Squashed(Looks("Waits", "shut", length: Hop, loops: true).Value(Lift, (0, 0), (0.85f, 0), (1.02f, 74, Ease.Out), (1.18f, 0, Ease.In)), 1.18f, 0.12f)
            .Turn(box, (0.85f, 0), (0.95f, -4), (1.1f, 4), (1.2f, 0)).At(1.18f, () => OnLanded?.Invoke()));
        layer.State("Swallows", Looks("Swallows", "ajar").Value(Lift, (0, 0))
            .ScaleX(box, (0, 1), (0.07f, 1.06f, Ease.Out), (0.3f, 1, Ease.Overshoot))
            .ScaleY(box, (0, 1), (0.07f, 0.93f, Ease.Out), (0.3f, 1, Ease.Overshoot))
            .Value(Light, (0, 0.8f), (0.5f, 0.35f)));
        layer.State("Strains", Looks("Strains", "ajar", length: StrainTime, loops: true).At(0, () => Whistle(true)).Value(Lift, (0, 0))
            .Turn(box, (0, 0), (0.11f, -4), (0.24f, 4), (0.36f, -4), (0.46f, 4), (0.55f, -4), (0.63f, 4), (0.7f, -4), (0.76f, 3), (StrainTime, 0))
            .ScaleX(box, (0, 1), (0.3f, 1.02f), (StrainTime, 1.07f)).ScaleY(box, (0, 1), (0.3f, 1), (0.7f, 1.05f), (StrainTime, 0.93f)).Value(Light, (0, 0.3f), (StrainTime, 0.8f)));
        layer.State("Bursts", Looks("Bursts", "open", hasLid: true).At(0, BurstOpen).Turn(box, (0, 0)).Value(Lift, (0, 0))
            .ScaleX(box, (0, 0.86f), (0.09f, 1.14f, Ease.Out), (0.4f, 1, Ease.Overshoot)).ScaleY(box, (0, 1.24f), (0.12f, 0.86f, Ease.Out), (0.42f, 1, Ease.Overshoot))
            .Value(Light, (0, 1), (0.1f, 1)).Value(v => column.Color = Gold.WithAlpha(v), (0, 0.2f), (0.12f, 1, Ease.Linear), (0.5f, 0.8f))
            .Value(FlyLid, (0, 0), (1.1f, 1, Ease.Linear))).Then("Stands open");
        layer.State("Stands open", Looks("Stands open", "open", length: 1.6f, loops: true).Value(v => column.Color = Gold.WithAlpha(v), (0, 0.8f), (0.8f, 0.66f), (1.6f, 0.8f)));
        layer.State("Leaves", new Clip("Leaves").Value(() => all.Opacity, v => all.Opacity = v, (0, 1), (0.25f, 0, Ease.Linear)).Scale(box, (0, 1), (0.25f, 0.8f, Ease.In)));
    }

    void Light(float strength) => gleam.Color = Hot.WithAlpha(0.7f * strength);

    void Lift(float height)
    {
        Area.Of(box).Nudge = new(0, height);
        shadow.Scale = new(1 - 0.45f * Math.Min(1, height / 500));
    }

    /// As something soft and heavy does where it lands.
    Clip Squashed(Clip clip, float at, float much) => clip
        .ScaleX(box, (0, 1), (at, 1), (at + 0.06f, 1 + much, Ease.Out), (at + 0.3f, 1, Ease.Overshoot))
        .ScaleY(box, (0, 1), (at, 1 + much / 3), (at + 0.06f, 1 - much, Ease.Out), (at + 0.3f, 1, Ease.Overshoot));

    /// Up in a bow to the right, and down out of the picture.
    void FlyLid(float way)
    {
        Area.Of(lid).Nudge = new(1150 * way, 1900 * way * (0.95f - 1.35f * way));
        lid.Rotation = -130 * way;
        lid.Scale = new(1 - 0.3f * way);
    }

    void BurstOpen()
    {
        Whistle(false);
        Mouth.Add(Gui.Burst.Of(60, 420));
    }
}
