namespace Cloudlift.Game.Match3;

/// The rules of Cloudlift: new Board(Rulebook.All, ...).
public static class Rulebook
{
    public static readonly BoardRules All = new(ItemSheets.Kinds, SystemOrder.Create);
}
