using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Map.Field;

/// A place by which a game level is entered, and from which its ground opens. Without a player's state it is as in the file.
public sealed class EntryPointController(string uid, int gameLevel, GameLevelSettings.EntryPoint place) : Component, IEntryPoint
{
    [Inject(Optional = true)] readonly IEntryPoints? entryPoints = null;

    public string UID => uid;
    public MapCell IntPos => place.At;

    /// Where the characters begin.
    public bool IsMain => place.IsMain;

    public bool IsOpen => State > EntryStatus.Hidden;
    public bool IsUnlocked => State > EntryStatus.Open;

    EntryPointId Id => new(gameLevel, uid);
    EntryStatus State => entryPoints is null ? place.StartState : entryPoints[Id]?.State ?? EntryStatus.Hidden;

    protected override void Created()
    {
        if (place.StartState > EntryStatus.Hidden && entryPoints is { } model && model[Id] is null)
            model.InitState(Id, place.StartState);
    }
}
