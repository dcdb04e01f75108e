using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Gui;

/// Buttons side by side, of which the golden one is chosen.
public sealed class Tabs : Component
{
    readonly List<(SceneObject Plain, SceneObject Gold)> tabs = [];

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

    internal void Add(SceneObject plain, SceneObject gold)
    {
        tabs.Add((plain, gold));
        Show();
    }

    void Show()
    {
        for (var i = 0; i < tabs.Count; i++)
            (tabs[i].Plain.Active, tabs[i].Gold.Active) = (i != Chosen, i == Chosen);
    }
}
