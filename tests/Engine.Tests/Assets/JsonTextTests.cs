using Cloudlift.Engine.Assets;

namespace Cloudlift.Engine.Tests;

public class JsonTextTests
{
    const string Island = """
        // Ю: two letters wide is one cell
        {
          "decor": [
            { "picture": "mill", "at": [3, 4], "shift": [0.5, 0] }, // turns
            /* } */ { "picture": "bench", "at": [1, 2] },
          ],
          "look": {}
        }
        """;

    [Theory]
    [InlineData("[3, 4]", "[7, 8]", "decor", 0, "at")]
    [InlineData("[1, 2]", "[7, 8]", "decor", 1, "at")]
    [InlineData("[1, 2] }", "[1, 2], \"size\": 2 }", "decor", 1, "size")]
    [InlineData("\"look\": {}", "\"look\": { \"gulls\": 9}", "look", "gulls")]
    public void Only_the_value_changes(string before, string after, params object[] path)
    {
        var value = after.Contains("[7, 8]") ? "[7, 8]" : after.Contains("size") ? "2" : "9";
        Assert.Equal(Island.Replace(before, after), JsonText.Replace(Island, value, path));
    }

    [Fact]
    public void An_element_can_be_there_twice() =>
        Assert.Equal(Island.Replace("[0.5, 0] }, //", "[0.5, 0] },\n    { \"picture\": \"mill\", \"at\": [3, 4], \"shift\": [0.5, 0] }, //"), JsonText.Repeat(Island, "decor", 0));

    [Fact]
    public void What_is_not_there_is_named() =>
        Assert.Contains("decor, 2", Assert.Throws<ArgumentException>(() => JsonText.Replace(Island, "1", "decor", 2, "at")).Message);
}
