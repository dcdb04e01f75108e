using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Gui;

/// What lies below it is gone in a moment. The picture behind a window stays longer, and is taken without it.
public sealed class Passing : Component
{
    static readonly LayerMask Moment = new(1u << 28);

    /// What a camera that sees this shows of it in a picture that stays.
    internal static LayerMask Without(Stage stage, LayerMask seen)
    {
        foreach (var passing in stage.FindAll<Passing>())
            foreach (var drawable in passing.Object.CollectBelow<Drawable>())
                drawable.SeenBy = Moment;
        return seen & ~Moment;
    }
}
