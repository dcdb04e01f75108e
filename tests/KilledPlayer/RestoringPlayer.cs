using Cloudlift.Engine.Assets;
using Cloudlift.Game;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Network;
using Cloudlift.Game.Saves;

namespace Cloudlift.KilledPlayer;

/// Takes one state after the other from the server, and a file with it, until it is killed.
public static class RestoringPlayer
{
    const int Entries = 300;
    const string FileKey = "assets/file.gz";

    public static void Play(Folder data, string server)
    {
        var (storage, preferences) = (new Storage(data, new Folder(AppContext.BaseDirectory)), new ProjectPreferences(new Preferences(), data));
        var downloads = new Downloads(new Connection(new GameConfig(preferences, server)), new Gate(data), new LoadingHelper(data, data)) { BaseLibUrl = $"{server}files" };
        var userData = new UserDataFromServer(storage, new LibraryImpl(), new CommandTimer());
        for (var number = 1; ; number++)
        {
            var index = downloads.Read($"{server}files/index.json").Result.Document;
            var file = downloads.Fetch(FileKey, FileEntry.Read(index[FileKey]));
            if (!userData.TryRestore(Json.Parse(StateOf(number))))
                throw new InvalidOperationException("A state was refused");
            while (!file.IsDone)
                Thread.Yield();
            if (number == 1)
                Console.WriteLine("playing");
        }
    }

    /// Everything in it tells which one it is.
    static string StateOf(int number)
    {
        var entries = string.Join(",", Enumerable.Range(100, Entries).Select(id => $$"""{"k": {{id}}, "v": {{number}}}"""));
        return $$"""
            {"m3level": {{number}}, "player": {"chapter": 1}, "seed": 1, "currentLevel": 1, "cnt": {{number}}, "groupId": 1,
             "inventory": [{{entries}}], "quests": [{{entries}}], "metaItems": [{{entries}}]}
            """;
    }
}
