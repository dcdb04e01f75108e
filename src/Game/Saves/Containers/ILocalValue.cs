namespace Cloudlift.Game.Saves;

/// A container that says when its contents may have changed, but not what changed.
public interface ILocalValue
{
    event Action? OnChanged;

    void ForceOnChange();

    void Clear();

    /// Takes over the contents of another container of the same kind.
    void Fill(ILocalValue newValues);
}
