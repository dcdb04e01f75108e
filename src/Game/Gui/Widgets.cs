using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Gui;

/// The parts that windows are written with, in the game's look. Meant for `using static`.
/// Texts are translation keys; `Value` is for numbers and names.
public static class Widgets
{
    const string Art = "interface/";

    /// Hands out a component of the part, so that the window's code can reach it:
    ///     Value("0").As(out view.count)
    public static SceneObject As<T>(this SceneObject part, out T component) where T : class
    {
        component = part.GetBelow<T>(includeInactive: true) ?? throw new ArgumentException($"{part} has no {typeof(T).Name}");
        return part;
    }

    /// Takes a share of the room that is left in its row or column.
    public static SceneObject Grow(this SceneObject part, float share = 1)
    {
        Area.Of(part).Grow = share;
        return part;
    }

    /// Leaves the row or column it is in, and hangs on its parent instead.
    public static SceneObject At(this SceneObject part, Anchors place, float x = 0, float y = 0)
    {
        var area = Area.Of(part);
        (area.IgnoresLayout, area.Anchors, area.Offset) = (true, place, new(x, y));
        return part;
    }

    /// Keeps this distance from a corner or edge of its parent.
    public static SceneObject Corner(this SceneObject part, Anchors place, float distance)
    {
        Area.Of(part).Pivot = place.Min;
        return part.At(place, distance * (1 - 2 * place.Min.X), distance * (1 - 2 * place.Min.Y));
    }

    public static SceneObject Sized(this SceneObject part, float width, float height)
    {
        Area.Of(part).Size = new(width, height);
        return part;
    }

    // ---- Boxes

    /// A window: its root fills the whole layer and carries the components, a panel in the middle holds the parts.
    /// It appears and goes with the flag "IsVisible" of the animator on the root.
    public static SceneObject Window(string name, float width, float height, params ReadOnlySpan<object> parts)
    {
        var panel = Panel("Panel", width, height);
        panel.Add(new Group());
        var root = new SceneObject(name, Area.Fill(), panel);
        root.Add(WindowMotion.For(root, panel));
        foreach (var part in parts)
            if (part is SceneObject child)
                panel.Add(child);
            else
                root.Add((Component)part);
        return root;
    }

    /// The cream box with its amber rim; the parts stand one below the other.
    public static SceneObject Panel(string name, float width, float height, params ReadOnlySpan<object> parts) =>
        Box(name, "panel", width, height, Style.PanelPadding, ShadowBelow(), parts);

    /// A darker field in a panel, for lists and things to choose from.
    public static SceneObject Inset(float width, float height, params ReadOnlySpan<object> parts) =>
        Box("Inset", "panel_inset", width, height, Style.Gap, null, parts);

    /// The dark rounded bar behind what the player owns.
    public static SceneObject Pill(float width, params ReadOnlySpan<object> parts)
    {
        var pill = new SceneObject("Pill", new Area(width, 76), Rounded("counter"), new Row { Spacing = 10, Padding = new(14, 0) });
        return pill.With(parts);
    }

    static SceneObject Box(string name, string picture, float width, float height, float padding, Picture? shadow, ReadOnlySpan<object> parts)
    {
        var box = new SceneObject(name, new Area(width, height));
        if (shadow is not null)
            box.Add(shadow);
        box.Add(new Picture(Art + picture) { BorderScale = Style.PanelEdge });
        box.Add(new Column { Spacing = Style.Gap, Padding = padding });
        return box.With(parts);
    }

    static Picture ShadowBelow() => new(Art + "panel_shadow")
    {
        Overhang = new(26, 26, 10, 46), BorderScale = Style.PanelEdge, Color = Color.White.WithAlpha(0.75f), TakesPointer = false,
    };

    /// Its ends keep their shape at any height.
    static Picture Rounded(string picture, bool takesPointer = true) => new(Art + picture) { BorderScale = 0, TakesPointer = takesPointer };

    // ---- Order

    public static SceneObject Row(params ReadOnlySpan<object> parts) =>
        new SceneObject("Row", new Area { Fit = Fit.Both }, new Row { Spacing = Style.Gap }).With(parts);

    public static SceneObject Column(params ReadOnlySpan<object> parts) =>
        new SceneObject("Column", new Area { Fit = Fit.Both }, new Column { Spacing = Style.Gap / 2 }).With(parts);

    public static SceneObject Space(float size = 0) => new("Space", new Area(size, size) { Grow = size > 0 ? 0 : 1 });

    public static SceneObject With(this SceneObject box, params ReadOnlySpan<object> parts)
    {
        foreach (var part in parts)
            if (part is SceneObject child)
                box.Add(child);
            else
                box.Add((Component)part);
        return box;
    }

    // ---- Words and pictures

    /// The ribbon over the upper rim of a panel.
    public static SceneObject Title(string key) => new SceneObject("Title",
        new Area(560, 128) { Fit = Fit.Width },
        new Picture(Art + "ribbon"),
        new Row { Padding = new(110, 110, 0, 24) },
        Text(key, Style.Large, Style.Light, Style.Main.Outline)).At(Anchors.Top, 0, 18);

    public static SceneObject Text(string key, float size = Style.Normal, Color? color = null, Color? outline = null) =>
        Value(key, size, color, outline).With(new LocalizationLabel(key));

    /// A text that is shown as it is.
    public static SceneObject Value(string text, float size = Style.Normal, Color? color = null, Color? outline = null)
    {
        var edge = outline is { A: > 0 };
        return new SceneObject("Text", new Area { Fit = Fit.Both, MaxWidth = 1200 }, new Label(text)
        {
            Font = size >= Style.Large || edge ? Style.HeavyFont : Style.Font,
            BoldFont = Style.HeavyFont,
            FontSize = size,
            Color = color ?? Style.Ink,
            OutlineWidth = edge ? size * 0.09f : 0,
            OutlineColor = outline ?? Color.Clear,
            ShadowOffset = edge ? new(0, -size * 0.06f) : Vector2.Zero,
            ShadowColor = outline ?? Color.Clear,
        });
    }

    /// One of the game's pictures, in a square of this size.
    public static SceneObject Icon(string name, float size = 80) =>
        new("Icon", new Area(size, size), new Picture(name.Contains('/') ? name : Art + name) { KeepsAspect = true, TakesPointer = false });

    // ---- Buttons

    public static SceneObject Button(string key, Action? click, ButtonStyle? style = null) =>
        Button(key, click, style, Text(key, Style.Normal + 4, (style ?? Style.Main).Text, (style ?? Style.Main).Outline));

    /// A button with anything on it: an icon beside a price, two lines.
    public static SceneObject Button(string name, Action? click, ButtonStyle? style, params ReadOnlySpan<object> face)
    {
        style ??= Style.Main;
        var content = new SceneObject("Face", new Area { Fit = Fit.Both }, new Row { Spacing = 14 }).With(face);
        var picture = Rounded($"button_{style.Colour}");
        var button = new Button(click);
        return new SceneObject(name, new Area(340, 112) { Fit = Fit.Width }, picture, new Row { Padding = new(48, 48, 0, 10) }, content, button,
            new GuiButtonClickSound(), LookOf(button, picture, "button", style, content, 5));
    }

    /// A round one with an icon.
    public static SceneObject RoundButton(string icon, Action? click, ButtonStyle? style = null, float size = 112, GuiSoundEvents sound = GuiSoundEvents.ButtonClick)
    {
        style ??= Style.Main;
        var face = Icon(icon, size * 0.56f).At(Anchors.Center, 0, size * 0.03f);
        if (style == Style.Quiet)
            face.Inked();
        var picture = new Picture($"{Art}round_{style.Colour}");
        var button = new Button(click);
        return new SceneObject(icon, new Area(size, size * 1.04f), picture, face, button,
            new GuiButtonClickSound(sound), LookOf(button, picture, "round", style, face, size * 0.035f));
    }

    public static SceneObject CloseButton(Action? click) => RoundButton("icon_close", click, Style.Danger, 96, GuiSoundEvents.CrossClick).At(Anchors.TopRight, -8, -8);

    static ControlLook LookOf(Control control, Picture picture, string shape, ButtonStyle style, SceneObject face, float depth) => new(control)
    {
        Picture = picture, Face = face, PressDepth = depth,
        Plain = $"{Art}{shape}_{style.Colour}", WhenPressed = $"{Art}{shape}_{style.Colour}_pressed", WhenDisabled = $"{Art}{shape}_disabled",
    };

    // ---- Controls

    public static SceneObject Switch(string icon, bool value = true, Action<bool>? changed = null)
    {
        var control = new Switch(value);
        if (changed is not null)
            control.Changed += changed;
        var on = Rounded("bar_green", takesPointer: false);
        var knob = new SceneObject("Knob", new Area(60, 62), new Picture(Art + "knob") { TakesPointer = false });
        var track = new SceneObject("Track", new Area(124, 60), Rounded("groove"),
            new SceneObject("On", Area.Fill(2), on), knob);
        return new SceneObject("Switch", new Area { Fit = Fit.Both }, new Row { Spacing = 14 }, new Patch { Color = Color.Clear },
            Icon(icon, 68).Inked(), track, control, new ControlLook(control),
            new SwitchLook(control) { Knob = Area.Of(knob), WhenOn = on, Inset = 30 });
    }

    public static SceneObject Slider(float min, float max, float value, Action<float>? changed = null, float width = 420)
    {
        var bar = new SceneObject("Bar", Area.Fill(), Rounded("bar_orange", takesPointer: false));
        var knob = new SceneObject("Knob", new Area(66, 69), new Picture(Art + "knob") { TakesPointer = false });
        var groove = new SceneObject("Groove", new Area(0, 44) { Anchors = new(new(0, 0.5f), new(1, 0.5f)) }, Rounded("groove"), bar);
        var control = new Slider(min, max, value) { Bar = Area.Of(bar), Knob = Area.Of(knob) };
        if (changed is not null)
            control.Changed += changed;
        return new SceneObject("Slider", new Area(width, 72), new Patch { Color = Color.Clear }, groove, knob, control,
            new ControlLook(control) { HoveredSize = 1.02f, PressedSize = 1 });
    }

    /// Shows a share from 0 to 1; set the fill amount of its <see cref="Picture"/> named "Filled".
    public static SceneObject Bar(out Picture filled, float share = 0, string colour = "green", float width = 420)
    {
        filled = Rounded($"bar_{colour}", takesPointer: false);
        filled.FillAmount = share;
        return new SceneObject("Bar", new Area(width, 48), Rounded("groove", takesPointer: false),
            new SceneObject("Filled", Area.Fill(3), filled));
    }

    public static SceneObject DropDown(IEnumerable<string> options, int value, Action<int>? changed = null, float width = 420)
    {
        var items = new SceneObject("Items", Area.Fill(8), new Column { Align = new(0.5f, 1), Stretch = true });
        var names = options.ToList();
        var list = new SceneObject("List", new Area(0, names.Count * 84 + 16) { Anchors = Anchors.BottomEdge, Pivot = new(0.5f, 1), Offset = new(0, -8), IgnoresLayout = true },
            new Canvas { SortingOrder = 100 }, ShadowBelow(), new Picture(Art + "panel_white"), items);
        list.Add(WindowMotion.Unfold(list));
        var caption = new SceneObject("Caption", new Area { Grow = 1 }, new Label
        {
            Font = Style.Font, FontSize = Style.Normal, SmallestFontSize = Style.Small, Color = Style.Ink, Align = new(0, 0.5f),
        });
        var control = new DropDown
        {
            Options = names, Value = value, List = list, Items = items, Caption = caption.Get<Label>(),
            MakeItem = static (from, option) => DropDownItem(from.Options[option], option == from.Value),
        };
        if (changed is not null)
            control.Changed += changed;
        return new SceneObject("DropDown", new Area(width, 84), Rounded("text_field"), new Row { Padding = new(28, 22, 4, 4), Stretch = true },
            caption, Icon("icon_down", 44).Inked(), list, control, new ControlLook(control) { HoveredSize = 1.02f, PressedSize = 0.98f });
    }

    static SceneObject DropDownItem(string text, bool isChosen)
    {
        var button = new Button();
        var shade = new Picture(Art + "rounded") { Color = Color.Parse(isChosen ? "#ffd795" : "#fff3dc") };
        return new SceneObject(text, new Area(0, 84), new SceneObject("Shade", Area.Fill(4), shade, Value(text)), button,
            new ControlLook(button) { Picture = shade, HoveredSize = 1, PressedSize = 0.97f });
    }

    public static SceneObject TextField(string hintKey, Action<string>? submitted = null, float width = 520)
    {
        var text = new Label { Font = Style.Font, FontSize = Style.Normal, Color = Style.Ink, Align = new(0, 0.5f) };
        var hint = new Label { Font = Style.Font, FontSize = Style.Normal, Color = Style.PaleInk, Align = new(0, 0.5f) };
        var mark = new Patch { Color = Style.Ink, TakesPointer = false };
        var control = new TextField { Label = text, Hint = hint, Mark = mark };
        if (submitted is not null)
            control.Submitted += submitted;
        return new SceneObject("TextField", new Area(width, 84), Rounded("text_field"),
            new SceneObject("Line", new Area(-52, -12) { Anchors = Anchors.Fill }, new Mask(),
                new SceneObject("Hint", Area.Fill(), hint, new LocalizationLabel(hintKey)),
                new SceneObject("Text", Area.Fill(), text),
                new SceneObject("Mark", Area.At(Anchors.Left, 0, 0, 3, 48), mark)),
            control, new ControlLook(control) { HoveredSize = 1.01f, PressedSize = 1 });
    }

    /// A list that scrolls when it is longer than its height.
    public static SceneObject List(float width, float height, params ReadOnlySpan<object> items)
    {
        var content = new SceneObject("Content", new Area { Fit = Fit.Height }, new Column { Spacing = Style.Gap / 2, Padding = 8 }).With(items);
        return new SceneObject("List", new Area(width, height), new Patch { Color = Color.Clear }, new Mask(), content, new Scroll { Content = Area.Of(content) });
    }

    /// Pages side by side; a swipe turns one.
    public static SceneObject PageView(float width, float height, params ReadOnlySpan<SceneObject> pages)
    {
        var content = new SceneObject("Content", new Area { Fit = Fit.Width }, new Row { Stretch = true });
        foreach (var page in pages)
            content.Add(new SceneObject("Page", new Area(width, height), page));
        return new SceneObject("Pages", new Area(width, height), new Patch { Color = Color.Clear }, new Mask(), content, new PageScroll { Content = Area.Of(content) });
    }

    /// White icons are dark on light ground.
    static SceneObject Inked(this SceneObject icon)
    {
        if (icon.Need<Picture>() is { Name: { } name } picture && name.Contains("/icon_"))
            picture.Color = Style.Ink;
        return icon;
    }
}
