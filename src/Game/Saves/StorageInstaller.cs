using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Injection;

namespace Cloudlift.Game.Saves;

/// Offers the save database to the whole process, and what saves it: somebody must call the
/// ChangeSaver's Update at the end of each frame and dispose of it when the game ends.
///
/// The player model builds its tables on it: new InventoryStorage(storage), then Fill.
public static class StorageInstaller
{
    public static void Install(Container process, Folder personalData)
    {
        var storage = new Storage(personalData, program: new Folder(AppContext.BaseDirectory));
        process.Bind(storage);
        process.Bind(new ChangeSaver(storage));
    }
}
