/*
 * Replaces the player's save with a state that the server sent as JSON. TryRestore first checks
 * the state without touching the save: the required numbers, the episode, then amounts and times.
 * Only then does it run Write inside storage.Restore, where the sections are written table by
 * table. Reading is lenient, as Number turns whatever it can't read into 0; the checks therefore
 * use IsNumber and IsIn, which tell a real 0 from an unreadable value.
 */
using System.Globalization;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Network;

/// Writes the state that the server knows into the save, all or nothing. What the server hasn't accepted is gone then.
/// The player's state must be read anew afterwards.
public sealed class UserDataFromServer(Storage storage, ILibrary library, CommandTimer clock)
{
    /// What no state can do without, and where the server keeps it.
    static readonly (IntegerType Type, Func<Json, Json> Read)[] Numbers =
    [
        (IntegerType.missionId, state => state["m3level"]),
        (IntegerType.episodeId, state => state["player"]["chapter"]),
        (IntegerType.seed, state => state["seed"]),
        (IntegerType.lastLevel, state => state["currentLevel"]),
        (IntegerType.cnt, state => state["cnt"]),
        (IntegerType.charactersGroupId, state => state["groupId"]),
    ];

    /// In the server's order, which isn't the game's.
    static readonly string[] MapItemTables = [nameof(QuestItem), nameof(SimpleItem), nameof(QuestDecorItem)];

    /// More of one thing than anybody could ever gather, and more levels than anybody could ever win.
    const long Most = 1_000_000_000;

    /// Seconds ahead: no booster runs for longer than a year.
    const long Furthest = 366 * 24 * 3600;

    /// False, and nothing changed, when this is no state of a player.
    public bool TryRestore(Json state)
    {
        // Numbers may be written as text, so "12" will do for m3level. Without this check an
        // unreadable one would be saved as 0.
        if (Array.Exists(Numbers, number => !IsNumber(number.Read(state))) || state["inventory"].IsAbsentOrNull)
        {
            Log.Error("[Server Data] The answer is no state of a player; the one here stays");
            return false;
        }
        // Episode 0 passes, and so does any episode when no chapters are loaded, since there is
        // nothing to compare with then.
        if (library.Chapter.Count > 0 && Number(state["player"]["chapter"]) is var episode and > 0 && !library.Chapter.Contains((int)episode))
        {
            Log.Error($"[Server Data] The server knows the player in episode {episode}, which is newer than this game; the state here stays");
            return false;
        }
        if (FindNonsense(state) is { Length: > 0 } nonsense)
        {
            Log.Error($"[Server Data] The server's state makes no sense ({nonsense}); the one here stays");
            return false;
        }
        try
        {
            storage.Restore(() => Write(state));
        }
        catch (Exception failure)
        {
            Log.Exception("[Server Data] The server's state can't be written; the one here stays", failure);
            return false;
        }
        Log.Info("[Server Data] Init Model from server");
        return true;
    }

    /// Once taken it would stay.
    string FindNonsense(Json state)
    {
        // The seed may be any number. The mission counts from 1, the others from 0, so mission 0
        // is refused and episode 0 is not.
        foreach (var (type, read) in Numbers)
            if (type != IntegerType.seed && !IsIn(read(state), type == IntegerType.missionId ? 1 : 0, Most))
                return $"{type} {read(state)}";
        foreach (var item in state["inventory"].Children)
            if (!IsIn(item["v"], 0, Most))
                return $"{item["v"]} of item {item["k"]}";
        // With a clock at 1,000,000,000 the latest moment is 1,031,622,400. A timeRemain of
        // 40,000,000 would end at 1,040,000,000, so the state is refused.
        var latest = clock.GetRightSeconds() + Furthest;
        foreach (var time in state["timeInfo"].Children)
            if (Number(time["lastUpdate"]) > latest || EndOf(Number(time["timeRemain"])) > latest)
                return $"the time {time}";
        return "";
    }

    void Write(Json state)
    {
        // LockValues must be empty before WriteCollections, which adds its rows with plain
        // inserts. The tables not named here are emptied by the method that fills them, except
        // IntegerValues, where only the ids at hand are replaced.
        Empty(nameof(Command), "GameLevel", "ChestCollection", nameof(LockValues), nameof(CompletedTask), nameof(Untold));
        WritePairs(nameof(ActionsContainers), "status", state["cutscenes"]);
        WriteEntryPoints(state["entryPoints"]);
        WriteNumbers(state);
        WritePairs("Item", "amount", state["inventory"]);
        // Must follow the inventory: WritePairs empties Item, and the gift may only add rows of 0
        // for what the inventory left out.
        WriteFirstGift();
        WriteMetaItems(state["metaItems"]);
        WritePairs(nameof(Quest), "status", state["quests"]);
        WriteMapItems(state["explorationMap"]);
        WriteCollections(state["collections"]);
        WriteTimes(state["timeInfo"], state["inventory"]);
        WriteNpcStates(state["npcState"]);
        WriteTutorials(state["completedTutorials"]);
    }

    /// <summary>
    /// Here the section is an object with the uids as names, not a list of k and v. Anything but an
    /// object leaves the table empty.
    /// </summary>
    void WriteEntryPoints(Json entryPoints)
    {
        Empty(nameof(EntryPoint));
        foreach (var (uid, entry) in entryPoints.IsObject ? entryPoints.Members : [])
            storage.RunQuery("insert into EntryPoint (levelId, uid, state) values (?, ?, ?)", Number(entry["level"]), uid, Number(entry["state"]));
    }

    /// The server knows nothing of the skin tone, of how much was crafted, and of what was learned on the board: these stay.
    void WriteNumbers(Json state)
    {
        foreach (var (type, read) in Numbers)
            Write(type, Number(read(state)));
        // Worked out from the quests rather than read: keys 3, 12 and 7 give 12, no quests give 0.
        // The status isn't looked at.
        var lastQuest = 0L;
        foreach (var quest in state["quests"].Children)
            lastQuest = Math.Max(lastQuest, Number(quest["k"]));
        Write(IntegerType.lastCompleteQuest, lastQuest);

        void Write(IntegerType type, long value) => storage.RunQuery("insert or replace into IntegerValues (id, value) values (?, ?)", (int)type, value);
    }

    /// Whoever the server knows has had it, also when nothing is left of it.
    void WriteFirstGift()
    {
        foreach (var (id, _) in library.Rule.StartReward.Each)
            storage.RunQuery("insert or ignore into Item (id, amount) values (?, 0)", id);
    }

    void WriteMetaItems(Json items)
    {
        Empty("MetaObject");
        foreach (var item in items.Children)
            storage.RunQuery("insert or replace into MetaObject (id, libId, state) values (?, ?, ?)", Number(item["k"]), Number(item["k"]), Number(item["v"]));
    }

    void WriteMapItems(Json items)
    {
        Empty(MapItemTables);
        foreach (var entry in items.Children)
        {
            var item = entry["v"];
            // IsNumber comes first because Number makes 0 of an unreadable type, and the object
            // would land in QuestItem. Valid are 0, 1 and 2, the places in MapItemTables; one bad
            // object is left out without ending the restore.
            if (!IsNumber(item["type"]) || Number(item["type"]) is var type && (type < 0 || type >= MapItemTables.Length))
            {
                Log.Warning($"[Server Data] Left out an object of the map of unknown type: {item}");
                continue;
            }
            // SQL parameters can't stand for a table's name, so it goes into the text, taken from
            // the fixed array and not from the answer.
            storage.RunQuery($"insert into {MapItemTables[type]} (mapobjId, levelId, libId, state, isDeleted) values (?, ?, ?, ?, ?)",
                Number(item["id"]), Number(item["levelId"]), Number(item["libId"]), Number(item["state"]), Number(item["isDeleted"]));
        }
    }

    void WriteCollections(Json items)
    {
        Empty(nameof(CollectionItem), "CollectionNewItems", nameof(CollectionStatus), "CollectionUnviewedItem");
        // Many items share one collection. The sets let each episode and type have one
        // CollectionStatus row, with the id of the first used item, and each type one LockValues
        // row.
        var (rewarded, unlocked) = (new HashSet<(int, CollectionItemType)>(), new HashSet<CollectionItemType>());
        foreach (var entry in items.Children)
        {
            var (id, amount) = (Number(entry["k"]), Number(entry["v"]["amount"]));
            storage.RunQuery("insert or replace into CollectionItem (id, amount) values (?, ?)", id, amount);
            // The amount above is kept even for an unknown item; the rows below need its episode
            // and type.
            if (library.GameCollections[(int)id] is not { } item)
            {
                Log.Warning($"[Server Data] The design tables know no collection item {id}");
                continue;
            }
            // Only a number equal to 1 counts as used. Anything else, also a missing entry, makes
            // the item new and not yet viewed.
            if (entry["v"]["used"] is { IsNumber: true } used && used.AsInt() == 1)
            {
                if (rewarded.Add((item.EpisodeId, item.Type)))
                    storage.RunQuery("insert or replace into CollectionStatus (id, episodeId, collectionType, rewardReceived) values (?, ?, ?, 1)",
                        id, item.EpisodeId, item.Type.ToString());
            }
            else
            {
                storage.RunQuery("insert or replace into CollectionNewItems (id, amount) values (?, ?)", id, amount);
                storage.RunQuery("insert or replace into CollectionUnviewedItem (id, amount) values (?, ?)", id, amount);
            }
            if (unlocked.Add(item.Type))
                storage.RunQuery("insert into LockValues (isLocked, name) values (0, ?)", $"{item.Type.ToString().ToLowerInvariant()}Collection");
        }
    }

    void WriteTimes(Json times, Json inventory)
    {
        Empty(nameof(Refilable), nameof(TimeBooster));
        var amounts = new Dictionary<long, long>();
        // Amounts are looked up by id when the times are written; of a repeated id the last amount
        // counts.
        foreach (var item in inventory.Children)
            amounts[Number(item["k"])] = Number(item["v"]);
        // Hearts are there whatever is said about their time.
        if (amounts.TryGetValue(Reward.HeartsId, out var hearts))
            WriteRefilable(Reward.HeartsId, hearts, 0);
        foreach (var time in times.Children)
        {
            var (id, lastUpdate, remaining) = (Number(time["id"]), Number(time["lastUpdate"]), Number(time["timeRemain"]));
            if (lastUpdate < 1 && remaining < 1)
                continue;
            // No last update but time left means a booster. With a clock at 1,000,000,000, a
            // timeRemain of 600 and one of 1,000,000,600 both give the end 1,000,000,600.
            if (lastUpdate < 1)
                storage.RunQuery("insert or replace into TimeBooster (id, endTimeTs) values (?, ?)", id, EndOf(remaining));
            // Hearts can be both: with lastUpdate 0 and timeRemain 600 they get a TimeBooster row
            // and a Refilable row whose refillTs is 0. An id that the inventory lacks gets the
            // amount 0.
            if (lastUpdate >= 1 || id == Reward.HeartsId)
                WriteRefilable(id, amounts.GetValueOrDefault(id), Math.Max(0, lastUpdate));
        }

        void WriteRefilable(long id, long amount, long since) =>
            storage.RunQuery("insert or replace into Refilable (id, amount, refillTs, needSpend) values (?, ?, ?, 0)", id, amount, since);
    }

    /// The server counts the seconds that are left; a moment to come is the end itself.
    long EndOf(long remaining) => clock.GetRightSeconds() is var now && remaining > now ? remaining : now + remaining;

    void WriteNpcStates(Json states)
    {
        Empty(nameof(NpcStates));
        // The server names an npc by text, the save by DbId. Those that the library doesn't know,
        // or that have no DbId, are passed over without a word in the log.
        foreach (var entry in states.Children)
            if (library.Npc.TryGetByStringId(entry["id"].AsNodeText(), out var npc) && npc.DbId is { } id)
                storage.RunQuery("insert or replace into NpcStates (id, stateId) values (?, ?)", id, entry["state"].AsNodeText());
    }

    void WriteTutorials(Json completed)
    {
        Empty("Tutorial");
        foreach (var id in completed.Children)
            storage.RunQuery("insert or replace into Tutorial (id, state, assetName) values (?, ?, ?)", Number(id),
                (int)TutorialState.Finished, library.Tutorial[id.AsInt()].AssetName ?? "");
    }

    /// Sections of keys and values.
    void WritePairs(string table, string column, Json entries)
    {
        // Comes before the loop, so keys that the server doesn't list lose their rows. Table and
        // column go into the SQL text, so callers must pass constants, as they do here.
        Empty(table);
        foreach (var entry in entries.Children)
            storage.RunQuery($"insert or replace into {table} (id, {column}) values (?, ?)", Number(entry["k"]), Number(entry["v"]));
    }

    void Empty(params ReadOnlySpan<string> tables)
    {
        foreach (var table in tables)
            storage.RunQuery($"delete from {table}");
    }

    /// <summary>
    /// Both ends count as inside. NaN parses as a number but fails the comparisons, so it is
    /// refused; 1.5 passes and Number later cuts it to 1.
    /// </summary>
    static bool IsIn(Json value, long least, long most) =>
        double.TryParse(value.AsNodeText(), CultureInfo.InvariantCulture, out var number) && number >= least && number <= most;

    static bool IsNumber(Json value) => double.TryParse(value.AsNodeText(), CultureInfo.InvariantCulture, out _);

    /// A number, perhaps written as a text; 0 for anything else.
    static long Number(Json value) =>
        double.TryParse(value.AsNodeText(), CultureInfo.InvariantCulture, out var number) && Math.Abs(number) < 1e18 ? (long)number : 0;
}
