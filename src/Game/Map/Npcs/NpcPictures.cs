using Cloudlift.Engine.Drawing;

namespace Cloudlift.Game.Map.Npcs;

/// How somebody can be seen. Not everybody can do everything: then they stand.
public enum NpcPose
{
    Stand, Blink, Talk, Wave, Work, Walk, Sit, Hold,

    // Only in scenes and pastimes.
    Nap, LookUp, Point, Pull, Push, Cheer, Shush, Reach, Tiptoe, Startled, Hug, Salute, Sleepwalk, Sink, Chew, Slide,
}

/// One person from the front and from behind, in every pose.
sealed class NpcPictures
{
    /// So far a walk of eight pictures takes them, so that no foot slides: the way their legs are made decides.
    static readonly Dictionary<string, float> strides = new()
    {
        ["mara"] = 0.5f, ["timo"] = 0.454f, ["otto"] = 0.33f, ["finn"] = 0.556f, ["agatha"] = 0.433f, ["rosa"] = 0.342f, ["nia"] = 0.48f,
    };

    /// As the pictures are called: "look_up" for LookUp.
    static readonly string[] names = [.. Enum.GetNames<NpcPose>().Select(name => string.Concat(name.Select((letter, i) =>
        (i > 0 && char.IsUpper(letter) ? "_" : "") + char.ToLowerInvariant(letter))))];

    readonly Sprite[][] front = new Sprite[names.Length][], away = new Sprite[names.Length][];

    public NpcPictures(Pictures pictures, string person)
    {
        Shadow = pictures[$"people/{person}_stand_shadow"];
        Stride = strides.GetValueOrDefault(person, 0.45f);
        for (var pose = 0; pose < names.Length; pose++)
        {
            front[pose] = Load(names[pose], "");
            away[pose] = Load(names[pose], "_away");
        }
        if (front[0].Length == 0)
            front[0] = [pictures[$"people/{person}_stand"]]; // says that it is missing

        // The first picture of a pose has no number, but walks are all numbered.
        Sprite[] Load(string pose, string view)
        {
            List<Sprite> series = [];
            for (var n = 1; Find($"{person}_{pose}{(n > 1 || pose == "walk" ? n : "")}{view}") is { } picture; n++)
                series.Add(picture);
            return [.. series];
        }

        Sprite? Find(string name) => pictures.Find($"people/{name}") ?? pictures.Find($"people_acting/{name}");
    }

    public IEnumerable<Texture> Textures => front.Concat(away).SelectMany(series => series).Select(picture => picture.Texture).Distinct();

    public Sprite Shadow { get; }
    public float Stride { get; }

    /// Of some poses there is only the front.
    public bool HasBack(NpcPose pose) => away[(int)pose].Length > 0 || front[(int)pose].Length == 0;

    public Sprite this[NpcPose pose, int picture, bool isAway]
    {
        get
        {
            var all = isAway ? away : front;
            var series = all[(int)pose] is { Length: > 0 } own ? own : all[0] is { Length: > 0 } standing ? standing : front[0];
            return series[picture % series.Length];
        }
    }

    /// As scenes call them: "look_up". False when nobody knows it.
    public static bool TryParse(string name, out NpcPose pose) => (pose = (NpcPose)Array.IndexOf(names, name)) >= 0;
}
