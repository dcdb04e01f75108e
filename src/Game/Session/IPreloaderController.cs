namespace Cloudlift.Game.Session;

/// The curtain between two scenes. It closes, changes the scene, and opens as soon as the new one is ready.
public interface IPreloaderController
{
    /// The map is to be seen again, or a curtain that was only half closed has gone.
    event Action? OnPreloadToMapEnd;

    /// It covers the screen, or is on its way.
    bool IsPreloaderActive { get; }

    /// The next scene is not ready: once it is, the curtain begins to open.
    bool IsSceneHidden { get; }

    /// To the board. Before the player has decided it only peeps in from the sides, and no scene changes.
    void PreloadToM3(int missionId, bool isFull);

    /// To the map level that the player is on, by the entry point of this name.
    void PreloadToMap(string entry = "");

    /// The player has thought better of it: away with the half curtain.
    void ClosePreloader();
}
