using Cloudlift.Engine.Drawing;

namespace Cloudlift.Game.Gui;

/// How the whole interface looks: change it here, and every window follows.
public static class Style
{
    // ---- Colours

    public static readonly Color Ink = Color.Parse("#7a4a1e");
    public static readonly Color PaleInk = Color.Parse("#b08550");
    public static readonly Color Light = Color.Parse("#fffdf6");
    public static readonly Color Warning = Color.Parse("#d8344c");
    public static readonly Color Shadow = Color.Parse("#0a20405c");

    // ---- Letters, in units of the 1920 x 1080 canvas

    public const string Font = "Nunito-ExtraBold", HeavyFont = "Nunito-Black";
    public const float Small = 30, Normal = 40, Large = 56, Huge = 84;

    // ---- Room

    public const float Gap = 28, PanelPadding = 56;

    /// How heavy the rims and corners of panels are, against their pictures.
    public const float PanelEdge = 1.7f;

    // ---- Buttons

    public static readonly ButtonStyle
        Main = new("orange", Light, Color.Parse("#b04a10")),
        Good = new("green", Light, Color.Parse("#2c7a22")),
        Calm = new("blue", Light, Color.Parse("#1b5aa8")),
        Danger = new("red", Light, Color.Parse("#a01c36")),
        Quiet = new("cream", Ink, Color.Clear);
}

/// The picture's colour among the interface pictures, and the text on it.
public sealed record ButtonStyle(string Colour, Color Text, Color Outline);
