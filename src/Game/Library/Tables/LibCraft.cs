namespace Cloudlift.Game.Library;

/// A recipe. It opens once that many things have been crafted.
public sealed record CraftInfo(int Id, int CraftsCountToOpen, Reward Cost, Reward Reward);

public interface ILibCraft
{
    /// All recipes; the same array until the library is loaded again.
    CraftInfo[] GetRecipes();

    /// The table has been read at least once.
    bool Inited { get; }

    /// Raised after every reading.
    event Action? OnInited;
}

public sealed class LibCraft : DesignTable<CraftInfo>, ILibCraft
{
    CraftInfo[] recipes = [];

    public CraftInfo[] GetRecipes() => recipes;

    public bool Inited { get; private set; }
    public event Action? OnInited;

    internal void Read(DesignDocument document, string table)
    {
        Clear();
        document.EachRecord(table, json =>
        {
            var recipe = new CraftInfo(
                json["id"].AsInt(), json["openCount"].AsInt(), RewardReader.Read(json["cost"]), RewardReader.Read(json["reward"]));
            Add(recipe.Id, recipe);
        });
        recipes = [.. EachItem];
        Inited = true;
        OnInited?.Invoke();
    }
}
