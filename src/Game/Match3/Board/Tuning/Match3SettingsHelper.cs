using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Match3;

/// The board's times, speeds and distances: the table from the tuning file, and what holds where the file says nothing.
public sealed class Match3SettingsHelper
{
    /// In seconds, world units and parts of full size.
    public static readonly IReadOnlyDictionary<M3Setting, float> DefaultParams = new Dictionary<M3Setting, float>
    {
        [M3Setting.DropDownSpeed] = 8,
        [M3Setting.AutocollectOnSwipe] = 0.1f,
        [M3Setting.CookieDropFactor] = 1.5f,
        [M3Setting.DonutDropFactor] = 1.5f,
        [M3Setting.SimpleDropFactor] = 1.5f,
        [M3Setting.SwipeSpeed] = 1,
        [M3Setting.FieldItemScale] = 0.9f,
        [M3Setting.AutoCollectEffectDelay] = 0.2f,
        [M3Setting.AutoCollectJellyDelay] = 0.05f,
        [M3Setting.DelayHorizontalSpawn] = 0.05f,
        [M3Setting.DelayVerticalSpawn] = 0.1f,
        [M3Setting.RocketRainbowComboDelay] = 0.05f,
        [M3Setting.CollectDelayShort] = 0.05f,
        [M3Setting.CollectDelayMinimal] = 0.01f,
        [M3Setting.CollectCoolDownDelay] = 0.2f,
        [M3Setting.ScaleSpeedOnCollect] = 4,
        [M3Setting.BoxAreaDelay] = 0.05f,
        [M3Setting.CookieAreaDelay] = 0.05f,
        [M3Setting.HintIdleTime] = 3,
        [M3Setting.HintRotationSpeed] = 0.15f,
        [M3Setting.HintRotationAngle] = 0.1f,
        [M3Setting.HintScaleSpeed] = 0.9f,
        [M3Setting.MoveSearchIdleTime] = 0.2f,
        [M3Setting.ShuffleDelay] = 2,
        [M3Setting.TeleportingScaleSpeed] = 5,
        [M3Setting.DoubleTouchClickTime] = 0.4f,
        [M3Setting.DoubleTouchDelay] = 0.01f,
        [M3Setting.MatchingMarkDelay] = 0.1f,
        [M3Setting.RocketBolideCollectDelay] = 0.05f,
        [M3Setting.RainbowCollectDelay] = 0.05f,
        [M3Setting.PlaneBolideMoveSpeed] = 5,
        [M3Setting.RocketBolideMoveSpeed] = 10,
        [M3Setting.AfterSpawnDelay] = 0.3f,
        [M3Setting.GlovesMoveSpeed] = 8,
        [M3Setting.MultipleFieldCameraModifier] = 7,
        [M3Setting.DropDownStartSpeed] = 0,
        [M3Setting.DropDownAcceleration] = 9.8f,
        [M3Setting.DropDownMaxSpeed] = 8,
    };

    readonly Dictionary<M3Setting, float> allTimings = [];

    /// Raised after each fill, once the collect delays are up to date. Systems read again in BoardSystem.ReadSettings.
    public event Action? OnParamsUpdated;

    public CollectComponentsHelper CollectDelays { get; } = new();

    /// The value; with a warning where the table lacks it, the built-in default or 0.
    public float GetParam(M3Setting setting)
    {
        if (allTimings.TryGetValue(setting, out var value))
            return value;
        Log.Warning($"Failed to get param value for '{setting}', set to 0.");
        return DefaultParams.GetValueOrDefault(setting);
    }

    /// The value, or the caller's own default without a word.
    public float GetParam(M3Setting setting, float otherwise) => allTimings.GetValueOrDefault(setting, otherwise);

    /// Replaces the whole table. A setting named twice keeps the later value.
    public void FillSettingsData(IEnumerable<KeyValuePair<M3Setting, float>> values)
    {
        allTimings.Clear();
        foreach (var (setting, value) in values)
            allTimings[setting] = value;
        CollectDelays.Read(this);
        OnParamsUpdated?.Invoke();
    }
}
