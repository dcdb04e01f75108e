using System.Numerics;

namespace Cloudlift.Game.Map.Screen;

/// What hangs over the map goes with its thing, or keeps its place in the window. Where it would leap, as to the other side of a button, it slides.
struct Sliding
{
    /// Units of the canvas, and the seconds in which most of the way is done.
    const float Leap = 40, Soft = 0.06f;

    Vector2 thing, place, left;
    bool isThere;

    /// Where it is now, on its way to this place.
    public Vector2 To(Vector2 wanted, Vector2 overThing, float seconds)
    {
        var (step, gone) = (wanted - place, overThing - thing);
        left *= MathF.Exp(-seconds / Soft);
        if (isThere && step.Length() > Leap && Vector2.Distance(step, gone) > Leap)
            left -= step - gone;
        (thing, place, isThere) = (overThing, wanted, true);
        return wanted + left;
    }

    /// Nobody sees it: next time it is there at once.
    public void End() => this = default;
}
