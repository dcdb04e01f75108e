namespace Cloudlift.Game.Tests.Core;

public class TextTests
{
    [Theory]
    [InlineData("KEY1,\"Hello\"\nKEY2,World", "KEY1=Hello|KEY2=World")]
    [InlineData("K,\"two\nlines, with a comma\"\nL,plain, with a comma", "K=two\nlines, with a comma|L=plain, with a comma")]
    [InlineData("K,\"say \"\"hi\"\" to him\"\nL,\"\"\"quoted\"\"\"", "K=say \"\"hi\"\" to him|L=quoted")]
    [InlineData("K,\nL,\"\"\nM,text\r\nN,\"last\"", "K=|L=|M=text|N=last")]
    [InlineData("K,first\nK,second", "K=second")]
    [InlineData("  ,K, \"a\"  \nL,b\nM,", "K=a|L=b")]
    [InlineData("K,a\nno comma here", "K=a")]
    [InlineData("K,\"never closed\nL,b", "K=never closed\nL,b")]
    [InlineData("", "")]
    public void A_translation_is_read_as_its_writers_know_it(string text, string entries)
    {
        var table = new Dictionary<string, string> { ["old"] = "gone" };
        LocalizationReader.Parse(text, table);
        Assert.Equal(entries, string.Join("|", table.Select(e => $"{e.Key}={e.Value}")));
    }

    [Theory]
    [InlineData(999, 0, "999")]
    [InlineData(1049, 0, "1K")]
    [InlineData(1050, 0, "1.0K")]
    [InlineData(1999, 0, "1.9K")]
    [InlineData(999_999, 0, "999.9K")]
    [InlineData(2_500_000, 0, "2M")]
    [InlineData(5000, 10_000, "5000")]
    public void Large_numbers_become_short(int number, int unchangedUpTo, string text) => Assert.Equal(text, FormatNumberShort.IntK(number, unchangedUpTo));

    [Fact]
    public void Identifiers_name_what_they_translate()
    {
        Assert.Equal("MAPITEM_TITLE_12_3", LocalizationHelper.GetBuildingItemLabel(12, 3));
        Assert.Equal("BUILDING_BUTTON_-1_3", LocalizationHelper.GetBuildingButtonLabel(-1, 3));
        Assert.Equal("SCROLL_4_2", LocalizationHelper.CollectionScrollDescription(4, 2));
    }
}
