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

    /// Neither the opacity nor the switches of the groups above count here.
    public bool IgnoresParents { get; set; }

    protected override void TurnedOn() => Area.Of(Object).Restructured();
    protected override void TurnedOff() => Area.Of(Object).Restructured();
}
