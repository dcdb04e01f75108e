using System.Numerics;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Gui;

/// Carries its object over the interface to whoever counts it, in a bow, and a little smaller at the end. Then it is gone.
/// <param name="from">in pixels of the window</param>
/// <param name="bow">how far it swings to the right and up, in units of the canvas</param>
public sealed class CounterFlight(Vector2 from, SceneObject goal, Vector2 bow, Action landed) : Component, IUpdated
{
    const float Seconds = 0.55f;

    float way;

    protected override void Created() => Place();

    public void Update()
    {
        way += Time.Delta / Seconds;
        if (way < 1)
        {
            Place();
            return;
        }
        Object.Destroy();
        landed();
    }

    void Place()
    {
        var swing = bow * Canvas.ScaleFor(Stage.Input.ScreenSize);
        Object.WorldPosition = new(Vector2.Lerp(from, Area.Of(goal).WorldBounds.Centre, way * way * (3 - 2 * way)) + swing * MathF.Sin(way * MathF.PI), 0);
        Object.Scale = new(1.1f - 0.5f * way);
    }
}
