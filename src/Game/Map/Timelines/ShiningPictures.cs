using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Ground;
using Cloudlift.Game.Map.Objects;

namespace Cloudlift.Game.Map.Timelines;

/// Pictures of scenes that the dark doesn't darken.
static class ShiningPictures
{
    enum Kind
    {
        Usual,

        /// Light, seen from afar.
        Glow,

        /// Light that is added to the air, and shows the colours of what it falls on.
        Ray,

        /// So small that it would drown in the dark.
        Small,
    }

    static readonly Dictionary<string, Kind> kinds = new()
    {
        ["effects/glow"] = Kind.Glow,
        ["objects_3/lamp_ray"] = Kind.Ray,
        ["objects_3/thread_end"] = Kind.Small,
        ["objects_3/thread_loop"] = Kind.Small,
        ["objects_3/thread_slack"] = Kind.Small,
        ["objects_3/thread_taut"] = Kind.Small,
        ["effects/raindrop"] = Kind.Small,
        ["effects/raindrop_splash1"] = Kind.Small,
        ["effects/raindrop_splash2"] = Kind.Small,
    };

    /// Before it is shown.
    public static void Light(string picture, ThingLook look, SpriteRenderer body)
    {
        var kind = kinds.GetValueOrDefault(picture);
        if (kind is Kind.Glow or Kind.Ray)
            (body.SortingOrder, body.Glow, body.Tint) = (MapOrder.Night + 1, 1, Color.Parse("#ffb45c"));
        if (kind is Kind.Ray)
            look.Over.Add(new SceneObject("On things", new SpriteRenderer(look.Picture) { SeenBy = LightController.Lights, SortingOrder = MapOrder.Standing, Tint = Color.Parse("#ffdba6") }));
        if (kind is Kind.Small)
            look.Over.Add(new SceneObject("Light", new SpriteRenderer(look.Picture) { SeenBy = LightController.Lights, Fill = Color.White, Opacity = 0.8f }));
    }
}
