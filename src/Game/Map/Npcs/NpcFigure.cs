using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Ground;

namespace Cloudlift.Game.Map.Npcs;

/// What one sees of somebody: a pose from the front or from behind, steps that touch the ground, breath, and a shadow.
/// Whoever moves its object says what they do, and shows it once a frame.
public sealed class NpcFigure(string person) : Component
{
    const float Width = 0.8f, Tall = 1.25f;

    /// Seconds in which somebody pops up.
    const float Growing = 0.35f;

    [Inject] readonly Pictures pictures = null!;
    [Inject(Optional = true)] readonly IDrawDevice? drawing = null;

    readonly SpriteRenderer body = new() { SortingOrder = MapOrder.Standing };
    readonly SceneObject figure = new("Body"), shadow = Standing.Shadow(null);
    NpcPictures looks = null!;
    float heading = 225, grown = 1, poseTime, walked;
    NpcPose pose;
    int first;

    /// Where they look, in degrees: 0 is to the right, 90 away from the eye.
    public float Heading { get => heading; set => heading = (value % 360 + 360) % 360; }

    /// What they fill when their feet are there.
    public static Rect AreaAt(Vector2 feet) => new(feet.X - Width / 2, feet.Y, Width, Tall);

    /// They need no ground.
    public bool Floats => person == "wisp";

    /// One sees them from behind.
    public bool LooksAway => MathF.Sin(heading * (MathF.PI / 180)) > 0.1f;
    public bool LooksRight => MathF.Cos(heading * (MathF.PI / 180)) > 0;

    /// Seconds for each picture of the pose; 0 stays at the first.
    public float EachPicture { get; set; }

    /// Who works stretches and ducks with each stroke, so strongly.
    public float Strike { get; set; }

    /// Both feet leave the ground between two steps.
    public bool Runs { get; set; }

    /// From where the object stands: they have stepped aside, or are in the air above their shadow.
    public Vector2 Aside { get; set; }
    public float Height { get; set; }

    /// Of what they stand on, above the ground.
    public float Floor { get; set; }
    public float Opacity { get => body.Opacity; set => (body.Opacity, shadow.Need<SpriteRenderer>().Opacity) = (value, value * Standing.ShadowOpacity); }

    public int SortingOrder { set => body.SortingOrder = value; }

    /// Somebody who is going to act does more than stand and walk: the images of all poses are unpacked beside the game.
    public void PrepareToAct()
    {
        foreach (var texture in looks.Textures)
            drawing?.Prepare(texture);
    }

    /// Units between two pictures of the same foot.
    public float Stride => looks.Stride * Standing.Size;

    /// Counts steps, or strokes of work: each is heard.
    public int Beat { get; private set; }
    public bool IsStepping { get; private set; }

    /// From its first picture on, also when it is the same one.
    public void Begin(NpcPose next) => (pose, poseTime, first) = (next, 0, 0);

    /// As it is after so long, beginning with this of its pictures.
    public void Act(NpcPose pose, int first, float poseTime, float eachPicture, float strike) =>
        (this.pose, this.first, this.poseTime, EachPicture, Strike) = (pose, first, poseTime, eachPicture, strike);

    /// Units of the ground, not of the screen: their legs follow.
    public void Walk(float distance) => walked += distance;

    public void PopUp() => grown = 0;

    /// The picture of this moment. Stepping: their legs move, whatever the pose is.
    public void Show(float delta, bool isStepping = false)
    {
        poseTime += delta;
        var shown = isStepping ? NpcPose.Walk : pose;
        var isAway = LooksAway && looks.HasBack(shown);
        // Pictures look to the lower left and, from behind, to the upper right.
        body.FlipX = LooksRight != isAway;
        var (steps, strokes) = (walked / Stride * 8, EachPicture > 0 ? (int)(poseTime / EachPicture) : 0);
        IsStepping = shown is NpcPose.Walk;
        Beat = IsStepping ? (int)steps / 4 : strokes / 2;
        body.Sprite = looks[shown == NpcPose.Stand && IsBlinking ? NpcPose.Blink : shown, IsStepping ? (int)steps : first + strokes, isAway];
        var bounce = Runs && IsStepping ? 0.045f * MathF.Abs(MathF.Sin(steps * (MathF.PI / 4))) : 0;
        var aside = CorrectionZHelper.GetZCorrection(Aside);
        figure.Position = aside with { Y = Aside.Y + Floor + Height + bounce };
        shadow.Position = aside with { Y = Aside.Y + Floor };
        shadow.Need<SpriteRenderer>().SortingOrder = Floor > 0 ? MapOrder.Route + 1 : MapOrder.Shade;
        var breath = shown is NpcPose.Stand or NpcPose.Sit or NpcPose.Nap
            ? 0.008f * MathF.Sin(Ambience.Slow(Time) * 2.2f + Phase) : Strike * MathF.Sin(poseTime / Math.Max(EachPicture, 0.1f) * MathF.PI);
        grown = Math.Min(1, grown + delta / Growing);
        figure.Scale = new Vector2(1 - breath * 0.5f, 1 + breath) * (Standing.Size * Ease.Overshoot.Apply(grown));
    }

    protected override void Created()
    {
        looks = new(pictures, person);
        drawing?.Prepare(looks.Shadow.Texture);
        figure.Add(body);
        figure.Scale = new(Standing.Size);
        Object.Add(figure);
        shadow.Need<SpriteRenderer>().Sprite = looks.Shadow;
        Object.Add(shadow);
    }

    /// So that no two people breathe as one.
    float Phase => person.Length * 1.7f + person[0];

    bool IsBlinking => ((float)Time.Now + Phase) % 3.7f < 0.13f;
}
