using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// From a kind to the components that stand for it, and back.
public static class TagsToTypeHelper
{
    /// Null, with an error, for a kind that is no entity of its own.
    public static ComponentType? GetTypeByTag(this ItemKinds kinds, VisualTags tag)
    {
        if (kinds.Of(tag).Type is { } type)
            return type;
        Log.Error($"[TagsToTypeHelper] No type for tag : {tag}. Returned NULL");
        return null;
    }

    /// None, with an error, for a component that marks no kind.
    public static VisualTags GetTagByType(this ItemKinds kinds, ComponentType type)
    {
        if (kinds.Of(type) is { } kind)
            return kind.Tag;
        Log.Error($"[TagsToTypeHelper] No type for tag : {type.Name}. Returned NULL");
        return VisualTags.None;
    }

    /// How planes choose the kind when it is a goal.
    public static ComponentType[] GetBehaviour(this ItemKinds kinds, VisualTags tag) => kinds.Of(tag).PlaneTarget;

    public static void SetBehavioursEntity(this ItemKinds kinds, World world, Entity entity, VisualTags tag)
    {
        foreach (var type in kinds.GetBehaviour(tag))
            world.Add(entity, type);
    }

    /// The picture of a goal of this kind, null when it has none.
    public static string? GetSpriteName(this ItemKinds kinds, VisualTags tag) => kinds.Of(tag).Icon;

    /// Fills the list with the kinds of the open goals that carry a behaviour, in the order of the goals.
    public static void GetGoalsTags<TBehaviour>(World world, List<VisualTags> tags)
    {
        tags.Clear();
        foreach (var goal in world.Query<TBehaviour, MissionGoalComponent, MissionGoalActive, TagDataComponent>())
            tags.Add(world.Get<TagDataComponent>(goal).VisualTag);
    }

    /// The same as their kind components.
    public static void GetGoalsTypes<TBehaviour>(this ItemKinds kinds, World world, List<ComponentType> types)
    {
        types.Clear();
        foreach (var goal in world.Query<TBehaviour, MissionGoalComponent, MissionGoalActive, TagDataComponent>())
            if (kinds.GetTypeByTag(world.Get<TagDataComponent>(goal).VisualTag) is { } type)
                types.Add(type);
    }
}
