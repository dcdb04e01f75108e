using System.Numerics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Map.Windows.Craft;

/// The kettle, as large as it gets: what it needs flies in, the lid dances, and a tap opens it.
public sealed class CraftPotView(int recipe, IEnumerable<string> ingredients) : Moment
{
    const float Up = -76, BetweenIngredients = 0.2f, FlightTime = 0.6f, CookTime = 1.2f, IngredientSize = 200;

    /// However much a recipe takes, one sees no more than this many fly.
    const int MostIngredients = 8;

    /// Where ingredients come from, one after the other: above the mouth, in units of the canvas.
    static readonly Vector2[] from = [new(-640, 250), new(600, 270), new(-520, 60), new(700, 80), new(-760, 160), new(480, 330)];

    [Inject(Optional = true)] readonly IExplorationSoundDispatcher? sounds = null;

    readonly Casket kettle = new("moments/kettle_") { HasSteam = true };

    /// What it has made comes out here.
    public SceneObject DropTransform => kettle.Mouth;

    public SceneObject Build()
    {
        kettle.OnLanded += () => sounds?.FireOnceEvent("ChestHops");
        return Build(Up + 60, island: 1);
    }

    public IEnumerator<Wait> Cook()
    {
        Light.Strength = 0.8f;
        Scene.Add(kettle.Build(Up));
        Say($"CRAFT_TITLE_{recipe}");
        kettle.Drop();
        yield return Wait.RealSeconds(Casket.DropTime);
        kettle.Swallow(); // the lid lets them in
        var after = 0.1f;
        foreach (var (number, picture) in ingredients.Take(MostIngredients).Index())
        {
            var ingredient = new SceneObject("Ingredient", new Area(IngredientSize, IngredientSize),
                Icon(picture, IngredientSize).At(Anchors.Center)).At(Anchors.Center, 0, Up + 6);
            var flight = from[number % from.Length];
            ingredient.Add(new Arrival(flight, new(-flight.X * 0.1f, 220), after, () => Swallow(ingredient))
                { Seconds = FlightTime, Larger = 1.15f, Ends = 0.28f, Turn = flight.X < 0 ? 30 : -30 });
            Scene.Add(ingredient);
            after += BetweenIngredients;
        }
        yield return Wait.RealSeconds(after + FlightTime);
        sounds?.FireOnceEvent("KettleCooks");
        kettle.Strain();
        yield return Wait.RealSeconds(CookTime);
        kettle.Wait();
    }

    void Swallow(SceneObject ingredient)
    {
        ingredient.Destroy();
        sounds?.FireOnceEvent("KettlePlop");
        kettle.Swallow();
        kettle.Mouth.Add(Burst.Of(12, 120));
    }

    /// A tap anywhere, or on the button that says what to do.
    public IEnumerator<Wait> WaitForTap()
    {
        var button = BigButton("CRAFT_OPEN", Tap, Style.Main);
        Object.Add(button.At(Anchors.Bottom, 0, 100));
        yield return Wait.For(UntilTapped());
        button.Destroy();
    }

    public void Open()
    {
        Light.Strength = 1;
        Hush();
        kettle.Burst();
        sounds?.FireOnceEvent("ChestBurst");
        Shake();
    }
}
