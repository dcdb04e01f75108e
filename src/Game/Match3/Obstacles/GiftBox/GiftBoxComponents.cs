using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// From Min to Max items of one kind that wait in a box; an entity of its own.
/// <param name="Radius">how far they fly, as long as there is room</param>
public record struct GiftBoxDropComponent(Entity Box, int Radius, int Min, int Max, VisualTags Kind);
