using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

public enum TutorialState { NoStarted = 0, Started = 1, Finished = 2 }

public record struct InternalTutorialData
{
    public int Id;
    public TutorialState State;
    public string? AssetName;
}

/// Tutorial id to how far it has come.
public sealed class TutorialStorage(Storage storage) : DictionaryStorage<Tutorial, int, InternalTutorialData>(storage)
{
    public LocalDictionary<int, InternalTutorialData> items => localData;

    protected override int KeyOf(Tutorial row) => row.id;
    protected override InternalTutorialData ToEntry(Tutorial row) => new() { Id = row.id, State = (TutorialState)row.state, AssetName = row.assetName };
    protected override bool IsEqual(Tutorial row, InternalTutorialData data) => (int)data.State == row.state && data.AssetName == row.assetName;
    protected override Tutorial ToRow(int id, InternalTutorialData data) => new() { id = id, state = (int)data.State, assetName = data.AssetName };
}
