using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Transactions;

/// What an action of the design is aimed at: the objects of a library id when one is given ("libId"),
/// else the object whose action it is. "move" leads the camera there.
readonly record struct MapObjectTarget(ObjectId Object, uint LibId, bool NeedNavigation)
{
    public static MapObjectTarget Read(IReadOnlyDictionary<string, object?> parameters, object? context)
    {
        var libId = (uint)Math.Max(0, parameters.GetOrDefault("libId", 0));
        var itself = libId != 0 ? default
            : context is ObjectId id ? id
            : throw new ArgumentException("without \"libId\" this is only possible among the actions of a map object");
        return new(itself, libId, parameters.GetOrDefault("move", false));
    }

    public bool IsObject => Object is { Id: >= 1, LevelId: > 0 };
    public bool IsValid => IsObject || LibId != 0;

    public override string ToString() => LibId != 0 ? $"all {LibId}" : $"{Object.Id} on level {Object.LevelId}";
}
