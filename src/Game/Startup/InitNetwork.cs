using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Startup;

/// What has to happen before the player sees the map.
public sealed class InitNetwork : Component
{
    [Inject] readonly ITransactionController transactionController = null!;
    [Inject] readonly IScenes scenes = null!;

    protected override void Started()
    {
        transactionController.StartTransaction(new UserRegisterTransaction());
        scenes.Exploration();
    }
}
