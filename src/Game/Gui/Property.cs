using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Gui;

/// A value that labels, bars and buttons follow.
public sealed class Property<T>(T value)
{
    public event Action? OnChanged;

    public T Value
    {
        get;
        set
        {
            if (EqualityComparer<T>.Default.Equals(field, value))
                return;
            field = value;
            OnChanged?.Invoke();
        }
    } = value;
}

public static class PropertyParts
{
    /// The label says what the value is, from now on.
    public static SceneObject Shows<T>(this SceneObject part, Property<T> property, Func<T, string>? words = null)
    {
        var label = part.GetBelow<Label>(includeInactive: true)!;
        return part.Follows(property, now => label.Text = words?.Invoke(now) ?? $"{now}");
    }

    /// Whatever else depends on the value: what is seen, what can be pressed, how full a bar is.
    public static SceneObject Follows<T>(this SceneObject part, Property<T> property, Action<T> show) => part.With(new Follower<T>(property, show));

    sealed class Follower<T>(Property<T> property, Action<T> show) : Component
    {
        protected override void TurnedOn()
        {
            property.OnChanged += Show;
            Show();
        }

        protected override void TurnedOff() => property.OnChanged -= Show;

        void Show() => show(property.Value);
    }
}
