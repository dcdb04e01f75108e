/*
 * Creates an effect for each row of LevelFieldEffects, after noting PresetFieldEffectsInited in
 * the board's flags and before creating the entity of that type.
 */
namespace Cloudlift.Game.Match3.Levels;

/// What lies on the places themselves, such as carpet.
static class FieldEffectLoadController
{
    public static void ConvertFieldPlaceEffects(Board board, LevelXml level)
    {
        board.InitFlags.AddToCollection<PresetFieldEffectsInited>();
        foreach (var effect in level.LevelFieldEffects)
            board.Factory.ConvertFieldEffect(effect.ItemType, new Cell(effect.PosX, effect.PosY));
        board.World.Create(new PresetFieldEffectsInited());
    }
}
