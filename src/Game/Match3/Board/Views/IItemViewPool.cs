using System.Numerics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Lends out item views.
public interface IItemViewPool
{
    /// Binds a view to the entity, which carries it from now on as its <see cref="IItemView"/>.
    /// Null when there is no picture of the kind. The layer is the number of layers, or the variant of a fresco.
    IItemView? GetItemFromPool(VisualTags tag, Vector3 position, Entity entity, int layer);
}
