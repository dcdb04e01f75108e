using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Analytics;

/// Offers the statistics to the whole process. Comes after the player's state, whose journal they use.
public static class AnalyticsInstaller
{
    public static void Install(Stage stage)
    {
        var process = stage.Container;
        var attribution = new AttributionBridge();
        var mobile = new MobileAnalyticsInit(process.Find<IMobileAnalyticsService>() ?? new AnalyticsLog());
        var controller = new AnalyticsController(new MobileAnalyticsTarget(mobile), new TidemarkAnalyticTarget());
        process.Bind(attribution);
        process.Bind(mobile);
        process.BindAll(controller);
        process.Inject(attribution);
        stage.Keep(stage.Place(new SceneObject("Analytics", mobile, controller, new GameLifetimeHandler())));
    }
}
