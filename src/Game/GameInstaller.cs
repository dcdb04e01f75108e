using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Session;
using Cloudlift.Game.Windows;

namespace Cloudlift.Game;

/// Puts the whole game into a running stage, each subsystem after those it needs.
public static class GameInstaller
{
    public static void Install(Stage stage)
    {
        var process = stage.Container;
        var personalData = process.Get<Folder>();
        CoreInstaller.Install(process);
        SoundInstaller.Install(stage);
        StorageInstaller.Install(process, personalData);
        LibraryInstaller.Install(process, personalData);
        process.Get<ILibraryController>().LoadLibrary(ReadTables(process.Get<AssetStore>().Content));
        ModelInstaller.Install(process);
        stage.Keep(stage.Place(new SceneObject("GameInfoInstaller", new SavesEachFrame())));
        stage.Keep(stage.Place(SaveNotice.Build()));
        process.Bind<IScenes>(new GameScenes(stage));
        SessionInstaller.Install(stage);
    }

    static byte[] ReadTables(Folder content)
    {
        const string Tables = "lib/lib.json";
        try
        {
            return content.Read(Tables);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            throw new LibraryException("(document)", "", $"{content.Resolve(Tables)}, which comes with the game, can't be read; install the game anew. {failure.Message}", failure);
        }
    }

    /// Writes what changed outside of transactions once a frame, and closes the save with the game.
    sealed class SavesEachFrame : Component, ILateUpdated
    {
        [Inject] readonly ChangeSaver saver = null!;

        public void LateUpdate() => saver.Update();
        protected override void Destroyed() => saver.Dispose();
    }
}
