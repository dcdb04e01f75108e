namespace Cloudlift.Game.Match3;

/// On both items of a combo.
public struct ComboComponent;
