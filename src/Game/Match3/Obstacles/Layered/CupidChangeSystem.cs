/*
 * Lets CupidItemComponent obstacles take hits again after losing a layer.
 */
namespace Cloudlift.Game.Match3;

public sealed class CupidChangeSystem : BaseItemChangeSystem<CupidItemComponent>;
