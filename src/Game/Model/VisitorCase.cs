namespace Cloudlift.Game.Model;

/// What a change touches, and which kinds of requirement a checker looks at.
[Flags]
public enum VisitorFlags
{
    None = 0,
    All = -1,
    Item = 2,
    Mission = 4,
    MapItem = 8,
    Quest = 16,
    GameLevel = 32,
    IsDeleted = 64,
    Cutscene = 128,
    Collection = 256,
    M3Level = 512,
    ActionContainer = 1024,
}

/// Something in the model has changed. The model already holds the new state when this is announced.
public readonly record struct VisitorCase(VisitorFlags Flags);

/// The same, and which thing it was.
public readonly record struct VisitorCase<T>(T Value, VisitorFlags Flags);
