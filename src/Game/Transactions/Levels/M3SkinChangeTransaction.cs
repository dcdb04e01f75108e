using Cloudlift.Engine.Injection;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// Switches between the two looks of the player's character.
public sealed class M3SkinChangeTransaction : BaseTransaction
{
    [Inject] readonly IMissionInternal infoMission = null!;

    protected internal override bool IsValid() => true;
    protected override void ClassSpecificExecute() => infoMission.ChangeSkin();
}
