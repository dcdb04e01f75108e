using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// One of the four cells of a large obstacle. It goes together with it.
public record struct LargeItemPartComponent(Entity Item);
