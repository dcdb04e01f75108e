using System.Numerics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.Screen;

/// Something heavy moves. The camera ends where it was.
public sealed class CameraShake : Component
{
    [Inject] readonly CameraController cameraController = null!;
    [Inject] readonly ExplorationSettings settings = null!;

    public IEnumerator<Wait> Shake(CameraShakeActionData data)
    {
        var preset = data.ShakePower switch
        {
            CameraShakeActionData.Power.High => settings.Camera.ShakeSettings.High,
            CameraShakeActionData.Power.Medium => settings.Camera.ShakeSettings.Medium,
            _ => settings.Camera.ShakeSettings.Low,
        };
        var (place, random) = (cameraController.CameraPosition, new Random(Time.Frame));
        for (var passed = 0f; passed < data.Time; passed += Time.Delta)
        {
            var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
            var power = MathF.Sqrt(random.NextSingle()) * preset.Power * preset.ActivityOverTime.Evaluate(passed / data.Time);
            cameraController.JumpToPosition(place + new Vector2(cos, sin) * power);
            yield return Wait.Frame;
        }
        cameraController.JumpToPosition(place);
    }
}
