using Cloudlift.Engine.Drawing;

namespace Cloudlift.Game.Map.Npcs;

/// One person from the front and from behind, in every pose.
sealed class NpcPictures
{
    /// So far a walk of eight pictures takes them, so that no foot slides: the way their legs are made decides.
    static readonly Dictionary<string, float> strides = new()
    {
        ["mara"] = 0.5f, ["timo"] = 0.454f, ["otto"] = 0.33f, ["finn"] = 0.556f, ["agatha"] = 0.433f, ["rosa"] = 0.342f, ["nia"] = 0.48f,
    };

    static readonly (string Name, int Count)[] poses = [("stand", 2), ("blink", 1), ("talk", 2), ("wave", 2), ("work", 2), ("walk", 8), ("sit", 1)];

    readonly Sprite[][] front, away;

    public NpcPictures(Pictures pictures, string person)
    {
        (front, away) = (Load(""), Load("_away"));
        Shadow = pictures[$"people/{person}_stand_shadow"];
        Stride = strides.GetValueOrDefault(person, 0.45f);

        // The first picture of a pose has no number, but walks are all numbered. One sits looking at the eye, if at all.
        Sprite[][] Load(string view) => [.. poses.Select(pose => pose.Name == "sit"
            ? [pictures.Find($"people/{person}_sit") ?? pictures[$"people/{person}_stand"]]
            : Enumerable.Range(1, pose.Count).Select(n => pictures[$"people/{person}_{pose.Name}{(n > 1 || pose.Count > 2 ? n : "")}{view}"]).ToArray())];
    }

    public Sprite Shadow { get; }
    public float Stride { get; }

    public Sprite this[NpcPose pose, int picture, bool isAway]
    {
        get
        {
            var series = (isAway ? away : front)[(int)pose];
            return series[picture % series.Length];
        }
    }
}
