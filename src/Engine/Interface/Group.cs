using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Interface;

/// Fades and switches off everything on this object and below it.
public sealed class Group : Component
{
    /// From 0, unseen, to 1.
    public float Opacity { get; set; } = 1;

    /// Without it the controls below still catch the pointer, but do nothing.
    public bool Interactable { get; set; } = true;

    /// Without it the pointer reaches what lies behind.
    public bool TakesPointer { get; set; } = true;

    /// Real time since when all of this has been there, for what comes between two presses. The second press of a double one is meant
    /// for what was there at the first: here it does nothing.
    public double Since { get; set; }

    /// Neither the opacity nor the switches of the groups above count here.
    public bool IgnoresParents { get; set; }

    protected override void TurnedOn() => Area.Of(Object).Restructured();
    protected override void TurnedOff() => Area.Of(Object).Restructured();
}
