using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Windows;

/// All aboard? Another island, or another part of this one.
public sealed class TravelWindow(string description = "TRAVEL_TEXT") : Dialog
{
    /// Before the window has gone: what begins now may already need it out of the way.
    public event Action? OnGo;

    public static TravelWindow ToChapter(int chapter) => new($"CHAPTER_{chapter}_DESCRIPTION");
    public static TravelWindow ToLevel(int level) => new($"LEVEL_{level}_DESCRIPTION");

    protected internal override SceneObject Build() => Window(nameof(TravelWindow), Style.Narrow, 0, this,
        Guest("portraits/NPC_finn_happy"), Title("TRAVEL_TITLE"), CloseButton(Close), Text(description), Foot(BigButton("TRAVEL_GO", Go)));

    void Go()
    {
        CloseImmediate();
        OnGo.Tell();
    }
}
