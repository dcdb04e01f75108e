using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Map.Puzzles;

/// The one line of help that stands above a puzzle as long as it runs.
static class PuzzleHint
{
    const float FromTop = 44;

    public static SceneObject Build(string key)
    {
        var group = new Group { TakesPointer = false };
        var words = Line(key, 44, Style.Light, Style.Dusk);
        var plate = new SceneObject("Plate", new Area { Fit = Fit.Both, Anchors = Anchors.Top, Pivot = new(0.5f, 1), Offset = new(0, -FromTop) }, group,
            new Picture("interface/counter") { BorderScale = 0, TakesPointer = false }, new Row { Padding = new(44, 44, 12, 14) }, words);
        var motion = new Animator();
        motion.Layer().State("Comes", new Clip("Comes").Value(v => group.Opacity = v, (0, 0), (0.3f, 1)).Scale(plate, (0, 0.7f), (0.35f, 1, Ease.Overshoot)));
        return new("PuzzleHint", new Canvas { SortingOrder = Layers.Hud, LeastWidth = Style.Slim, TakesPointer = false }, motion, plate);
    }
}
