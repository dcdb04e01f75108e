using System.Numerics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Map.Field;

/// What happens when somebody comes near a thing, and when they leave. A circle when it has a radius, else a box.
public sealed record AreaReaction
{
    public Vector2 Offset { get; init; }
    public float Radius { get; init; }
    public Vector2 Size { get; init; }

    /// Whose coming counts: an NPC's id, "main" for who leads the player's characters, "secondary" for who follows first.
    public string Npc { get; init; } = "main";

    public VisualAction[] OnEnter { get; init; } = [];
    public VisualAction[] OnExit { get; init; } = [];

    /// When the thing goes, after OnExit if they are still there.
    public VisualAction[] OnDestroy { get; init; } = [];

    public Outline Outline => Radius > 0 ? Outline.Circle(Offset, Radius) : Outline.Box(Offset, Size);
}

/// One thing that an area makes happen. Npc as above; Local is the key of what they say, for so many seconds, or until they leave.
public sealed record VisualAction(VisualAction.ActionType Type, string Npc = "main", string Local = "", float MindBubbleTime = 0, string Animation = "")
{
    public enum ActionType { None, ShowNpcBubble, HideNpcBubble, NpcAnimation, ObjectAnimation }
}
