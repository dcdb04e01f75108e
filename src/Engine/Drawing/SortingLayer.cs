namespace Cloudlift.Engine.Drawing;

/// The coarsest step of the drawing order; a game keeps its own table of them. Lower places lie further back.
public readonly record struct SortingLayer(short Place, string Name)
{
    public static readonly SortingLayer Default = new(0, "Default");

    public override string ToString() => Name;
}

/// Which cameras see a thing: both must share a bit.
public readonly record struct LayerMask(uint Bits)
{
    public static readonly LayerMask Default = new(1);
    public static readonly LayerMask Everything = new(uint.MaxValue);
    public static readonly LayerMask Nothing = new(0);

    public bool Meets(LayerMask other) => (Bits & other.Bits) != 0;

    public static LayerMask operator &(LayerMask a, LayerMask b) => new(a.Bits & b.Bits);
    public static LayerMask operator ~(LayerMask a) => new(~a.Bits);
}
