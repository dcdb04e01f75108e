using System.Text.Json.Nodes;
using Cloudlift.Game.Library;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Transactions;

// The commands as the server knows them. Hash is of the state before the change. The order of the arguments matters.

public sealed record LevelTravelCommand(string? TargetEntryPoint, int TargetLevel, string Hash) : ICommand
{
    public string Name => "LevelTravel";
    public JsonObject ArgsAsJson => new() { ["targetEntryPoint"] = TargetEntryPoint ?? "", ["targetLevel"] = TargetLevel, ["hash"] = Hash };
}

public sealed record NeedSpendHeartCommand(bool NeedSpendHeart, string Hash) : ICommand
{
    public string Name => "NeedSpendHeart";
    public JsonObject ArgsAsJson => new() { ["needSpendHeart"] = NeedSpendHeart, ["hash"] = Hash };
}

public sealed record PurchaseLibCommand(int PurchaseId, string Hash) : ICommand
{
    public string Name => "Purchase";
    public JsonObject ArgsAsJson => new() { ["purchaseId"] = PurchaseId, ["hash"] = Hash };
}

/// Events are the ids of the timed events that run.
public sealed record StartMissionCommand(int Level, Reward Boosters, string Hash, int[] Events) : ICommand
{
    public string Name => "StartMission";
    public JsonObject ArgsAsJson => new()
    {
        ["level"] = Level, ["boosters"] = RewardHelper.AsJson(Boosters), ["hash"] = Hash, ["events"] = Events.ToJsonNode(),
    };
}

public sealed record FinishMissionCommand(
    int Level, bool IsVictory, int RemainMoves, int RemainBoosters, int BonusStars, string Hash, IReadOnlyList<M3CollectInfo> EndData, string Reason) : ICommand
{
    public string Name => "FinishMission";

    /// False while the bombs of a victory may still bring stars.
    public bool IsFinal { get; init; } = true;

    public JsonObject ArgsAsJson => new()
    {
        ["level"] = Level, ["win"] = IsVictory, ["remain"] = RemainMoves, ["remainBoosters"] = RemainBoosters, ["bonusStars"] = BonusStars,
        ["hash"] = Hash,
        ["endData"] = new JsonArray([.. EndData.Select(info => new JsonObject { ["type"] = (int)info.Type, ["id"] = info.Id, ["amount"] = info.Count })]),
        ["reason"] = Reason,
    };
}

public sealed record UseBoosterCommand(int Level, Reward Boosters, int MovesSpent, string Hash) : ICommand
{
    public string Name => "UseBooster";
    public JsonObject ArgsAsJson => new()
    {
        ["level"] = Level, ["boosters"] = RewardHelper.AsJson(Boosters), ["movesSpent"] = MovesSpent, ["hash"] = Hash,
    };
}

/// State is 0 whatever the object's state is: the server goes by its own.
public sealed record UseItemCommand(bool IsSimple, uint LibId, int Level, int MapObjId, string Hash) : ICommand
{
    public string Name => IsSimple ? "UseSimpleItem" : "UseItem";
    public JsonObject ArgsAsJson => new() { ["libId"] = LibId, ["level"] = Level, ["mapObjId"] = MapObjId, ["state"] = 0, ["hash"] = Hash };
}

public sealed record ActionContainerCommand(int Status, string Hash, int CutsceneId) : ICommand
{
    public string Name => "ActionContainer";
    public JsonObject ArgsAsJson => new() { ["status"] = Status, ["hash"] = Hash, ["cutsceneId"] = CutsceneId };
}

public sealed record BuyCollectionItemCommand(int CollectionItemId, string Hash) : ICommand
{
    public string Name => "BuyCollectionItem";
    public JsonObject ArgsAsJson => new() { ["collectionItemId"] = CollectionItemId, ["hash"] = Hash };
}

public sealed record EpisodeCollectionCommand(int EpisodeId, string Hash, CollectionItemType CollectionItemType) : ICommand
{
    public string Name => "EpisodeCollection";
    public JsonObject ArgsAsJson => new() { ["episodeId"] = EpisodeId, ["hash"] = Hash, ["collectionItemType"] = CollectionItemType.ToString() };
}

public sealed record EpisodeTravelCommand(bool FillCollection, string? TargetEntryPoint, int TargetEpisode, string Hash) : ICommand
{
    public string Name => "EpisodeTravel";
    public JsonObject ArgsAsJson => new()
    {
        ["fillCollection"] = FillCollection, ["targetEntryPoint"] = TargetEntryPoint ?? "", ["targetEpisode"] = TargetEpisode, ["hash"] = Hash,
    };
}

public sealed record CraftCommand(string Hash) : ICommand
{
    public string Name => "Craft";
    public JsonObject ArgsAsJson => new() { ["hash"] = Hash };
}

public sealed record CompleteTutorialCommand(int TutorialId, string Hash) : ICommand
{
    public string Name => "CompleteTutorial";
    public JsonObject ArgsAsJson => new() { ["tutorialId"] = TutorialId, ["hash"] = Hash };
}

public sealed record TestSetMissionCommand(int Level, string Hash) : ICommand
{
    public string Name => "testSetLevel";
    public JsonObject ArgsAsJson => new() { ["level"] = Level, ["hash"] = Hash };
}

/// An event for the statistics. It travels with the others but isn't counted.
public sealed record LogCommand(JsonObject Args) : ICommand
{
    public string Name => "log";
    public bool NeedCnt => false;
    public JsonObject ArgsAsJson
    {
        get
        {
            var args = (JsonObject)Args.DeepClone();
            args["cnt"] = 1;
            return args;
        }
    }
}
