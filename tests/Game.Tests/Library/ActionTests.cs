using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Tests.Library;

public class ActionTests
{
    [Fact]
    public void Parameters_become_plain_values()
    {
        var action = Assert.Single(ActionReader.ReadActions(Json.Parse("""
            [{"name": "talk", "params": {
              "id": 5, "delay": 0.5, "big": 3000000000, "who": "Mara", "skip": true, "list": [1, null], "sub": {"a": null}, "none": null, "": 1
            }}]
            """)));
        Assert.Equal("talk", action.Name);
        Assert.Equal(["id", "delay", "big", "who", "skip", "list", "sub"], action.Params.Keys);
        Assert.Equal<object?>([5, 0.5f, 3e9f, "Mara", true], action.Params.Values.Take(5));
        Assert.Equal([1, null], (object?[])action.Params["list"]!);
        Assert.Null(((Dictionary<string, object?>)action.Params["sub"]!)["a"]);
    }

    [Theory]
    [InlineData("""{"name": "part", "actions": [{"name": "a"}], "anim": {"object": "Mara", "track": "open", "mode": "fast"}}""", "hold", 1)]
    [InlineData("""{"name": "part", "anim": {"object": "Mara", "track": "open", "mode": "loop"}}""", "loop", 0)]
    [InlineData("""{"name": "part", "params": {"actions": 5}}""", null, 0)]
    public void A_part_groups_actions_and_may_play_a_timeline(string json, string? mode, int nested)
    {
        using var log = Log.Capture();
        var part = ActionReader.ReadAction(Json.Parse(json));
        Assert.Equal(mode, part.Params.GetValueOrDefault("mode"));
        Assert.Equal(nested, ((StateAction[])part.Params["actions"]!).Length);
        Assert.Equal(json.Contains("fast") ? ["[ActionReader] Incorrect timeline mode 'fast'"] : [], log.Errors);
    }
}
