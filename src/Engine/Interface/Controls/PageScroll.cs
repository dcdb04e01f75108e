namespace Cloudlift.Engine.Interface;

/// Pages side by side, each as wide as this area; a swipe turns one.
public sealed class PageScroll : Scroll
{
    const float SwipeSpeed = 500;

    public PageScroll() => IsSideways = true;

    public event Action<int>? PageChanged;

    public int PageCount => View.Width > 0 ? (int)MathF.Round(Length / View.Width) + 1 : 1;

    /// The page it shows or is on the way to. Setting it glides there, also while locked.
    public int Page
    {
        get;
        set
        {
            value = Math.Clamp(value, 0, PageCount - 1);
            GoTo(value * View.Width);
            if (field == value)
                return;
            field = value;
            PageChanged?.Invoke(value);
        }
    }

    protected override float Rest(float position, float speed)
    {
        var width = View.Width;
        var nearest = (int)MathF.Round(position / width);
        if (Math.Abs(speed) > SwipeSpeed && nearest == Page)
            nearest += Math.Sign(speed);
        Page = nearest;
        return Page * width;
    }
}
