using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Interface;

/// Shows one of several options, and a list to choose another. A press elsewhere closes the list.
public sealed class DropDown : Control, IClickTarget, ITypeTarget
{
    readonly List<SceneObject> items = [];

    public event Action<int>? Changed;
    public event Action? BeforeOpen, AfterOpen, Closing;

    public List<string> Options { get; init; } = [];

    /// Shows the chosen option.
    public Label? Caption { get; set { field = value; ShowValue(); } }

    /// Seen only while the list is open.
    public required SceneObject List { get; init; }

    /// Where the items go, below the list.
    public required SceneObject Items { get; init; }

    /// Builds the item of an option, with a <see cref="Button"/> on it.
    public required Func<DropDown, int, SceneObject> MakeItem { get; init; }

    /// -1 chooses none.
    public int Value
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            ShowValue();
            Changed?.Invoke(value);
        }
    }

    public bool IsOpen { get; private set; }

    public void Open()
    {
        if (IsOpen || !Interactable)
            return;
        IsOpen = true;
        BeforeOpen?.Invoke();
        for (var i = 0; i < Options.Count; i++)
        {
            var (option, item) = (i, MakeItem(this, i));
            item.Need<Button>().Clicked += () =>
            {
                Close();
                Value = option;
            };
            items.Add(Stage.Place(item, Items));
        }
        List.Active = true;
        UserInterface.Of(Stage).SetFocus(this);
        AfterOpen?.Invoke();
    }

    public void Close()
    {
        if (!IsOpen)
            return;
        Closing?.Invoke();
        IsOpen = false;
        List.Active = false;
        foreach (var item in items)
            item.Destroy();
        items.Clear();
        if (UserInterface.Of(Stage).Focus == this)
            UserInterface.Of(Stage).SetFocus(null);
    }

    /// After the options have changed.
    public void ShowValue()
    {
        if (Caption is not null)
            Caption.Text = Value >= 0 && Value < Options.Count ? Options[Value] : "";
    }

    void IClickTarget.Clicked(Pointer pointer)
    {
        if (IsOpen)
            Close();
        else
            Open();
    }

    void ITypeTarget.Focused() { }
    void ITypeTarget.Unfocused() => Close();

    void ITypeTarget.Typed(char letter)
    {
        if (letter == '\u001b')
            Close();
    }

    protected override void Created() => List.Active = IsOpen;

    protected override void TurnedOff()
    {
        base.TurnedOff();
        Close();
    }
}
