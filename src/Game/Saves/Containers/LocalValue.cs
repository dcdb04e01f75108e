namespace Cloudlift.Game.Saves;

/// A single value that tells its owner whenever it is set, also to what it was.
/// Emptying and taking over another's value are silent.
public sealed class LocalValue<T>(T element) : ILocalValue
{
    T value = element;

    public LocalValue() : this(default!) { }

    public event Action? OnChanged;

    public T Value
    {
        get => value;
        set => SetValue(value);
    }

    public static implicit operator T(LocalValue<T> container) => container.value;

    public void SetValue(T newValue)
    {
        value = newValue;
        ForceOnChange();
    }

    public void Clear() => value = default!;

    public void Fill(ILocalValue newValues)
    {
        if (newValues is LocalValue<T> other)
            value = other.value;
    }

    public void ForceOnChange() => OnChanged?.Invoke();
}
