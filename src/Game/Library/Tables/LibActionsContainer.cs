namespace Cloudlift.Game.Library;

/// LetterBox: dark bars above and below while the sequence plays.
public sealed record ActionsContainerParameters(bool LetterBox = true)
{
    public override string ToString() => $"LetterBox: {LetterBox}";
}

public interface ILibActionsContainer
{
    /// The actions of a sequence, or none when the id is unknown.
    StateAction[]? GetActions(int id);
    ActionsContainerParameters? GetParameters(int id);
    bool Contains(int id);
}

/// Named sequences of design actions that play as one scene.
public sealed class LibActionsContainer : DesignTable<LibActionsContainer.Container>, ILibActionsContainer
{
    public sealed record Container(int Id, StateAction[] Actions, ActionsContainerParameters Parameters);

    public StateAction[]? GetActions(int id) => this[id]?.Actions;
    public ActionsContainerParameters? GetParameters(int id) => this[id]?.Parameters;

    internal void Read(DesignDocument document, string table)
    {
        Clear();
        document.EachRecord(table, json =>
        {
            var id = json["id"].AsInt();
            Add(id, new(id, ActionReader.ReadActions(json["actions"]), ReadParameters(json["params"])));
        });
    }

    /// The document holds them as a text with JSON inside; a plain object does as well.
    static ActionsContainerParameters ReadParameters(Json json)
    {
        var fields = json.IsText ? Json.Parse(json.AsNodeText()) : json;
        var letterBox = fields["LetterBox"];
        return letterBox.IsAbsent ? new() : new(letterBox.AsFlag());
    }
}
