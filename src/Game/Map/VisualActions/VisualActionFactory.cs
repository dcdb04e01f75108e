using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Map.VisualActions;

public static class VisualActionFactory
{
    /// Plays every kind of action; each file here knows some of them.
    public static SceneObject Create(VisualActionsController visualActions) => new("VisualActions",
        visualActions, new SceneVisuals(), new MapObjectVisuals(), new NpcVisuals(), new SpeechVisuals(), new RewardVisuals(), new QuestVisuals(),
        new CameraVisuals(), new TravelVisuals(), new WindowVisuals(), new MusicVisuals());
}
