namespace Cloudlift.Game.Map.Field;

/// What becomes of the dark bars when a scene begins or ends.
public enum LetterBoxCutsceneState
{
    /// They stay as they are, free for whatever comes next.
    DontChange,
    Show,
    Hide,
}
