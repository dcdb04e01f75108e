using Cloudlift.Engine.Assets;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Match3.Tutorials;

/// What the player can do, from lessons or because they did it. Whoever begins anew is taught anew: it belongs to the save.
/// <param name="player">none: it is known until the level ends</param>
public sealed class LearnedSkills(IPlayer? player)
{
    const string OnThisComputer = "BoardSkills";

    int known = player?.BoardSkills ?? 0;

    public bool Has(BoardSkill skill) => (known & Bit(skill)) != 0;

    public void Add(BoardSkill skill)
    {
        if (Has(skill))
            return;
        known |= Bit(skill);
        player?.BoardSkills = known;
    }

    /// Earlier versions kept it with the computer: whoever has played there before is not taught again.
    public static void TakeOver(Preferences preferences, IPlayer player, IMission mission)
    {
        if (mission.MissionId > 1)
            foreach (var name in preferences.GetText(OnThisComputer).Split(' '))
                if (Enum.TryParse(name, out BoardSkill skill))
                    player.BoardSkills |= Bit(skill);
        preferences.Remove(OnThisComputer);
    }

    static int Bit(BoardSkill skill) => 1 << (int)skill;
}
