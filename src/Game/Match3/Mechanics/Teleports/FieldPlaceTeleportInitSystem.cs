/*
 * Copies the entrance or exit component of each teleport end onto the field place at the same
 * cell, so that TeleportSystem can query places alone. It waits for both the field and the preset
 * teleports, and announces its own completion with a TeleportLinkToFieldPlacesInited entity.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Ties the ends of each teleport to the places under them: from then on the places are the ends.
public sealed class FieldPlaceTeleportInitSystem : BoardSystem
{
    const float Depth = 30;

    Query preset = null!, ends = null!;

    protected override void Created()
    {
        Require<FieldInited>();
        preset = Require<PresetTeleportsInited>();
        // Places are left out because they receive these same components below and would otherwise
        // count as ends themselves.
        ends = Find(Match.All<PositionComponent>().Any<TelePortInComponent, TelePortOutComponent>().None<FieldPlaceComponent>());
    }

    protected override void Update(float delta)
    {
        foreach (var end in ends)
        {
            var cell = World.Get<PositionComponent>(end).Position;
            var place = Board.Places[cell];
            // An end with no place under it is skipped whole: it gets no world position either.
            if (place.IsNull)
                continue;
            if (World.TryGet<TelePortInComponent>(end, out var entrance))
                World.Add(place, entrance);
            else
                World.Add(place, World.Get<TelePortOutComponent>(end));
            World.Add(end, new WorldPositionComponent(Board.Positions.GetCellCenterPosition(cell, Depth)));
        }
        World.Create(new TeleportLinkToFieldPlacesInited());
        World.Destroy(preset);
    }
}
