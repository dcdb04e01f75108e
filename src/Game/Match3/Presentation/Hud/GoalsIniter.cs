using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Game.Match3;

/// Gives each goal of the level its slot, and hides the others.
public sealed class GoalsIniter(SceneObject[] goals) : Component
{
    [Inject] readonly IResourceManager resourceManager = null!;
    [Inject(Optional = true)] readonly IFinite? loader = null;

    readonly List<Resource<Sprite>> resources = [];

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
            var slot = goals[i];
            slot.Active = false;
            if (i >= level.LevelGoals.Count)
                continue;
            var goal = level.LevelGoals[i];
            resourceManager.LoadFieldItemSprite(ItemKinds.Of(goal.ItemType).Icon ?? "", loaded =>
            {
                resources.Add(loaded);
                if (!slot.IsAlive)
                    return;
                slot.Active = true;
                slot.Need<MissionGoalViewController>().Show(loaded.Instance, goal.Count);
            });
        }
    }

    protected override void Destroyed()
    {
        foreach (var held in resources)
            held.Dispose();
    }
}
