/*
 * Draws one PlaneFlight with a pooled set of sprites and particles. Build makes the parts once,
 * Init binds them to a flight, and LateUpdate reads the flight's position, height and heading each
 * frame. When the flight is over the view hides its sprites, lets the trail fade and gives itself
 * back to the factory, ready for another Init.
 */
using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Drawing.Particles;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// A plane over the board: the higher it is, the larger it looks and the further off its shadow falls. It shows the bomb it carries.
public sealed class PlaneView : Component, ILateUpdated
{
    /// <summary>
    /// Afterglow equals the longest lifetime of a puff, 0.8, so the last ones can fade before the
    /// view is used again.
    /// </summary>
    const float Growth = 0.45f, Lift = 0.35f, ShadowX = 0.3f, ShadowY = -0.45f, Afterglow = 0.8f;
    // The picture points up and to the right.
    const float PictureAngle = 45;

    [Inject] readonly Pictures pictures = null!;
    [Inject] readonly Board board = null!;

    BolideVisualFactory factory = null!;
    /// <summary>
    /// Null while the view has nothing to follow, also during the afterglow.
    /// </summary>
    PlaneFlight? flight;
    SceneObject plane = null!, shadow = null!, bomb = null!;
    ParticleSystem trail = null!;

    /// <summary>
    /// Init finds the children by these names, so change them in both places. Glitter hangs under
    /// Trail and so moves along with it.
    /// </summary>
    internal static SceneObject Build(Pictures pictures, ItemLook look)
    {
        var picture = pictures[look.Picture!];
        return new SceneObject("Plane", new PlaneView(),
            new SceneObject("Shadow", new SpriteRenderer(picture) { SortingOrder = BoardOrder.Flights - 2, Tint = Color.Parse("#10203a") }),
            new SceneObject("Trail", new ParticleSystem(pictures["effects/puff"])
            {
                SortingOrder = BoardOrder.Flights - 1, Loops = true, PlaysWhenTurnedOn = false, RateOverDistance = 9, Speed = (0, 0.2f),
                Lifetime = (0.4f, 0.8f), Size = (0.2f, 0.34f), Spin = (-60, 60),
                SizeOverLife = new((0, 0.6f), (1, 1.4f)), OpacityOverLife = new((0, 0.75f), (1, 0)),
            },
                new SceneObject("Glitter", new ParticleSystem(pictures["effects/sparkle"])
                {
                    SortingOrder = BoardOrder.Flights - 1, Loops = true, PlaysWhenTurnedOn = false, RateOverDistance = 5, Speed = (0, 0.8f), Glow = 0.4f,
                    Shape = new(new Vector2(0.35f)), Lifetime = (0.35f, 0.7f), Size = (0.12f, 0.3f), Spin = (-180, 180),
                    SizeOverLife = new((0, 1), (1, 0)), Tints = (Color.White, Color.Parse("#9fe0ff")),
                })),
            new SceneObject("Plane", new SpriteRenderer(picture) { SortingOrder = BoardOrder.Flights }),
            new SceneObject("Bomb", new SpriteRenderer { SortingOrder = BoardOrder.Flights + 1 }));
    }

    /// <summary>
    /// Runs again at each reuse, so it must turn on again what the end of the last flight turned
    /// off.
    /// </summary>
    internal void Init(BolideVisualFactory owner, PlaneFlight what)
    {
        (factory, flight) = (owner, what);
        (plane, shadow, bomb) = (Object.Child("Plane")!, Object.Child("Shadow")!, Object.Child("Bomb")!);
        trail = Object.Child("Trail")!.Need<ParticleSystem>();
        plane.Active = shadow.Active = true;
        // A load without a look or picture leaves the bomb hidden.
        var load = board.Kinds.Of(what.Carried).Look?.Picture;
        bomb.Active = load != null;
        if (load != null)
            bomb.Need<SpriteRenderer>().Sprite = pictures[load];
        // Moves the view to its new flight before the trail plays, because the trail emits by
        // distance covered and should not start from the old place.
        LateUpdate();
        trail.Play();
    }

    public void LateUpdate()
    {
        if (flight is null)
            return;
        if (flight.IsOver)
        {
            // Forgetting the flight first means that later frames return early and Free is called
            // once for each flight.
            flight = null;
            plane.Active = shadow.Active = bomb.Active = false;
            trail.StopEmitting();
            factory.Free(this, Afterglow);
            return;
        }
        var height = flight.Height;
        Object.Position = new(flight.Position, 0);
        // The object itself stays at the flight's position on the board; only these parts are
        // lifted. At height 1 they rise by 0.35, the plane is drawn at 1.45 and the shadow lies
        // 0.3 right and 0.45 down, at opacity 0.2.
        plane.Position = bomb.Position = trail.Object.Position = new(0, Lift * height, 0);
        // The heading is in radians: a quarter turn gives 90 - 45 = 45 degrees, which turns the
        // slanted picture straight up.
        plane.Rotation = shadow.Rotation = float.RadiansToDegrees(flight.Heading) - PictureAngle;
        plane.Scale = new(1 + Growth * height);
        bomb.Scale = new(0.5f + 0.2f * height);
        shadow.Position = new(ShadowX * height, ShadowY * height, 0);
        shadow.Need<SpriteRenderer>().Opacity = 0.35f - 0.15f * height;
    }
}
