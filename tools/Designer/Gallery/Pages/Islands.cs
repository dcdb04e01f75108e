/*
 * Opens one island from its map file and lets it be looked at and edited with keys. Build parses
 * the file and puts LevelController and Keys on one object; once the level is loaded, Keys parts
 * the first clouds and presses the page's own keys. Press is the one way for both these and typed
 * keys. Edits are only written to the file: WhenSaved calls ReadAgain, which keeps the view in the
 * static field before and opens the page anew, and the new Keys takes the view from there. The
 * pages at the end differ only in island and keys.
 */
using System.Globalization;
using System.Numerics;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Gallery.Diagnostics;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Ground;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Model;

namespace Cloudlift.Gallery.Pages;

/// An island as a new player finds it, to be walked and flown over. Keys: c shows cells, footprints and regions, o lifts all clouds,
/// p lets the nearest part, f brings the story to its end, n turns night and day, w looks at all of it, 1 to 5 go to five places.
/// So many of its clouds have parted already. When the file is saved, the island is there anew as it now is, seen from the same place.
/// m takes what is seen below the pointer, and puts it down where the pointer is then; b plants another of it: the file is written.
abstract class IslandPage(string level, string keys = "", int parted = 0) : IGalleryPage
{
    [Inject] readonly AssetStore assets = null!;
    [Inject] readonly IGameLevel gameLevel = null!;

    public virtual float SecondsToPicture => 4;

    /// How the island was looked at before its file was saved.
    static (string Level, Vector2 Place, float Zoom, string Keys)? before;

    string FileName => $"map/{level}.json";

    /// <summary>
    /// A derived page can add components of its own to the map's object here; it gets the settings
    /// that were already parsed.
    /// </summary>
    protected virtual IEnumerable<Component> More(GameLevelSettings island) => [];

    public IEnumerable<SceneObject> Build()
    {
        var settings = GameLevelSettings.Parse(assets.Content.ReadText(FileName), FileName);
        gameLevel.GoToLevel(settings.GameLevel);
        // A cloud's letter counts by its distance from '0': with parted 2 the clouds '0', '1' and
        // '2' are open from the start, while 'a' counts 49 and stays.
        yield return new SceneObject("Map", [new LevelController(settings), .. More(settings), new Keys(this, settings, keys, [.. GameLevelSettings.Cells(settings.Clouds).Where(cloud => cloud.Letter - '0' <= parted).Select(cloud => cloud.Cell)])]);
        yield return DialogsController.Build();
    }

    /// Something of the file: a row of this list.
    sealed record Held(string List, int Number, string Name, Vector2 Foot, Rect? Bounds);

    sealed class Keys(IslandPage page, GameLevelSettings island, string first, MapCell[] parted) : Component, IUpdated
    {
        /// <summary>
        /// Shares of the map's box and not world positions, so they suit an island of any size. Key
        /// 3 takes (0.5, 0.45), close to the middle.
        /// </summary>
        static readonly Vector2[] places = [new(0.22f, 0.2f), new(0.27f, 0.75f), new(0.5f, 0.45f), new(0.75f, 0.7f), new(0.8f, 0.2f)];

        [Inject] readonly LevelController level = null!;
        [Inject] readonly CameraController camera = null!;
        [Inject] readonly CloudTilemapController clouds = null!;
        [Inject] readonly ExplorationFieldController field = null!;
        [Inject] readonly LightController light = null!;
        [Inject] readonly ObjectsController objectsController = null!;
        [Inject] readonly MapObjectStates states = null!;
        [Inject] readonly LibAllMapItems libAllMapItems = null!;
        [Inject] readonly GuiVisualBlockController guiVisualBlock = null!;
        [Inject] readonly AssetStore assets = null!;
        [Inject] readonly Pictures pictures = null!;

        readonly SceneObject news = Widgets.Value("", 30, Color.White, Color.Parse("#202020"));
        ScreenHold? hud;
        /// <summary>
        /// The typed keys whose effect lasts, in their order, to be pressed again after the file is
        /// saved. The page's own first keys are not in it, since the new page presses those itself.
        /// </summary>
        string pressed = "";
        Held? held;
        Vector2 takenAt;

        protected override void Created()
        {
            // The hold keeps the game's own interface hidden until it is disposed in Destroyed.
            hud = guiVisualBlock.BlockGuiVisual();
            Object.Add(new SceneObject("News", new Canvas { SortingOrder = Layers.Tutorial, TakesPointer = false }, news.At(Anchors.Bottom, 0, 50)));
            Object.Add(new WhenSaved(page.FileName, ReadAgain, Tell));
            // Clouds and keys need the loaded level, so they wait for this event. The clouds part
            // before the first key is pressed.
            level.OnAfterLevelLoaded += () =>
            {
                level.HideHud();
                clouds.OpenClouds(parted);
                Run(PressFirst());
            };
        }

        protected override void Destroyed() => hud?.Dispose();

        /// A dot waits a second.
        IEnumerator<Wait> PressFirst()
        {
            foreach (var key in first)
                if (key == '.')
                    yield return Wait.Seconds(1);
                else
                    Press(key);
            // Only a view of this same island is taken over.
            if (before is not { } last || last.Level != island.Name)
                yield break;
            // Used once: opening the page later by hand begins without it.
            before = null;
            foreach (var key in last.Keys)
                Press(key);
            // Kept on, so that the same keys outlast the next save too.
            pressed = last.Keys;
            // Key w switches the camera controller off to show the whole island; the old place and
            // zoom would spoil that view.
            if (camera.Enabled)
                camera.Look(last.Place, last.Zoom);
        }

        void ReadAgain(string text)
        {
            // The result is not used. A text that cannot be parsed throws here, before the view is
            // stored and the running page is replaced.
            GameLevelSettings.Parse(text, page.FileName);
            before = (island.Name, camera.CameraPosition, camera.Zoom, pressed);
            PageList.Open(page.GetType().Name, Stage);
        }

        void Tell(string what)
        {
            news.Need<Label>().Text = what;
            Console.WriteLine(what);
        }

        /// <summary>
        /// The picture's bounds in world units, relative to the foot. Null when there is no such
        /// picture, which lets the caller try another name with ??.
        /// </summary>
        Rect? BoundsOf(string picture, float size = 1) => pictures.Find(picture)?.Bounds is { } bounds ? Rect.Between(bounds.Min * size * Standing.Size, bounds.Max * size * Standing.Size) : null;

        void TakeOrPut()
        {
            var pointer = Camera.Main(Stage)!.ScreenToWorld(Stage.Input.Pointer);
            if (held is { } thing)
            {
                // The thing moves as far as the pointer did, so it need not be taken at its foot.
                // With the foot at (2, 1), taken at (2.5, 1.5) and put down at (5, 3), the foot
                // comes to (4.5, 2.5).
                Write(assets.Content.ReadText(page.FileName), thing.List, thing.Number, thing.Foot + pointer - takenAt);
                return;
            }
            // The number of each is its row in the file's list, which is how Write finds it again.
            // If the pointer is within no picture's bounds, the one with the nearest foot is
            // taken.
            Held[] all =
            [
                .. island.Decor.Select((place, i) => new Held("decor", i, place.Picture, place.Position,
                    BoundsOf($"island/{place.Picture}", place.Size) ?? BoundsOf($"objects_{island.GameLevel}/{place.Picture}", place.Size))),
                .. island.MapObjects.Select((place, i) => new Held("mapObjects", i, $"thing {place.LibId}", place.Position,
                    BoundsOf(ThingLook.NameOf(pictures, states.PictureOf(place.LibId, 0), 0, island.GameLevel)))),
            ];
            // Of several that are seen there the one in front, whose foot is lowest.
            held = all.Where(one => one.Bounds?.Contains(pointer - one.Foot) == true).MinBy(one => one.Foot.Y) ?? all.MinBy(one => Vector2.DistanceSquared(one.Foot, pointer))!;
            takenAt = pointer;
            // Only scenery becomes the pattern for b; taking a map object leaves the earlier
            // pattern as it was.
            if (held.List == "decor")
                MapEditorToolDecorator.GetInstance().SetCopyBrushObject(new(held.Name));
            Tell($"You have {held.Name}. Press m where it shall stand.");
        }

        /// Another of the scenery that was taken last.
        void Paint()
        {
            // Found by the picture's name and not by the row that was taken, so the pattern still
            // works when rows have moved. The last row with that picture is repeated, and the copy
            // at number + 1 gets the pointer's place.
            var number = Array.FindLastIndex(island.Decor, place => place.Picture == MapEditorToolDecorator.GetInstance().ObjectToCopy?.Name);
            if (number < 0)
                Tell("Take a piece of scenery with m first: b plants another.");
            else
                Write(JsonText.Repeat(assets.Content.ReadText(page.FileName), "decor", number), "decor", number + 1, Camera.Main(Stage)!.ScreenToWorld(Stage.Input.Pointer));
        }

        /// The saved file is read again.
        void Write(string text, string list, int number, Vector2 foot)
        {
            // The file keeps a place as a cell and a shift from its centre. With the centre at (3,
            // 2), a foot at (3.2, 1.9) gives the shift [0.2, -0.1].
            var cell = ExplorationTilePosition.WorldToCell(foot);
            var shift = foot - ExplorationTilePosition.CellCenterToWorld(cell);
            text = JsonText.Replace(text, $"[{cell.X}, {cell.Y}]", list, number, "at");
            // The invariant culture keeps the decimal point: a comma would split one number into
            // two in the list. Both changes are made in the text first, so the file is written
            // once.
            assets.Content.Write(page.FileName, JsonText.Replace(text, string.Create(CultureInfo.InvariantCulture, $"[{shift.X:0.##}, {shift.Y:0.##}]"), list, number, "shift"));
        }

        public void Update()
        {
            if (Stage.Find<Dialog>() is not null)
                foreach (var window in Stage.Find("Windows")?.CollectBelow<Dialog>() ?? [])
                    window.Close(); // the story waits while one looks around
            for (var i = 0; i < Stage.Input.Typed.Count; i++)
            {
                var key = Stage.Input.Typed[i];
                Press(key);
                // Only keys that change the view for good are noted. The places, p and the editing
                // keys m and b are not repeated after a save.
                if (key is 'c' or 'o' or 'f' or 'n' or 'w')
                    pressed += key;
            }
        }

        void Press(char key)
        {
            var box = field.MapBackgroundBox;
            switch (key)
            {
                case 'c':
                    // The overlay does not follow later changes, so in a row of keys c belongs
                    // after those that open clouds or change things.
                    Object.Add(new SceneObject("Cells", new CellsOverlay(island)));
                    break;
                case 'm':
                    TakeOrPut();
                    break;
                case 'b':
                    Paint();
                    break;
                case 'o':
                    clouds.OpenClouds(clouds.Regions.SelectMany(region => region.Cells));
                    break;
                case 'p':
                    var middle = ExplorationTilePosition.WorldToCell(camera.CameraPosition);
                    // Sorts the cells of all active regions by their distance from the cell in
                    // view and opens the clouds at the first. When no region is active the pattern
                    // does not match and nothing happens.
                    if (clouds.Regions.Where(region => region.IsActive).SelectMany(region => region.Cells).Order(Comparer<MapCell>.Create((a, b) => Vector2IntHelper.Distance(a, middle).CompareTo(Vector2IntHelper.Distance(b, middle)))).ToArray() is [var nearest, ..])
                        clouds.OpenClouds(nearest);
                    break;
                case 'f':
                    // ToArray, because deleting things may change the collection that is being
                    // walked. A thing whose last state deletes it is removed, another is set to
                    // that last state, and one without states in the library is left alone.
                    foreach (var thing in objectsController.Each().ToArray())
                        if (libAllMapItems[thing.Type]?[(int)thing.LibId]?.States is { } states)
                            if (states[^1].Actions.Any(action => action.Name == "deleteItem"))
                                thing.OnObjectDelete();
                            else
                                thing.OnObjectSetState(states[^1].Order);
                    break;
                case 'n':
                    // Turns over whatever the light is now, so n pressed twice, also when repeated
                    // after a save, ends where it began.
                    light.SetConfig(new(!light.IsEnabled, Color.Parse("#868cd0")));
                    break;
                case 'w':
                    // The controller is switched off first, so that it does not set its own view
                    // again.
                    camera.Enabled = false;
                    // Size is half the height that is seen. For a box 40 wide and 20 high at an
                    // aspect of 1.6, the width needs a height of 25, more than 20, so the size is
                    // 12.5.
                    Camera.Main(Stage)!.Size = Math.Max(box.Height, box.Width / Camera.Main(Stage)!.Aspect) / 2;
                    camera.Object.Position = new(box.Centre, 0);
                    break;
                case >= '1' and <= '5':
                    // The digit's distance from '1' is the index: '1' gives 0 and '5' gives 4, the
                    // last place.
                    camera.JumpToPosition(box.Min + places[key - '1'] * box.Size);
                    break;
            }
        }
    }
}

sealed class KettleRock() : IslandPage("Kettle");
sealed class KettleRockWhole() : IslandPage("Kettle", "fow");
/// <summary>
/// The clouds go first and the cells come last, so the overlay is made when the clouds have been
/// opened.
/// </summary>
sealed class KettleRockCells() : IslandPage("Kettle", "owc");
sealed class KettleRockEvening() : IslandPage("Kettle", "fown");
sealed class LetterfallEvening() : IslandPage("Letterfall", "fown");
/// <summary>
/// Three dots wait three seconds before p, so that the clouds are seen whole before the nearest
/// part.
/// </summary>
sealed class KettleRockParting() : IslandPage("Kettle", "...p");
sealed class Letterfall() : IslandPage("Letterfall");
sealed class LetterfallWhole() : IslandPage("Letterfall", "fow");
sealed class LetterfallCells() : IslandPage("Letterfall", "owc");
sealed class NightlightCells() : IslandPage("Nightlight", "owc");
