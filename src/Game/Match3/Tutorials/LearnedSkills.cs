using Cloudlift.Engine.Assets;

namespace Cloudlift.Game.Match3.Tutorials;

/// What the player can do, from lessons or because they did it. It stays on the device: it is the player who knows, not the save.
public sealed class LearnedSkills
{
    const string Key = "BoardSkills";

    readonly Preferences? preferences;
    readonly HashSet<BoardSkill> known = [];

    public LearnedSkills(Preferences? preferences)
    {
        this.preferences = preferences;
        foreach (var name in (preferences?.GetText(Key) ?? "").Split(' '))
            if (Enum.TryParse(name, out BoardSkill skill))
                known.Add(skill);
    }

    public bool Has(BoardSkill skill) => known.Contains(skill);

    public void Add(BoardSkill skill)
    {
        if (!known.Add(skill) || preferences is null)
            return;
        preferences.Set(Key, string.Join(' ', known));
        preferences.Save();
    }
}
