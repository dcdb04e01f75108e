using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Hosting;

namespace Cloudlift.Game.Tests.Core;

/// With the game's own content.
public sealed class ResourceManagerTests : IDisposable
{
    readonly HeadlessHost game = new();
    readonly IResourceManager resources;

    public ResourceManagerTests()
    {
        CoreInstaller.Install(game.Stage.Container);
        resources = game.Stage.Container.Get<IResourceManager>();
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void Every_kind_of_asset_has_its_own_address() =>
        Assert.Equal(39, Enum.GetValues<AssetType>().Select(AssetFolders.AddressOf).Distinct().Count());

    [Fact]
    public void Kinds_and_names_become_addresses()
    {
        var asked = new List<string>();
        void Note<T>(Engine.Assets.Resource<T> found) where T : class => asked.Add(found.Address);
        using var log = Log.Capture();
        resources.LoadCollectionArtifact(7, Note, shadow: true);
        resources.LoadCollectionPuzzle(3, 2, Note);
        resources.LoadCollectionFullPuzzle(3, Note);
        resources.LoadPortrait("NPC_mara_sad", 4, Note);
        resources.LoadPortrait("NPC_fox", 4, Note);
        resources.LoadTaskIcon("shovel", 2, Note);
        resources.LoadEventBadge(5, Note);
        resources.LoadDialog("PauseWindow", Note);
        resources.LoadOnceAudioAsset("Chop", Note);
        Assert.Equal(
        [
            "Gui/Collections/Artifacts/ARTIFACT_7_SHADOW.png[ARTIFACT_7_SHADOW]",
            "Gui/Collections/Scrolls/puzzle_ep3.png[puzzle_ep3_2]",
            "Gui/Collections/Scrolls/puzzle_ep3.png[puzzle_ep3]",
            "Gui/Portraits/NPC_mara_sad.png[NPC_mara_sad]",
            "Gui/PortraitsEp4/NPC_fox.png[NPC_fox]",
            "Ep2_TaskIcons/shovel.png[shovel]",
            "Events/5/Badge.prefab",
            "Gui/Dialogs/PauseWindow.prefab",
            "Sound/OnceAudio/Chop.asset",
        ], asked);
    }

    [Fact]
    public void Pictures_and_levels_of_the_game_are_found()
    {
        Sprite? chip = null;
        resources.LoadFieldItemSprite("chip_red", found => chip = found);
        Assert.Equal("chip_red", chip!.Name);
        resources.LoadItemIcon("gold", found => chip = found);
        Assert.Equal("gold", chip!.Name);

        var test = Directory.GetFiles(game.Assets.Content.Resolve("levels/tests"), "*.xml").Select(Path.GetFileNameWithoutExtension).First()!;
        string? level = null;
        resources.LoadM3Level(test, debugLevel: true, text => level = text);
        Assert.False(resources.IsIdle);
        game.Step();
        Assert.Contains("<LevelXml", level);
    }
}
