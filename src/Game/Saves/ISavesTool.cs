using System.Text.Json.Nodes;

namespace Cloudlift.Game.Saves;

/// What developers and testers do with saves. The game itself never asks for it.
public interface ISavesTool
{
    /// The next game begins from the start.
    void DropSave();

    /// Every file of the live save, by its name.
    JsonNode GetSaveData();

    IReadOnlyList<string> GetSaveList();

    /// Puts a kept save in the place of the live one.
    void LoadSave(string name);
}
