namespace Cloudlift.Game.Library;

/// Which booster a matched figure yields, by the names of both.
public sealed class LibFigureRewards
{
    readonly Dictionary<string, string> rewards = [];

    /// None for an unknown figure.
    public string? this[string figure] => rewards.GetValueOrDefault(figure);

    public int Count => rewards.Count;

    internal void Read(DesignDocument document, string table)
    {
        rewards.Clear();
        document.EachRecord(table, json =>
        {
            var figure = json.Idle()["figure"].AsText() ?? throw new FormatException("the figure's name is missing");
            var reward = json["reward"].AsNodeText();
            if (figure.Length > 0 && ItemNameHelper.TypeByName(reward) != BoosterType.None && !rewards.TryAdd(figure, reward))
                throw new FormatException("the figure stands in the table twice");
        });
    }
}
