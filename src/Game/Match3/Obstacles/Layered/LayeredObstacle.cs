using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// The sheet of an obstacle that loses a layer with each hit and goes with the last. It brings the systems for this along.
abstract class LayeredObstacle(VisualTags tag, ComponentType type) : ItemKind(tag, type)
{
    /// Makes the steps of a frame, each for its place in SystemOrder.cs.
    public abstract BoardSystem FrameGoal();
    public abstract BoardSystem Change();
    public abstract BoardSystem Collect();
}

/// <typeparam name="TComponent">marks an entity as this kind</typeparam>
sealed class LayeredObstacle<TComponent> : LayeredObstacle
{
    public LayeredObstacle(VisualTags tag) : base(tag, ComponentType.Of<TComponent>())
    {
        Group = ItemTraits.Obstacle;
        Layers = DocumentLayer.ToLose;
    }

    public override BoardSystem FrameGoal() => new MultipleGoalBaseSystem<TComponent>();
    public override BoardSystem Change() => new BaseItemChangeSystem<TComponent>();
    public override BoardSystem Collect() => new ObstacleBaseCollectSystem<TComponent>();
}
