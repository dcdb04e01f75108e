using Cloudlift.Game.Library;

namespace Cloudlift.Game.Tests.Library;

public class JsonTests
{
    [Theory]
    [InlineData("7", 7, true, "7")]
    [InlineData("0", 0, true, "0")]
    [InlineData("-2.9", -2, true, "-2.9")]
    [InlineData("1e3", 1000, true, "1e3")]
    [InlineData("\" 12.5 \"", 12, true, " 12.5 ")]
    [InlineData("\"False\"", 0, false, "False")]
    [InlineData("\"\"", 0, false, "")]
    [InlineData("\"a\\\"\\u00e9 б\"", 0, true, "a\"é б")]
    [InlineData("true", 0, true, "true")]
    [InlineData("null", 0, false, null)]
    [InlineData("[]", 0, false, "")]
    public void Every_value_has_an_answer_to_every_question(string json, int number, bool flag, string? text)
    {
        var value = Json.Parse($$"""{"before": {"x": [1, {"x": 2}]}, "x": {{json}} , "after": 1}""")["x"];
        Assert.Equal((number, flag, text), (value.AsInt(), value.AsFlag(), value.AsText()));
    }

    [Fact]
    public void What_is_missing_counts_as_zero_empty_and_never()
    {
        var missing = Json.Parse("{}")["a"]["b"];
        Assert.Equal((0, false, null, ""), (missing.AsInt(), missing.AsFlag(), missing.AsText(), missing.AsNodeText()));
        Assert.Equal(DateTime.MaxValue, missing.AsDateTime());
        Assert.Empty(missing.Elements);
        Assert.Empty(missing.Members);
    }

    [Theory]
    [InlineData("{\"a\": 1,}")]
    [InlineData("{\"a\" 1}")]
    [InlineData("{\"a\": }")]
    [InlineData("[1 2]")]
    [InlineData("[1,]")]
    [InlineData("[tru]")]
    [InlineData("[1.]")]
    [InlineData("[\"a]")]
    [InlineData("[\"a\\")]
    [InlineData("[1")]
    [InlineData("[1]]")]
    [InlineData("")]
    public void What_is_no_JSON_is_refused(string text) =>
        Assert.Contains("no JSON", Assert.Throws<FormatException>(() => Json.Parse(text)).Message);
}
