using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Tests;

public sealed class AssetStoreTests : IDisposable
{
    readonly TestFolder content = new();
    readonly HeadlessHost game;

    public AssetStoreTests()
    {
        content.Folder.Write("levels/12.xml", "<LevelXml/>");
        game = new HeadlessHost(content: content.Folder);
    }

    public void Dispose()
    {
        game.Dispose();
        content.Dispose();
    }

    [Fact]
    public void A_file_is_answered_with_the_next_frame_and_at_once_while_somebody_holds_it()
    {
        Resource<string>? first = null, second = null;
        game.Assets.Load<string>("levels/12.xml", r => first = r);
        Assert.Null(first);
        Assert.False(game.Assets.IsIdle);
        game.Step();
        Assert.Equal("<LevelXml/>", first!.Instance);
        Assert.True(game.Assets.IsIdle);

        game.Assets.Load<string>("levels/12.xml", r => second = r);
        Assert.Same(first.Instance, second!.Instance);
        first.Dispose();
        Assert.Null(first.Instance);
        Assert.Equal("<LevelXml/>", second);
    }

    [Theory]
    [InlineData("levels/13.xml")]
    [InlineData("levels/../../secret.txt")]
    [InlineData("/etc/hostname")]
    public void What_is_missing_or_outside_comes_back_empty_and_is_named_once(string address)
    {
        using var log = Log.Capture();
        var answers = 0;
        for (var i = 0; i < 2; i++)
        {
            game.Assets.Load<string>(address, r => { Assert.Null(r.Instance); answers++; });
            game.Step();
        }
        Assert.Equal(2, answers);
        Assert.Contains(address, Assert.Single(log.Errors));
    }

    [Fact]
    public void An_answer_that_fails_is_logged_and_the_others_still_come()
    {
        using var log = Log.Capture();
        var came = false;
        game.Assets.Load<string>("levels/12.xml", _ => throw new InvalidOperationException("oops"));
        game.Assets.Load<byte[]>("levels/12.xml", _ => came = true);
        game.Step();
        Assert.True(came);
        Assert.Contains("12.xml", Assert.Single(log.Errors));
    }

    sealed class Lamp : Component { [Inject] public readonly Stage? Found = null; }

    [Fact]
    public void Instances_are_injected_stand_below_their_parent_and_go_with_their_handle()
    {
        var room = game.Stage.Place(new SceneObject("Room"));
        game.Assets.Catalogue.Add("Lamp.prefab", () => new SceneObject("Lamp", new Lamp()));
        Resource<SceneObject>? lamp = null;
        game.Assets.Instantiate("Lamp.prefab", room, r => lamp = r);
        Assert.Same(room, lamp!.Instance!.Parent);
        Assert.NotNull(lamp.Instance.Need<Lamp>().Found);
        lamp.Dispose();
        game.Step();
        Assert.Empty(room.Children);
        using var log = Log.Capture();
        game.Assets.Instantiate("Torch.prefab", room, r => Assert.Null(r.Instance));
        Assert.Contains("Torch.prefab", Assert.Single(log.Errors));
    }
}
