using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Session;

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
        process.Get<ILibraryController>().LoadLibrary(process.Get<AssetStore>().Content.Read("lib/lib.json"));
        ModelInstaller.Install(process);
        stage.Keep(stage.Place(new SceneObject("GameInfoInstaller", new SavesEachFrame())));
        process.Bind<IScenes>(new GameScenes(stage));
        SessionInstaller.Install(stage);
    }

    /// Writes what changed outside of transactions once a frame, and closes the save with the game.
    sealed class SavesEachFrame : Component, ILateUpdated
    {
        [Inject] readonly ChangeSaver saver = null!;

        public void LateUpdate() => saver.Update();
        protected override void Destroyed() => saver.Dispose();
    }
}
