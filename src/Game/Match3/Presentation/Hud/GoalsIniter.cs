/*
 * Fills the goals panel once the level has loaded. All slots are hidden at creation; then Init
 * turns on one for each goal and gives it icon and starting count. Slot i takes goal i, the same
 * index by which goal changes and flights find their slot later.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;

namespace Cloudlift.Game.Match3;

/// Gives each goal of the level its slot, and hides the others. Above them stands the number of the session's level.
public sealed class GoalsIniter(SceneObject[] goals, SceneObject heading) : Component
{
    [Inject] readonly IResourceManager resourceManager = null!;
    [Inject] readonly Board board = null!;
    [Inject(Optional = true)] readonly IFinite? loader = null;
    [Inject(Optional = true)] readonly ILevelSession? session = null;

    protected override void Created()
    {
        foreach (var slot in goals)
            slot.Active = false;
        // Without a loader the slots stay hidden until Init is called from elsewhere.
        if (loader != null)
            loader.OnLoadFinish += () => Init(loader.XmlLevel);
    }

    /// In the order of the level's goals.
    public void Init(LevelXml level)
    {
        // Without a session, or with a MissionId of 0 or less, the heading keeps the text it was
        // built with.
        if (session is { MissionId: > 0 and var number })
        {
            var text = heading.Need<LocalizationLabel>();
            text.Ident = "LEVEL_NUMBER";
            text.SetParameter($"{number}");
        }
        if (level.LevelGoals.Count > goals.Length)
            Log.Error($"The level has {level.LevelGoals.Count} goals, but only {goals.Length} can be shown");
        // The loop runs over the slots, not the goals: with three slots and four goals the fourth
        // is only logged, and with two goals the third slot stays hidden.
        for (var i = 0; i < goals.Length; i++)
        {
            goals[i].Active = i < level.LevelGoals.Count;
            if (!goals[i].Active)
                continue;
            var (slot, goal) = (goals[i].Need<MissionGoalViewController>(), level.LevelGoals[i]);
            resourceManager.LoadFieldItemSprite(board.Kinds.Of(goal.ItemType).Icon!, slot.Icon.Need<Picture>().Show);
            slot.Show(goal.Count);
        }
    }
}
