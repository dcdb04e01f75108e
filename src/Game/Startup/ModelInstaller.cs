using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Match3.Tutorials;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Startup;

/// Offers the player's state to the whole process, read from the save database. Comes after the save database
/// and the library.
public sealed class ModelInstaller
{
    readonly Container process;

    ModelInstaller(Container process) => this.process = process;

    public static void Install(Container process)
    {
        if (process.Find<TimeProvider>() == null)
            process.Bind(TimeProvider.System);
        process.Bind(new CommandTimer(process.Get<TimeProvider>()));
        process.Bind(container => new CommonCheckerFactory(container));
        SavesValidator.DropInvalidSaves(process.Get<Preferences>());

        var installer = new ModelInstaller(process);
        process.Bind(installer);
        installer.Build();
        LearnedSkills.TakeOver(process.Get<Preferences>(), process.Get<IPlayer>(), process.Get<IMission>());
    }

    /// Reads everything anew, after another save has moved in. Every holder must be injected again then:
    /// Stage.InjectAgain does it for the scene. Events subscribed to on the old model are gone with it.
    public void Rebuild()
    {
        EndScenes();
        process.Get<Storage>().ReleaseModel();
        Build();
    }

    /// The changes of a scene that was cut off are in the model already. Saved as running, it would make them once more.
    void EndScenes()
    {
        foreach (var id in process.Get<IActionsContainerModel>().Running.ToArray())
            process.Get<ITransactionController>().StartTransaction(ActionsContainerTransaction.Create(id, ActionsContainerStatus.Completed));
    }

    void Build()
    {
        var info = new GameInfo(process.Get<Storage>());
        info.Bind(process);
        info.Init();
        info.Inject(process);
        Reactions.Connect(info);
    }
}
