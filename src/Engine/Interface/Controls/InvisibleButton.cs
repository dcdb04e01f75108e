using Cloudlift.Engine.Drawing;

namespace Cloudlift.Engine.Interface;

/// Takes clicks on an area where there is nothing to see.
public sealed class InvisibleButton : Visual, IClickTarget
{
    public InvisibleButton(Action? clicked = null) => OnClick = clicked;

    public Action? OnClick { get; set; }

    public void Clicked(Pointer pointer) => OnClick?.Invoke();

    protected internal override void Draw(DrawList list, float opacity) { }
}
