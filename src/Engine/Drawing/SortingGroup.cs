using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Drawing;

/// Everything below its object is drawn in one go, at the group's own layer, order and depth: the parts of a person
/// never mix with those of the next one. Inside, parts are sorted as everywhere. Of groups within groups the outermost counts.
public sealed class SortingGroup : Component
{
    public SortingLayer SortingLayer { get; set; } = SortingLayer.Default;
    public int SortingOrder { get; set; }
}
