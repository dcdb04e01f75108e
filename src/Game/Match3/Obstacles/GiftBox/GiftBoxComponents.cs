namespace Cloudlift.Game.Match3;

/// The box's number and how far its gifts fly; on the box and on each of its drops.
public record struct GiftBoxIdComponent(int Id, int Radius);
/// From Min to Max items of one kind; an entity of its own.
public record struct GiftBoxDropComponent(int Min, int Max, int TagInt);
/// The drop's box is open.
public struct GiftBoxDropReadyComponent;
/// The box has let go of its drops, or the drop has been sent.
public struct GiftBoxDirtyComponent;
