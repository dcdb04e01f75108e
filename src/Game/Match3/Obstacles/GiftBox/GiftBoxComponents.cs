namespace Cloudlift.Game.Match3;

/// The box's number and how far its gifts fly; on the box and on each of its drops.
public record struct GiftBoxIdComponent(int Id, int Radius);
/// From Min to Max items of one kind; on the drop's own entity, and copied to each cell chosen for it.
public record struct GiftBoxDropComponent(int Min, int Max, int TagInt);
/// The box has let go of its gifts, or the drop has been placed.
public struct GiftBoxDirtyComponent;

/// An item or place chosen for a gift.
public struct GiftBoxDropRootComponent;
public struct GiftBoxBolideComponent;
/// On the flying gift: about to land. On its target: the old item goes.
public struct GiftBoxDropArrivedComponent;
/// On the flying gift: landed. On its target: the gift can be placed. On a drop: its box is open.
public struct GiftBoxDropReadyComponent;
