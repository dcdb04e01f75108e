using System.Text;
using Cloudlift.Engine.Assets;

namespace Cloudlift.Game.Library;

/// The design library of one process. Saved states that lie in the player's folder are listed with the document's own.
public sealed class LibraryImpl : ILibrary, ILibraryController
{
    readonly Folder? personalData;

    public LibraryImpl(Folder? personalData = null)
    {
        this.personalData = personalData;
        AllMapItems = new(MapItems);
    }

    public LibItems Items { get; } = new();
    public LibMissions Missions { get; } = new();
    public LibFigureRewards Rewards { get; } = new();
    public LibMapItems MapItems { get; } = new();
    public LibAllMapItems AllMapItems { get; }
    public LibMetaItems MetaItems { get; } = new();
    public LibNpc Npc { get; } = new();
    public LibDialog Dialog { get; } = new();
    public LibRule Rule { get; } = new();
    public LibChapter Chapter { get; } = new();
    public LibBooster Booster { get; } = new();
    public LibPurchase Purchase { get; } = new();
    public LibQuestItems QuestItems { get; } = new();
    public LibGameLevels GameLevels { get; } = new();
    public LibTutorial Tutorial { get; } = new();
    public LibM3Tutorial M3Tutorial { get; } = new();
    public LibSaves Saves { get; } = new();
    public LibPreloaderHints PreloaderHints { get; } = new();
    public LibActionsContainer ActionsContainer { get; } = new();
    public LibNpcStates NpcStates { get; } = new();
    public LibCollections GameCollections { get; } = new();
    public LibChests Chests { get; } = new();
    public LibCraft Craft { get; } = new();
    public LibBillings Billings { get; } = new();
    public LibCharactersGroup CharactersGroup { get; } = new();
    public LibEventTypes EventTypes { get; } = new();
    public LibEventSchedule EventSchedule { get; } = new();
    public LibEventSteps EventSteps { get; } = new();

    public event Action? OnLibraryLoaded;

    public void LoadLibrary(ReadOnlyMemory<byte> document) => Load(new DesignDocument(document));

    internal void Load(DesignDocument document)
    {
        LibraryReader.Read(document, this, personalData);
        OnLibraryLoaded?.Invoke();
    }

    public void LoadLibrary(string document) => LoadLibrary(Encoding.UTF8.GetBytes(document));
}
