using Cloudlift.Engine.Drawing;
using Cloudlift.Game.Gui;

namespace Cloudlift.Gallery.Diagnostics;

public enum FontStyle { Normal, Bold, Italic, BoldAndItalic }

/// A button for whoever tries something out: a field of this type with [MethodClicker] gives its component one (see MethodButtons).
/// The forms with types carry what the method is called with, each value with its label; the method reads it from the field.
public class MethodArgs
{
    public string? ButtonText;
    public int ButtonTextSize = 14;
    public bool RichText = true;
    public ButtonStyle? Style;
    public Color ContentColor = Color.White, BackgroundColor = Color.Black;
    public FontStyle FontStyle;
    public float ButtonX, ButtonY, ButtonHeight = 22, ButtonWidth;
    public float PaddingTop, PaddingLeft, PaddingBottom, PaddingRight;
    public object? ArbitraryData;
    public Func<float, float>? ArbitraryGetPropertyHeightOverride;
}

public class MethodArgs<T1> : MethodArgs
{
    public T1 Value1 = default!;
    public string Value1Label = "";
}

public class MethodArgs<T1, T2> : MethodArgs<T1>
{
    public T2 Value2 = default!;
    public string Value2Label = "";
}

public class MethodArgs<T1, T2, T3> : MethodArgs<T1, T2>
{
    public T3 Value3 = default!;
    public string Value3Label = "";
}

public class MethodArgs<T1, T2, T3, T4> : MethodArgs<T1, T2, T3>
{
    public T4 Value4 = default!;
    public string Value4Label = "";
}

public class MethodArgs<T1, T2, T3, T4, T5> : MethodArgs<T1, T2, T3, T4>
{
    public T5 Value5 = default!;
    public string Value5Label = "";
}

public class MethodArgs<T1, T2, T3, T4, T5, T6> : MethodArgs<T1, T2, T3, T4, T5>
{
    public T6 Value6 = default!;
    public string Value6Label = "";
}

public class MethodArgs<T1, T2, T3, T4, T5, T6, T7> : MethodArgs<T1, T2, T3, T4, T5, T6>
{
    public T7 Value7 = default!;
    public string Value7Label = "";
}

/// Names the method of the field's component that its button runs.
[AttributeUsage(AttributeTargets.Field)]
public sealed class MethodClickerAttribute(string methodName) : Attribute
{
    public string MethodName => methodName;
}
