using System.Diagnostics.CodeAnalysis;
using Cloudlift.Game.DataModel;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Model;

/// Several map objects that make up something larger with a state of its own, such as a building site.
/// Map objects go by their number within the level.
public interface IMetaItem
{
    /// A record that was made for the answer isn't kept.
    MetaObjectData GetOrCreateItem(int metaId);

    /// The map shows this meta object, made up of these map objects.
    void Init(int metaId, IReadOnlyList<int> mapObjects);

    /// Those with a record.
    IEnumerable<MetaObjectData> EachItem { get; }

    bool IsPartOf(int mapObject);
    IReadOnlyList<StateAction> GetActions(int mapObject);

    /// Only what the map has shown since the start is found.
    bool TryGetMetaObject(int metaId, [NotNullWhen(true)] out MetaObject? metaObject);

    /// Of each state.
    IReadOnlyList<RandomReward> GetStatesReward(int metaId);
}

/// For transactions only.
public interface IMetaItemInternal : IMetaItem
{
    bool MetaStateValid(int metaId, int mapObjectState);

    /// Moves the meta object on when it waits for this state of the map object.
    bool ItemChangeState(int mapObject, int mapObjectState);

    /// Moves it on when it waits for the map object to be deleted.
    bool DeleteItem(int mapObject);
    bool IsValidTrigger(int mapObject, int mapObjectState, bool isDelete);

    /// Draws the reward, anew at every call: not for previews.
    Reward GetReward(int mapObject);
}

/// What the map scene offers its objects; it passes everything on to IMetaItem.
public interface IMetaObjectAdapter
{
    MetaObjectData GetItem(int metaId);
    void Init(int metaId, IReadOnlyList<int> mapObjects);
    bool IsPartOf(int mapObject);
    IReadOnlyList<StateAction> GetActions(int mapObject);
}
