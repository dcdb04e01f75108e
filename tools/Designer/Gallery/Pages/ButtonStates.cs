using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Gallery.Pages;

/// Every kind of button: at rest, under the pointer, pressed, disabled.
sealed class ButtonStates : IGalleryPage
{
    static readonly ButtonStyle[] Styles = [Style.Main, Style.Good, Style.Calm, Style.Danger, Style.Quiet];

    public IEnumerable<SceneObject> Build()
    {
        yield return new SceneObject("Camera", new Camera { Background = Color.Parse("#ffefd6") });
        var rows = new SceneObject("Rows", Area.Fill(), new Column { Spacing = 24 });
        foreach (var style in Styles)
        {
            var row = Row();
            foreach (var state in Enum.GetValues<ControlState>())
                row.With(
                    Button($"{state}", null, style).Sized(270, 112).With(new Holder(state)),
                    RoundButton("icon_check", null, style).With(new Holder(state)));
            rows.Add(row);
        }
        yield return new SceneObject("Canvas", new Canvas(), rows);
    }

    sealed class Holder(ControlState state) : Component
    {
        protected override void Started()
        {
            var button = Object.Need<Button>();
            if (state == ControlState.Hovered)
                ((IHoverTarget)button).Entered(new Pointer());
            if (state == ControlState.Pressed)
                button.Pressed(new Pointer());
            button.Interactable = state != ControlState.Disabled;
        }
    }
}
