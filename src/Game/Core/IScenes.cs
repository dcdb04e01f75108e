namespace Cloudlift.Game;

/// The way from one scene to another. Each replaces the present one at the end of the frame.
public interface IScenes
{
    /// From the first frame to the map.
    void Start();

    /// The map level that the player is on. They arrive by the entry point of this name, or stand where they were last.
    void Exploration(string entry = "");

    /// The game's name at night, until somebody wants to go on.
    void Title();

    /// The board, for the level of the running session.
    void Match3();
}
