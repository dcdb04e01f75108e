using Cloudlift.Engine.Scene;
using static Cloudlift.Game.Map.Field.GameLevelSettings;

namespace Cloudlift.Game.Map.Objects;

/// Says what a thing of the map is made of, by what its island's file tells of it. Rooms add what they know, in the order in which
/// the parts stand: it is also the order in which they are asked who answers a tap.
public sealed class MapObjectBuilder
{
    readonly List<Func<MapObjectPlace, Component?>> makers = [];

    /// Each thing has this part, or those for which it isn't null.
    public MapObjectBuilder With(Func<MapObjectPlace, Component?> part)
    {
        makers.Add(part);
        return this;
    }

    /// Each thing has one of these: the first that isn't null.
    public MapObjectBuilder WithOneOf(params Func<MapObjectPlace, Component?>[] parts) =>
        With(place => parts.Select(part => part(place)).FirstOrDefault(part => part != null));

    public SceneObject Build(MapObjectController mapObject, MapObjectPlace place) =>
        new($"{place.Type} {place.LibId}", [mapObject, .. makers.Select(make => make(place)).OfType<Component>()]);
}
