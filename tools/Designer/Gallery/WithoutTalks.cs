using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;

namespace Cloudlift.Gallery;

/// Closes every window of the scene at once, so that a page of the map shows the map and not how its story begins.
sealed class WithoutTalks : Component, IUpdated
{
    double quietSince;

    /// Half a second without any window: the story has nothing more to say.
    public IEnumerator<Wait> UntilQuiet()
    {
        quietSince = Time.Now;
        yield return Wait.Until(() => Time.Now - quietSince > 0.5);
    }

    void IUpdated.Update()
    {
        if (Stage.Find<Dialog>() is null)
            return;
        foreach (var window in Stage.Find("Windows")!.CollectBelow<Dialog>())
        {
            window.CloseImmediate();
            quietSince = Time.Now;
        }
    }
}
