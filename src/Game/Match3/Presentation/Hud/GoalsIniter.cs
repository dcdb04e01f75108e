using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Game.Match3;

/// Gives each goal of the level its slot, and hides the others.
public sealed class GoalsIniter(SceneObject[] goals) : Component
{
    [Inject] readonly Pictures pictures = null!;
    [Inject(Optional = true)] readonly IFinite? loader = null;

    protected override void Created()
    {
        foreach (var slot in goals)
            slot.Active = false;
        if (loader != null)
            loader.OnLoadFinish += () => Init(loader.XmlLevel);
    }

    /// In the order of the level's goals.
    public void Init(LevelXml level)
    {
        if (level.LevelGoals.Count > goals.Length)
            Log.Error($"The level has {level.LevelGoals.Count} goals, but only {goals.Length} can be shown");
        for (var i = 0; i < goals.Length; i++)
        {
            goals[i].Active = i < level.LevelGoals.Count;
            if (goals[i].Active)
                goals[i].Need<MissionGoalViewController>().Show(pictures[ItemKinds.Of(level.LevelGoals[i].ItemType).IconPicture], level.LevelGoals[i].Count);
        }
    }
}
