namespace Cloudlift.Engine.Drawing.Particles;

/// Any value from the lower to the upper one.
public readonly record struct Between(float Min, float Max)
{
    public static implicit operator Between(float value) => new(value, value);
    public static implicit operator Between((float Min, float Max) values) => new(values.Min, values.Max);

    public float Pick(Random random) => Min == Max ? Min : Min + (Max - Min) * random.NextSingle();
}
