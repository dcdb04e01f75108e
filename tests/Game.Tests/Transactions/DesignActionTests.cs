using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Transactions;
using static Cloudlift.Game.Transactions.CameraShakeActionData;
using static Cloudlift.Game.Transactions.ShowTextBubbleActionData;

namespace Cloudlift.Game.Tests;

public sealed class DesignActionTests : IDisposable
{
    readonly TestPlayer player = new();

    public void Dispose() => player.Dispose();

    /// An action as the design writes it, and what the map plays of it; nothing where the action makes no sense.
    public static readonly TheoryData<string, string, ActionDataBase?> Steps = new()
    {
        { "hint", """{"dialogId": 5}""", new HintActionData(5) },
        { "hint", "{}", null },
        { "block", """{"ident": "NO_WAY"}""", new ShowBlockActionData("NO_WAY") },
        { "textBubble", """{"ident": "HI", "libId": 12, "isDecor": 1}""", new ShowTextBubbleActionData("HI", BubbleTargetType.QuestDecor, 12, "", 3) },
        { "textBubble", """{"ident": "HI", "libId": 12, "npcId": "Boy"}""", new ShowTextBubbleActionData("HI", BubbleTargetType.QuestItem, 12, "Boy", 3) },
        { "textBubble", """{"ident": "HI", "npcId": "Boy", "time": "1.5"}""", new ShowTextBubbleActionData("HI", BubbleTargetType.NPC, 0, "Boy", 1.5f) },
        { "textBubble", """{"ident": ""}""", new ShowTextBubbleActionData("", BubbleTargetType.Player, 0, "", 3) },
        { "textBubble", "{}", null },
        { "musicStart", """{"music": "storm", "volume": 0.5}""", new StartMusicActionData("storm", 0.5f) },
        { "musicStart", """{"music": "storm"}""", new StartMusicActionData("storm", null) },
        { "musicStop", "{}", new StopMusicActionData() },
        { "npcMove", """{"id": "Mara", "tilePosition": {"x": 3, "y": 4}}""", new NpcMoveActionData("Mara", new(3, 4), null, AnimationType.Walk, false) },
        { "npcMove", """{"id": "Mara", "tilePosition": {"x": 3}, "animation": "RUN", "cameraFollow": 1, "rotationSpeed": 2}""",
            new NpcMoveActionData("Mara", new(3, 0), 2, AnimationType.Run, true) },
        { "npcMoveImmediate", """{"id": "Boy", "tilePosition": {"x": 1, "y": 2}}""", new NpcMoveImmediateActionData("Boy", new(1, 2)) },
        { "npcRotate", """{"id": "Boy", "rotation": 90}""", new NpcRotateActionData("Boy", 90, null) },
        { "npcRotateImmediate", "{}", new NpcRotateImmediateActionData("", 0) },
        { "npcShowAnimation", """{"id": "Boy", "animation": "wave"}""", new NpcShowAnimationActionData("Boy", "wave") },
        { "npcSetState", """{"npcId": "Boy", "stateId": "walks"}""", new NpcSetStateActionData("Boy", "walks") },
        { "setGroup", """{"groupId": 2}""", new SetGroupActionData(2) },
        { "jumpToTarget", """{"target": "pier"}""", new JumpToTargetActionData("pier") },
        { "jumpToTarget", """{"target": "pier", "moveCamera": 0}""", new JumpToTargetActionData("pier", MoveCamera: false) },
        { "jumpToTarget", "{}", null },
        { "cameraNavigation", """{"zoom": 1.5}""", new CameraNavigationActionData(Zoom: 1.5f) },
        { "cameraNavigation", """{"tilePosition": {"x": 0, "y": 0}, "libId": 0, "time": 0, "overrideZoom": 1}""",
            new CameraNavigationActionData(TilePosition: new(0, 0), TargetLibId: 0, Time: 0, OverrideUserZoom: true) },
        { "cameraShake", """{"power": "high", "time": 500}""", new CameraShakeActionData(Power.High, 0.5f) },
        { "cameraShake", "{}", new CameraShakeActionData(Power.Low, 0) },
        { "actionsFreeze", """{"duration": "2.5"}""", new ActionsFreezeActionData(2.5f) },
    };

    [Theory]
    [MemberData(nameof(Steps), DisableDiscoveryEnumeration = true)]
    public void The_design_tells_the_map_what_to_play(string name, string parameters, ActionDataBase? expected)
    {
        using var log = Log.Capture();
        player.Act(name, parameters);
        if (expected != null)
            expected.Creator = name;
        Assert.Equal(expected == null ? [] : [expected], player.Watch());
        Assert.Empty(log.Errors);
    }

    [Fact]
    public void Neighbouring_dialogs_are_one_conversation_and_comics_a_list_of_pictures()
    {
        player.Start(new Probe(_ =>
        {
            player.Act("talkDialog", """{"dialogId": 7, "rotateActors": 0}""");
            player.Act("talkDialog", """{"dialogId": 8}""");
            player.Act("showComics", """{"images": "one, two,,three"}""");
        }));
        var seen = player.Watch();
        Assert.Equal([7, 8], ((TalkDialogActionData)seen[0]).DialogIds);
        Assert.Equal(["one", "two", "", "three"], ((ShowComicsActionData)seen[1]).ImagesSource);
    }

    [Theory]
    [InlineData("""{"name": "cameraShake", "params": {"time": 0.5}}""", "\"cameraShake\": \"time\" should be")]
    [InlineData("""{"name": "npcMove", "params": {"id": "Boy"}}""", "\"npcMove\": couldn't find tilePosition")]
    [InlineData("""{"name": "block", "params": {}}""", "\"block\": Invalid transaction")]
    [InlineData("""{"name": "hint", "params": {"dialogId": 5.5}}""", "\"hint\": \"dialogId\" should be")]
    [InlineData("""{"name": "nextState", "params": {}}""", "\"nextState_QuestItem\": without \"libId\"")]
    [InlineData("""{"name": "dance", "params": {}}""", "no cmd in config for dance_QuestItem")]
    public void A_mistake_in_an_action_costs_that_action_only(string wrong, string error)
    {
        using var log = Log.Capture();
        player.Get<IExternalCmdController>().CreateTransactions(Playing.Actions($$"""[{{wrong}}, {"name": "musicStop"}]"""), null, MapItemType.QuestItem, silence: false);
        Assert.Contains(error, Assert.Single(log.Errors), StringComparison.Ordinal);
        Assert.Equal([VisualActionType.StopMusic], player.WatchKinds());
    }

    [Fact]
    public void Some_actions_go_by_the_kind_of_the_object()
    {
        using var log = Log.Capture();
        var itself = new ObjectId(1, 11);
        foreach (var type in (MapItemType[])[MapItemType.SimpleItem, MapItemType.QuestDecorItem])
            player.Act("deleteItem", context: itself, type: type);
        player.Act("setState", """{"libId": 1, "state": 1}""", type: MapItemType.QuestDecorItem);
        player.Act("showRoute");
        Assert.Equal([VisualActionType.DeleteItem, VisualActionType.DeleteItem], player.WatchKinds());
        Assert.Empty(log.Errors);
        player.Act("deleteItem", context: itself, type: MapItemType.DecorItem);
        Assert.Equal(["ExternalCmdController: no cmd in config for deleteItem_DecorItem transaction."], log.Errors);
    }

    [Fact]
    public void Silence_concerns_only_what_the_design_names()
    {
        player.Get<IExternalCmdController>().CreateTransactions(Playing.Actions("""[{"name": "musicStop"}]"""), null, MapItemType.QuestItem, silence: true);
        Assert.Empty(player.Watch());
    }
}
