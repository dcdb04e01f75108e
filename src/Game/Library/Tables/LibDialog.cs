using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Library;

/// One thing said in a conversation, a cut-scene or a letter. PhraseLocId is the key of its text; About the thing of the map
/// that is to be seen meanwhile, 0 for whatever was there.
public sealed record DialogPhrase(
    int Id, int NpcId, string? NpcEmotion, string? TextBackground, string? PhraseLocId, int PhraseOrder, int Type,
    MindBubble Bubble, string? BackgroundImage, string[] Emotions, string[] ActorsPositions, int About = 0)
{
    public const int TYPE_DIALOG = 0;
    public const int TYPE_CUTSCENE = 1;
    public const int TYPE_LETTER = 2;
    public const string NEUTRAL_EMOTION = "none";
    public const string NEUTRAL_ACTOR = "none";
    public const string HIDDEN_ACTOR = "hidden";

    public bool HideBackground => BackgroundImage == "hidden";
    public bool HasBackground => !HideBackground && !string.IsNullOrEmpty(BackgroundImage);
    public bool HasTextBackground => !string.IsNullOrEmpty(TextBackground) && TextBackground != "none";

    /// Places count from 0.
    public string GetEmotion(int place) => place < Emotions.Length ? Emotions[place] : NEUTRAL_EMOTION;
    public string GetActorAtPosition(int place) => place < ActorsPositions.Length ? ActorsPositions[place] : NEUTRAL_ACTOR;
}

/// What somebody thinks of while a phrase is said.
public readonly record struct MindBubble(int NpcId, string? Icon, bool IsQuestBubble)
{
    public bool Active => !string.IsNullOrEmpty(Icon) || IsQuestBubble;
}

public interface ILibDialog
{
    /// The phrases of a dialog in the order of the document (talk windows sort by PhraseOrder), or none.
    IReadOnlyList<DialogPhrase>? this[int id] { get; }
}

public sealed class LibDialog : ILibDialog
{
    readonly OrderedDictionary<int, List<DialogPhrase>> dialogs = [];

    public IReadOnlyList<DialogPhrase>? this[int id] => dialogs.GetValueOrDefault(id);

    public OrderedDictionary<int, List<DialogPhrase>>.KeyCollection Ids => dialogs.Keys;

    public int Count => dialogs.Count;

    internal void Read(DesignDocument document, string table)
    {
        dialogs.Clear();
        document.EachRecord(table, json =>
        {
            var dialogId = json["dialogId"].AsInt();
            if (!dialogs.TryGetValue(dialogId, out var phrases))
                dialogs[dialogId] = phrases = [];

            var phrase = ReadPhrase(json);
            if (phrase.Type == DialogPhrase.TYPE_LETTER && !phrase.HasTextBackground)
                json.Complain($"phraseType=2 BUT textBackground is empty dialogId:{dialogId}, order {phrase.PhraseOrder}", Log.Error);
            if (phrase.PhraseOrder >= 0 && !string.IsNullOrEmpty(phrase.PhraseLocId))
                phrases.Add(phrase);
        });
    }

    static DialogPhrase ReadPhrase(Json json)
    {
        var questBubble = json["bubbleIsQuest"];
        return new(
            json["id"].AsInt(),
            json["npcId"].AsInt(),
            json["npcEmotion"].AsText(),
            json["textBackground"].AsText(),
            json["phrase"].AsText(),
            json["order"].AsInt(),
            json["phraseType"].AsInt(),
            new(json["bubbleNPCId"].AsInt(), json["bubbleImage"].AsText(), questBubble.IsNumber && questBubble.AsInt() == 1),
            json["backgroundImage"].AsText(),
            ReadNumbered(json, EmotionKeys),
            ReadNumbered(json, PositionKeys),
            json["about"].AsInt());
    }

    static readonly string[] EmotionKeys = [.. Enumerable.Range(1, 16).Select(number => "emotion" + number)];
    static readonly string[] PositionKeys = [.. Enumerable.Range(1, 16).Select(number => "position" + number)];

    /// The values of key1, key2 and so on, up to the first that is missing.
    static string[] ReadNumbered(Json json, string[] keys)
    {
        var count = 0;
        while (count < keys.Length && !json[keys[count]].IsAbsent)
            count++;
        if (count == 0)
            return [];
        var values = new string[count];
        for (var place = 0; place < count; place++)
            values[place] = json[keys[place]].AsText() ?? DialogPhrase.NEUTRAL_EMOTION;
        return values;
    }
}
