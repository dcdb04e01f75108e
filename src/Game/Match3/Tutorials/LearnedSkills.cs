using Cloudlift.Game.Model;

namespace Cloudlift.Game.Match3.Tutorials;

/// What the player can do, from lessons or because they did it. Whoever begins anew is taught anew: it belongs to the save.
/// <param name="player">none: it is known until the level ends</param>
public sealed class LearnedSkills(IPlayer? player)
{
    int known = player?.BoardSkills ?? 0;

    public bool Has(BoardSkill skill) => (known & Bit(skill)) != 0;

    public void Add(BoardSkill skill)
    {
        if (Has(skill))
            return;
        known |= Bit(skill);
        player?.BoardSkills = known;
    }

    static int Bit(BoardSkill skill) => 1 << (int)skill;
}
