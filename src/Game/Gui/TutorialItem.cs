using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Gui;

/// Parts of the interface that lessons on the map can point at. Their files name them.
public enum TutorialUid { None, PlayButton, CraftButton, CollectionsButton, MissingResource, QuestMarker }

/// Makes a part of the interface a place that lessons find, and remembers whether the player found it without one.
public sealed class TutorialItem(TutorialUid uid) : Component
{
    public TutorialUid Uid => uid;

    /// In game time; never yet.
    public double LastUsed { get; private set; } = double.NegativeInfinity;

    protected override void Created()
    {
        if (Object.GetBelow<Button>(includeInactive: true) is not { } button)
            return;
        var click = button.Clicked;
        button.Clicked = () =>
        {
            LastUsed = Time.Now;
            click?.Invoke();
        };
    }
}
