using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Game.Tests.Match3;

public class LevelReaderTests
{
    [Fact]
    public void What_a_document_leaves_out_keeps_its_usual_value()
    {
        var bare = Read("<LevelXml/>");
        Assert.Equal(0, bare.LevelMoves);
        Assert.True(bare.FrameBorder is { Top: true, Right: true, Bottom: true, Left: true });
        Assert.Equal(24, bare.AccumBonus.countEnergy);
        Assert.Empty(bare.AccumBonus.BonusItems);

        var level = Read("""
            <LevelXml>
              <LevelTiles><TileInfoScheme Pos2IntX="3"/><TileInfoScheme GravX="1" GravY="0"/></LevelTiles>
              <GiftBoxes><GiftBoxScheme PosX="1"/></GiftBoxes>
              <Fresco><FrescoScheme/></Fresco>
              <FrescoBlocker><FrescoBlockerScheme/></FrescoBlocker>
            </LevelXml>
            """);
        Assert.Equal((0, -1), (level.LevelTiles[0].GravX, level.LevelTiles[0].GravY));
        Assert.Equal((1, 0), (level.LevelTiles[1].GravX, level.LevelTiles[1].GravY));
        Assert.Equal(VisualTags.GiftBox, level.GiftBoxes[0].ItemType);
        Assert.Equal(VisualTags.Fresco, level.Fresco[0].ItemType);
        Assert.Equal(VisualTags.FrescoBlocker, level.FrescoBlocker[0].ItemType);
    }

    [Fact]
    public void Values_are_read_in_any_order_and_lists_keep_theirs()
    {
        var level = Read("""
            <?xml version="1.0" encoding="utf-8"?>
            <!-- a designer's remark -->
            <LevelXml LevelMoves="12" xmlns:xsi="http://www.w3.org/2001/XMLSchema-instance">
              <TrayItems><TrayItemScheme PosY="2"><TrayParts><VisualTags>RedItem</VisualTags><VisualTags> BlueItem </VisualTags></TrayParts></TrayItemScheme></TrayItems>
              <LevelGoals><LevelGoalScheme Count="5" ItemType="Vase"/><LevelGoalScheme ItemType="Box"/></LevelGoals>
              <FrameBorderScheme Left="0" Top="false"/>
              <TileMapInfo ZeroX="-3.5" SizeX="1"/>
              <GiftBoxes><GiftBoxScheme><GiftBoxIDrop><GiftBoxDropScheme ItemType="Ice" AmountMax="2"/></GiftBoxIDrop></GiftBoxScheme></GiftBoxes>
              <AccumulateBonus countEnergy="30"><AccumBonusItems><AccumBonusItemScheme bonusType="Rainbow" count="1"/></AccumBonusItems></AccumulateBonus>
            </LevelXml>
            """);
        Assert.Equal(12, level.LevelMoves);
        Assert.Equal([VisualTags.RedItem, VisualTags.BlueItem], level.TrayItems[0].TrayParts);
        Assert.Equal(2, level.TrayItems[0].PosY);
        Assert.Equal([VisualTags.Vase, VisualTags.Box], level.LevelGoals.Select(g => g.ItemType));
        Assert.True(level.FrameBorder is { Left: false, Top: false, Right: true });
        Assert.Equal(-3.5f, level.TileMapInfoScheme.ZeroX);
        Assert.Equal(2, level.GiftBoxes[0].GiftBoxDrop[0].AmountMax);
        Assert.Equal((30, VisualTags.Rainbow), (level.AccumBonus.countEnergy, level.AccumBonus.BonusItems[0].bonusType));
        Assert.Equal(5, level.LevelGoals[0].Line);
        Assert.Empty(level.Ignored);
    }

    [Fact]
    public void Unknown_names_are_passed_over_and_remembered_with_their_line()
    {
        var level = Read("""
            <LevelXml Moves="3">
              <LevelGoals><LevelGoal ItemType="Box"><Deep><Deeper/></Deep></LevelGoal><LevelGoalScheme Count="1"/></LevelGoals>
              <GiftBoxes>
                <GiftBoxScheme><GiftBoxDrop><GiftBoxDropScheme/></GiftBoxDrop></GiftBoxScheme>
              </GiftBoxes>
            </LevelXml>
            """);
        Assert.Equal(1, Assert.Single(level.LevelGoals).Count);
        Assert.Empty(level.GiftBoxes[0].GiftBoxDrop);
        Assert.Equal([1, 2, 4], level.Ignored.Select(note => note.Line));
        Assert.Contains("\"GiftBoxDrop\"", level.Ignored[2].Text);
    }

    [Theory]
    [InlineData("<LevelXml>\n<LevelGoals>\n<LevelGoalScheme ItemType=\"Boxx\"/></LevelGoals></LevelXml>", "line 3: no item kind \"Boxx\"")]
    [InlineData("<LevelXml><TrayItems><TrayItemScheme><TrayParts>\n<VisualTags>7</VisualTags></TrayParts></TrayItemScheme></TrayItems></LevelXml>", "line 2: no item kind \"7\"")]
    [InlineData("<LevelXml LevelMoves=\"ten\"/>", "line 1: \"ten\" is no whole number")]
    [InlineData("<LevelXml><TileMapInfo ZeroX=\"1,5\"/></LevelXml>", "line 1: \"1,5\" is no number")]
    [InlineData("<Level/>", "line 1: the document starts with \"Level\" instead of \"LevelXml\"")]
    [InlineData("<LevelXml>\n<LevelGoals>", "line 2: ")]
    [InlineData("<LevelXml>\n<LevelGoals>\n</LevelGoal>", "line 3: <LevelGoals> of line 2 has to be closed first, and </LevelGoal> stands here")]
    [InlineData("<LevelXml/><LevelXml/>", "line 1: ")]
    [InlineData("", "")]
    [InlineData("<!DOCTYPE LevelXml [<!ENTITY a \"aaaa\">]><LevelXml/>", ": a document type (DOCTYPE) has no place in a level")]
    public void A_document_that_cannot_be_used_says_where_and_why(string text, string reason)
    {
        var failure = Assert.Throws<LevelException>(() => Read(text));
        Assert.StartsWith("Match3/Levels/12.xml", failure.Message);
        Assert.Contains(reason, failure.Message);
    }

    [Fact]
    public void A_copy_shares_nothing_with_its_document()
    {
        var level = Read("""
            <LevelXml LevelMoves="9">
              <LevelEmitters><EmitterScheme PosX="4"><EmitterItems><EmitterItemScheme ItemType="RedItem" Amount="7"/></EmitterItems></EmitterScheme></LevelEmitters>
            </LevelXml>
            """);
        var copy = level.DeepClone();
        copy.LevelEmitters[0].EmitterItems[0].Amount = 1;
        copy.LevelEmitters[0].EmitterItems.Add(new());

        Assert.Equal((9, 4), (copy.LevelMoves, copy.LevelEmitters[0].PosX));
        Assert.Equal(7, Assert.Single(level.LevelEmitters[0].EmitterItems).Amount);
    }

    static LevelXml Read(string text) => LevelReader.Read(text, "Match3/Levels/12.xml");
}
