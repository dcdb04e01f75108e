using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Startup;

/// What has to happen before the player sees the map.
public sealed class InitNetwork : Component
{
    const string UserCreated = "UserCreated";

    [Inject] readonly Preferences preferences = null!;
    [Inject] readonly ITransactionController transactionController = null!;
    [Inject] readonly IScenes scenes = null!;

    protected override void Started() => Run(Start());

    IEnumerator<Wait> Start()
    {
        // The picture is on the screen only when its frame is over.
        yield return Wait.Frame;
        RegistrationReward();
        scenes.Exploration();
    }

    /// Once, however poor the player may be one day.
    void RegistrationReward()
    {
        if (preferences.GetInt(UserCreated) > 0)
            return;
        transactionController.StartTransaction(new UserRegisterTransaction());
        preferences.Set(UserCreated, 1);
        preferences.Save();
    }
}
