namespace Cloudlift.Game.Map.Npcs;

/// What everybody on the map can do, by the names that the tables use.
public static class StandardAnimations
{
    public const string Idle = "Idle", Idle1 = "Idle1", Walk = "Walk", Run = "Run", StartTalk = "StartTalk", InteractionLow = "InteractionLow",
        InteractionHigh = "InteractionHigh", InteractionMachete = "InteractionMachete",
        BackpackBounce = "BackpackBounce", NoAction = "NoAction", Sit = "Sit", HoldOn = "HoldOn", Nap = "Nap";

    /// The pictures it is shown with, each for so long; without a time of its own it goes on until something else begins.
    /// A strike is felt: somebody who works stretches and ducks with it.
    public sealed record Motion(string Name, NpcPose Pose, float EachPicture = 0, float Seconds = float.PositiveInfinity, float Strike = 0, string Sound = "")
    {
        public bool IsLooping => float.IsPositiveInfinity(Seconds);
    }

    static readonly Dictionary<string, Motion> motions = new Motion[]
    {
        new(Idle, NpcPose.Stand, Seconds: 0), // who only stands there is free for anything
        new(Idle1, NpcPose.Talk, 0.22f),
        new(Walk, NpcPose.Walk),
        new(Run, NpcPose.Walk),
        new(StartTalk, NpcPose.Talk, 0.16f, 1.1f, 0.02f),
        new(InteractionLow, NpcPose.Work, 0.15f, 0.9f, 0.05f, "Gather"),
        new(InteractionHigh, NpcPose.Work, 0.2f, 1.6f, 0.07f, "Hammer"),
        new(InteractionMachete, NpcPose.Work, 0.13f, 1.2f, 0.08f, "Chop"),
        new(BackpackBounce, NpcPose.Wave, 0.16f, 1, 0.05f),
        new(Sit, NpcPose.Sit, Seconds: 11),
        new(HoldOn, NpcPose.Hold),
        new(Nap, NpcPose.Nap),
        new(NoAction, NpcPose.Stand, Seconds: 0),
    }.ToDictionary(motion => motion.Name);

    public static IEnumerable<string> Names => motions.Keys;

    public static Motion? Find(string name) => motions.GetValueOrDefault(name);
}
