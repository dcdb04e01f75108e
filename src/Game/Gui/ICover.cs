using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Gui;

/// Lies over the whole game for a while: the first picture, or the curtain between two scenes.
public interface ICover
{
    /// One sees more of it than of what lies below.
    bool IsClosed { get; }

    /// What changes now is seen by nobody.
    static bool IsOver(Stage stage) => stage.FindAll<ICover>().Exists(cover => cover.IsClosed);
}
