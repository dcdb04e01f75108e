using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Gui;

/// Who asked for a window: told with the statistics.
public enum DialogSource { None = -1, VisualAction, Session, ButtonClick, UserInteraction, NoHeartsDialog }

/// A window is a question: show it, wait until it IsClosed, read its answer. What it needs to know it gets from its constructor.
public abstract class Dialog : Component, IWindowMotion
{
    public DialogSource DialogSource { get; internal set; }
    public bool IsClosed { get; internal set; }

    /// What it looks like; this component goes to its root.
    protected internal abstract SceneObject Build();

    public void Close() => Get<Animator>()!.SetFlag("IsVisible", false);

    protected override void Created() => Get<Animator>()!.SetFlag("IsVisible", true);
    protected override void Destroyed() => IsClosed = true;

    void IWindowMotion.ShowComplete() { }
    void IWindowMotion.HideComplete() => Object.Destroy();
}
