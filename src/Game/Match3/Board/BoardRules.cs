namespace Cloudlift.Game.Match3;

/// What boards are played by. The board itself knows no mechanic: all of them are handed in with this.
/// <param name="Kinds">everything that can lie on a cell</param>
/// <param name="Systems">makes the steps of a frame, in their order</param>
public sealed record BoardRules(ItemKinds Kinds, Func<BoardSystem[]> Systems);
