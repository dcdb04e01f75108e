using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Interface;

/// Shows what lies below this object only within its area, and lets the pointer reach it only there.
public sealed class Mask : Component
{
    protected override void TurnedOn() => Area.Of(Object).Restructured();
    protected override void TurnedOff() => Area.Of(Object).Restructured();
}
