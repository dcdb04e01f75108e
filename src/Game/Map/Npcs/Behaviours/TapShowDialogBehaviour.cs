using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.Npcs;

/// Talks with the player when tapped.
sealed class TapShowDialogBehaviour : NpcBehaviourBase
{
    [Inject] readonly ITransactionController transactionController = null!;

    int dialogId;
    bool rotateActors;

    public override void ApplyParams(Json parameters)
    {
        dialogId = parameters["dialogId"].AsInt();
        rotateActors = parameters["rotateActors"] is var rotate && (rotate.IsAbsent || rotate.IsNumber && rotate.AsInt() == 1);
    }

    protected override void Init() => Npc.OnTap += Talk;
    public override void Deinit() => Npc.OnTap -= Talk;

    void Talk() => transactionController.StartVisualTransaction(new TalkDialogActionData(dialogId, rotateActors));
}
