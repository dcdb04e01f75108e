using System.Globalization;
using System.Numerics;
using System.Reflection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Gallery.Diagnostics;

/// The buttons that a component offers to whoever tries it out, each with its values to be changed.
static class MethodButtons
{
    const BindingFlags Members = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    /// Widths in units of the canvas. Those of a button's own are for small lists; the game's canvas is finer.
    const float Scale = 2, ButtonWidth = 340, FieldWidth = 420;

    public static SceneObject Build(Component owner) =>
        Column([.. owner.GetType().GetFields(Members).Where(field => field.IsDefined(typeof(MethodClickerAttribute))).Select(field => RowOf(owner, field))]);

    static SceneObject RowOf(Component owner, FieldInfo field)
    {
        var args = (MethodArgs)field.GetValue(owner)!;
        var method = owner.GetType().GetMethod(field.GetCustomAttribute<MethodClickerAttribute>()!.MethodName, Members)!;
        var button = SmallButton(args.ButtonText ?? method.Name, () => method.Invoke(owner, null), args.Style);
        (Area.Of(button).Fit, Area.Of(button).Width) = (Fit.None, args.ButtonWidth > 0 ? args.ButtonWidth * Scale : ButtonWidth);
        var row = Row(button);
        for (var i = 1; args.GetType().GetField($"Value{i}") is { } value; i++)
        {
            row.Add(TextField((string)args.GetType().GetField($"Value{i}Label")!.GetValue(args)!, width: FieldWidth).As<TextField>(out var entry).With(new Begins(entry, Write(value.GetValue(args)))));
            entry.Changed += text => value.SetValue(args, Read(text, value.FieldType) ?? value.GetValue(args));
        }
        // All buttons stand below each other.
        return row.Children.Count > 1 ? row : row.With(new SceneObject("NoValue", new Area(FieldWidth, 0)));
    }

    /// A place is two numbers; what makes no sense changes nothing.
    static object? Read(string text, Type type)
    {
        var numbers = text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries)
            .Select(word => float.TryParse(word, CultureInfo.InvariantCulture, out var number) ? number : float.NaN).ToArray();
        return type == typeof(string) ? text
            : type == typeof(bool) ? bool.TryParse(text, out var yes) ? yes : null
            : numbers.Any(float.IsNaN) ? null
            : type == typeof(Vector2) && numbers is [var x, var y] ? new Vector2(x, y)
            : type == typeof(int) && numbers is [var whole] ? (int)whole
            : type == typeof(float) && numbers is [var only] ? only : null;
    }

    static string Write(object? value) => value is Vector2 place ? string.Create(CultureInfo.InvariantCulture, $"{place.X} {place.Y}") : Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";

    sealed class Begins(TextField field, string text) : Component
    {
        protected override void Started() => field.Text = text;
    }
}
