/*
 * Compares floats and vectors by absolute difference, axis by axis: 5 and 5.0005 match, while NaN
 * matches nothing, itself included.
 */
using System.Numerics;

namespace Cloudlift.Engine.Mathematics;

/// Equal for the eye.
public static class CompareHelper
{
    const float Tolerance = 0.001f;

    public static bool CompareFloat(float a, float b) => Math.Abs(a - b) < Tolerance;

    public static bool CompareVector(Vector3 a, Vector3 b) => CompareFloat(a.X, b.X) && CompareFloat(a.Y, b.Y) && CompareFloat(a.Z, b.Z);
}
