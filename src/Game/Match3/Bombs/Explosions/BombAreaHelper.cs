/*
 * Holds the shapes of the explosions and ties each to the component that sets it off. Combos
 * choose a shape by the component they add: ComboBombComponent, for one, leads to ComboBombArea.
 * The shapes must stay above CaseDictionary, because static fields are set in the order of the
 * text and the list would otherwise take them unset.
 */
using Cloudlift.Engine.Entities;
using static Cloudlift.Engine.Entities.ComponentType;

namespace Cloudlift.Game.Match3;

/// Which explosion hits which cells.
public static class BombAreaHelper
{
    /// <summary>
    /// Each shape is a square with an odd side, 1, 3, 5 or 7, so it has a middle cell.
    /// </summary>
    public static readonly BombArea
        PointBombArea = new(0.1f, "1"),
        PlaneArea = new(0.2f,
            "0 2 0",
            "2 1 2",
            "0 2 0"),
        PlaneComboArea = new(0.2f,
            "2 2 2",
            "2 1 2",
            "2 2 2"),
        Bomb5Area = new(0.18f,
            "0 3 3 3 0",
            "3 2 2 2 3",
            "3 2 1 2 3",
            "3 2 2 2 3",
            "0 3 3 3 0"),
        ComboBombArea = new(0.18f,
            "0 0 3 3 3 0 0",
            "0 3 2 2 2 3 0",
            "3 2 2 1 2 2 3",
            "3 2 1 1 1 2 3",
            "3 2 2 1 2 2 3",
            "0 3 2 2 2 3 0",
            "0 0 3 3 3 0 0");

    /// What explodes, in the order in which explosions of one frame are carried out.
    public static readonly IReadOnlyList<(ComponentType Kind, BombArea Area)> CaseDictionary =
    [
        (Of<PointBombComponent>(), PointBombArea),
        (Of<RocketExplodedComponent>(), PointBombArea),
        (Of<Bomb5ItemComponent>(), Bomb5Area),
        (Of<PlaneExplodedComponent>(), PlaneArea),
        (Of<PlaneComboExplodedComponent>(), PlaneComboArea),
        (Of<ComboBombComponent>(), ComboBombArea),
    ];
}
