/*
 * Clears NeedItemChangeComponent from boxes through BaseItemChangeSystem, adding no reaction.
 */
namespace Cloudlift.Game.Match3;

public sealed class BoxChangeSystem : BaseItemChangeSystem<BoxItemComponent>;
