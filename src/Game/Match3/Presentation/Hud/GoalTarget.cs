using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// Where collected things fly to.
public interface IGoalTarget
{
    /// The slot of a goal by its place in the level's list.
    MissionGoalViewController? GetTarget(int goalIndex);

    /// The panel with all slots.
    SceneObject GetRoot();
}

/// The goals panel.
public sealed class GoalTarget(SceneObject[] slots) : Component, IGoalTarget, IInstaller
{
    public void Install(Container container) => container.Bind<IGoalTarget>(this);

    public MissionGoalViewController? GetTarget(int goalIndex)
    {
        foreach (var slot in slots)
            if (slot.Active && slot.Get<MissionGoalViewController>() is { } view && view.GoalIndex == goalIndex)
                return view;
        return null;
    }

    public SceneObject GetRoot() => Object;
}
