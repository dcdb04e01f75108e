using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Gui;

/// Buttons side by side, of which the golden one is chosen. A single one would choose nothing, and stays away.
public sealed class Tabs : Component
{
    sealed record Tab(SceneObject Plain, SceneObject Gold, SceneObject Mark)
    {
        public bool IsOffered = true;
    }

    readonly List<Tab> tabs = [];

    public event Action<int>? Changed;

    /// Setting it is heard like a click.
    public int Chosen
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Show();
            Changed?.Invoke(value);
        }
    }

    /// Something new waits behind it.
    public void SetMark(int tab, bool isMarked) => tabs[tab].Mark.Active = isMarked;

    /// One that has nothing yet is away, as long as it isn't chosen.
    public void Offer(int tab, bool isOffered)
    {
        tabs[tab].IsOffered = isOffered;
        Show();
    }

    internal void Add(SceneObject plain, SceneObject gold, SceneObject mark)
    {
        mark.Active = false;
        tabs.Add(new(plain, gold, mark));
        Show();
    }

    void Show()
    {
        var isChoice = tabs.Where((tab, i) => i != Chosen && tab.IsOffered).Any();
        for (var i = 0; i < tabs.Count; i++)
            (tabs[i].Plain.Active, tabs[i].Gold.Active) = (i != Chosen && tabs[i].IsOffered, i == Chosen && isChoice);
    }
}
