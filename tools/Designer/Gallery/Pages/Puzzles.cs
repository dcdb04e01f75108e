/*
 * Opens an island with its puzzles brought to a chosen point, by writing states into the save from
 * More. Prepare goes through the island's puzzles in file order and sets the things that lead to
 * each one, the puzzle itself and its parts. Ways and Look act later: Ways clears obstacles once
 * the level has loaded, and Look holds the camera on a cell. Because pages share one save, even
 * puzzles that aren't reached yet are written back to their start. The small classes at the end
 * only choose island, thing, stand and view.
 */
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Map.Puzzles;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;

namespace Cloudlift.Gallery.Pages;

/// <summary>
/// Where a puzzle is in its course. Prepare also takes null, for a puzzle the story hasn't reached.
/// </summary>
enum Stand { Begins, HalfSolved, Solved }

/// An island's puzzle to be played, from its beginning, from half way, or solved. Those before it in the island's file are solved.
/// Without a thing it is the island itself, with so many of its puzzles solved; it looks at a cell.
abstract class PuzzlePage(string level, uint thing, Stand stand = Stand.Begins, int solved = 0, string keys = "", MapCell? at = null, int parted = 5) : IslandPage(level, keys, parted)
{
    [Inject] readonly IPuzzle puzzles = null!;
    [Inject] readonly IAllMapObjectsInternal mapObjects = null!;
    [Inject] readonly LibAllMapItems items = null!;
    [Inject] readonly IPayableMutable purse = null!;

    /// When the camera has come.
    public override float SecondsToPicture => thing == 0 ? 4 : 7;

    /// <summary>
    /// Readies the save first and returns the components after; the list is built at once, so the
    /// writing doesn't wait for somebody to enumerate it.
    /// </summary>
    protected override IEnumerable<Component> More(GameLevelSettings island)
    {
        purse.ApplyReward(Reward.CreateWithItem(Reward.EnergyId, 10)); // jars cost some
        // One save serves all pages: what they left behind is put right.
        var number = thing == 0 ? solved : Array.FindIndex(island.Puzzles, puzzle => puzzle.Thing == thing);
        // For the third puzzle in the file, number is 2: puzzles 0 and 1 are solved, 2 gets the
        // page's stand, later ones get null. With thing 0 and solved 2, the first two are solved
        // and the rest get null.
        for (var i = 0; i < island.Puzzles.Length; i++)
            Prepare(island, island.Puzzles[i], i < number ? Stand.Solved : i == number && thing != 0 ? stand : null);
        // Ways comes only when a puzzle is to be played, and Look only when a cell is given.
        return [.. thing == 0 ? Array.Empty<Component>() : [new Ways(island)], .. at is { } cell ? [new Look(cell)] : Array.Empty<Component>()];
    }

    /// Puts its things where the story would have them, and the touches of half the way into the save. None: the story isn't there yet.
    void Prepare(GameLevelSettings island, PuzzlePlace puzzle, Stand? stand)
    {
        // The solver must find a solution, since half the way is the first half of its touches.
        var touches = new PuzzleSolver(puzzle).Solve()!;
        // Seven touches give three, as the division drops the rest. For all other stands no touch
        // is made, and done holds the parts as they begin.
        var done = new PuzzleSolver(puzzle).After(touches.Take(stand == Stand.HalfSolved ? touches.Length / 2 : 0));
        // Looks for the thing with a state whose action sets the state of this puzzle's thing, and
        // puts it one state past that: found in state 1, it goes to 2. If the story isn't there
        // yet, it goes back to 0.
        foreach (var place in island.MapObjects) // what brings its thing there has happened
            if (place.QuestItem != puzzle.Thing && items[place.Type]?[(int)place.LibId]?.States is { } states && Array.FindIndex(states, state => state.Actions.Any(action => action.Name == "setState" && action.Params.GetValueOrDefault("libId") as int? == (int)puzzle.Thing)) is >= 0 and var cause)
                SetState(island, place.LibId, stand is null ? 0 : cause + 1);
        // Solved is the last of the thing's states, so 2 when it has three. A puzzle about to be
        // played takes the state named in the island's file.
        SetState(island, puzzle.Thing, stand switch { Stand.Solved => items[MapItemType.QuestItem]![(int)puzzle.Thing]!.States!.Length - 1, null => 0, _ => puzzle.State });
        // Parts without a thing of their own are passed over. The others stand at 1 when solved,
        // otherwise at the state that the touches led to.
        for (var i = 0; i < puzzle.Parts.Length; i++)
            if (puzzle.Parts[i].Thing is > 0 and var part)
                SetState(island, part, stand == Stand.Solved ? 1 : done[i]);
        var id = new PuzzleId(island.GameLevel, IdOf(island, puzzle.Thing));
        // Half the way is always written. Otherwise an entry is overwritten only if the save
        // already has one, so no new one is made for an untouched puzzle.
        if (stand == Stand.HalfSolved || puzzles[id] != null)
            puzzles.UpdateState(id, new(id, isActive: true) { Parts = [.. done.Select(state => new PuzzlePartData { PartState = PuzzleState.Active, IconState = state })] });
    }

    /// <summary>
    /// Turns the thing's library id into the id of its place on this island. It throws if the thing
    /// isn't placed there.
    /// </summary>
    static int IdOf(GameLevelSettings island, uint thing) => island.MapObjects.First(place => place.QuestItem == thing).Id;

    void SetState(GameLevelSettings island, uint thing, int state)
    {
        var (container, id) = (mapObjects.GetMapObjectInternal(MapItemType.QuestItem)!, new ObjectId(IdOf(island, thing), island.GameLevel));
        // The object is checked in under its place id first, then its state is set by library id.
        container.CheckIn(id, thing);
        container.SetStateByLibId(thing, state);
    }

    /// What stands in the way goes at once.
    sealed class Ways(GameLevelSettings island) : Component
    {
        [Inject] readonly LevelController level = null!;
        [Inject] readonly ObjectsController objects = null!;
        [Inject] readonly LibAllMapItems items = null!;

        /// <summary>
        /// The objects are looked up only after the level has loaded, so the work waits for the
        /// event.
        /// </summary>
        protected override void Created() => level.OnAfterLevelLoaded += () =>
        {
            // Takes things with exactly one state, whose actions include deleteItem. Things with
            // more states stay, even if one of them deletes.
            foreach (var place in island.MapObjects)
                if (place.QuestItem > 0 && items[place.Type]?[(int)place.LibId]?.States is [{ Actions: var actions }] && actions.Any(action => action.Name == "deleteItem") && objects.TryGetObject(place.Id, out var thing))
                    thing.OnObjectDelete(longAgo: true);
            // The tiles of all the island's puzzles are unlocked, not just those of the one shown.
            foreach (var puzzle in island.Puzzles)
                if (objects.TryGetObject(IdOf(island, puzzle.Thing), out var thing))
                    thing.TileSize.UnlockObject();
        };
    }

    sealed class Look(MapCell cell) : Component, IUpdated
    {
        [Inject] readonly CameraController camera = null!;

        /// <summary>
        /// The controller is switched off so that it doesn't move the camera away from the cell.
        /// </summary>
        protected override void Created() => camera.Enabled = false;

        public void Update()
        {
            // Size and position are set again in each update, so the view holds whatever else
            // moves the camera meanwhile.
            camera.Object.Need<Camera>().Size = 3.2f;
            camera.Object.Position = new(ExplorationTilePosition.CellCenterToWorld(cell), 0);
        }
    }
}

/// <summary>
/// Without a cell no Look is added, and the camera is left to the map. The solved pages below give
/// a cell, and so a fixed view.
/// </summary>
sealed class PuzzleLanternsBegin() : PuzzlePage("Nightlight", 336);
sealed class PuzzleLanterns() : PuzzlePage("Nightlight", 336, Stand.HalfSolved);
sealed class PuzzleLanternsSolved() : PuzzlePage("Nightlight", 336, Stand.Solved, at: new(7, 9));
sealed class PuzzleBellsBegin() : PuzzlePage("Nightlight", 303);
sealed class PuzzleBells() : PuzzlePage("Nightlight", 303, Stand.HalfSolved);
sealed class PuzzleBellsSolved() : PuzzlePage("Nightlight", 303, Stand.Solved, at: new(9, 15));
sealed class PuzzleGuttersBegin() : PuzzlePage("Nightlight", 304);
sealed class PuzzleGutters() : PuzzlePage("Nightlight", 304, Stand.HalfSolved);
sealed class PuzzleGuttersSolved() : PuzzlePage("Nightlight", 304, Stand.Solved, at: new(20, 9));
sealed class PuzzleQuiltBegins() : PuzzlePage("Nightlight", 306);
sealed class PuzzleQuilt() : PuzzlePage("Nightlight", 306, Stand.HalfSolved);
sealed class PuzzleQuiltSolved() : PuzzlePage("Nightlight", 306, Stand.Solved, at: new(6, 23));
sealed class PuzzleStarsBegin() : PuzzlePage("Nightlight", 307);
sealed class PuzzleStars() : PuzzlePage("Nightlight", 307, Stand.HalfSolved);
sealed class PuzzleStarsSolved() : PuzzlePage("Nightlight", 307, Stand.Solved, at: new(17, 23));

/// Between winch and ferry the whistle sings in which order its valves are to be opened.
sealed class PuzzleValvesBegin() : PuzzlePage("Kettle", 111);
sealed class PuzzleValves() : PuzzlePage("Kettle", 111, Stand.HalfSolved);
sealed class PuzzleValvesSolved() : PuzzlePage("Kettle", 111, Stand.Solved, at: new(8, 20));

/// The goat's letter can't be handed over while its stamp is in pieces.
sealed class PuzzleStampBegins() : PuzzlePage("Letterfall", 204);
sealed class PuzzleStamp() : PuzzlePage("Letterfall", 204, Stand.HalfSolved);
sealed class PuzzleStampSolved() : PuzzlePage("Letterfall", 204, Stand.Solved, at: new(14, 24));

/// What one sees as each of the clouds parts, and at the end.
sealed class Nightlight() : PuzzlePage("Nightlight", 0, parted: 0);
sealed class NightlightHouse() : PuzzlePage("Nightlight", 0, solved: 1, at: new(7, 14), parted: 1);
sealed class NightlightBrook() : PuzzlePage("Nightlight", 0, solved: 2, at: new(21, 8), parted: 2);
sealed class NightlightBed() : PuzzlePage("Nightlight", 0, solved: 3, at: new(24, 6), parted: 2);
/// <summary>
/// As many puzzles are solved as on the page before; what differs is the place and one more in
/// parted.
/// </summary>
sealed class NightlightHill() : PuzzlePage("Nightlight", 0, solved: 3, at: new(7, 21), parted: 3);
sealed class NightlightLamp() : PuzzlePage("Nightlight", 0, solved: 4, at: new(17, 21), parted: 4);
sealed class NightlightLanding() : PuzzlePage("Nightlight", 0, solved: 5, at: new(24, 19));
sealed class NightlightAwake() : PuzzlePage("Nightlight", 0, solved: 5, keys: "f", at: new(17, 21));
sealed class NightlightAtHome() : PuzzlePage("Nightlight", 0, solved: 5, keys: "f", at: new(24, 19));
/// <summary>
/// Has no cell, so unlike its neighbours it leaves the camera free.
/// </summary>
sealed class NightlightWhole() : PuzzlePage("Nightlight", 0, solved: 5, keys: "fw");
sealed class NightlightDark() : PuzzlePage("Nightlight", 0, keys: "w");
