using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Ground;
using Cloudlift.Game.Map.Npcs;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Map.Screen;

namespace Cloudlift.Game.Map.Timelines;

/// One scene while it plays: its lines are the tracks of a clip. Everybody and everything is given back at its end, however it comes.
public sealed class ScenePlayer(string name, SceneScript script, string island, ClipEnd mode, Action? callback) : Component, IAnimated
{
    [Inject] readonly Pictures pictures = null!;
    [Inject] readonly GameLevelSettings level = null!;
    [Inject] readonly MapObjectStates states = null!;
    [Inject] readonly ExplorationSettings settings = null!;
    [Inject] readonly ILibNpc libNpc = null!;
    [Inject] readonly NpcHub npcHub = null!;
    [Inject] readonly CharactersGroupController charactersGroup = null!;
    [Inject] readonly ObjectsController objectsController = null!;
    [Inject] readonly Breeze breeze = null!;
    [Inject] readonly LightController light = null!;
    [Inject] readonly CameraController cameraController = null!;
    [Inject] readonly MasterCameraController masterCamera = null!;
    [Inject] readonly ZoomController zoomController = null!;
    [Inject] readonly TouchBlocksController touchBlocks = null!;
    [Inject] readonly LetterBoxController letterBox = null!;
    [Inject] readonly ITimelineDispatcher dispatcher = null!;
    [Inject] readonly IVisualActionsController visualActions = null!;
    [Inject] readonly IGamePopUps popUps = null!;
    [Inject] readonly MapVoices voices = null!;
    [Inject] readonly IExplorationSoundDispatcher sounds = null!;

    const float GivesZoomBack = 1, OthersReach = 1.7f;

    /// So long one sees nothing of a scene that begins behind a curtain.
    const float CoverGoes = 0.2f;
    static readonly Rect nothing = new(float.NaN, float.NaN, 0, 0);

    readonly Clip clip = new(name, script.Length);
    readonly OrderedDictionary<string, SceneBody> bodies = [];
    readonly Dictionary<string, ExplorationContinuesSoundController> loops = [];
    readonly List<SceneClouds> clouds = [];
    readonly SceneColor shadow = new(default);
    ClipPlayer player = null!;
    SceneCamera? camera;
    ScreenHold? touches, bars;
    bool isOver, isGivenBack;

    public string Name => name;
    public float Length => clip.Length;
    public float Now => player.Moment;
    public bool IsOver => isOver;

    /// It takes neither touches nor HUD.
    public bool IsAside { get; init; }
    public bool TakesCamera { get; init; } = true;

    /// It stands still, for whoever looks at it moment by moment.
    public bool Paused { get; set; }

    /// Shows this moment. Clouds that have parted stay so, and nothing is heard.
    public void Seek(float time) => player.Seek(Math.Clamp(time, 0, Length));

    protected override void Created()
    {
        player = new(this);
        if (!IsAside)
            TakeScreen();
        if (TakesCamera)
            masterCamera.AddHandler(CameraHandlerType.Scene);
        try { Build(); }
        catch (Exception failure) when (failure is InvalidDataException or KeyNotFoundException)
        {
            Log.Error($"[Scene] {SceneScript.PathOf(name)}: {failure.Message}. The story goes on without it");
            Finish();
            Object.Destroy(); // there is no last picture that could stay
            return;
        }
        player.Play(clip, mode);
        player.Advance(0, out _);
    }

    void TakeScreen()
    {
        (touches, bars) = (touchBlocks.BlockTouches(), script.Bars ? letterBox.Show() : null);
        dispatcher.TimelineStart();
    }

    /// The story may have something to show that needs no HUD: then it comes back after that.
    void GiveBack(bool storyGoesOn = false)
    {
        if (isGivenBack)
            return;
        isGivenBack = true;
        if (TakesCamera)
        {
            camera?.IsFree = true;
            masterCamera.RemoveHandler(CameraHandlerType.Scene);
        }
        if (IsAside)
            return; // it may wait for a tap on what it shows: the player can push the map, and sees it from as near until then
        GiveZoomBack();
        GiveScreenBack(storyGoesOn);
    }

    void GiveZoomBack()
    {
        if (TakesCamera && camera is { IsUsed: true })
            zoomController.GiveBack(GivesZoomBack);
    }

    void GiveScreenBack(bool storyGoesOn)
    {
        touches?.Dispose();
        if (storyGoesOn)
        {
            bars?.PassControl();
            dispatcher.TimelinePassGuiControl();
            return;
        }
        bars?.Dispose();
        dispatcher.TimelineFinished();
    }

    void IAnimated.Animate()
    {
        if (!IsAlive || Paused)
            return;
        if (!player.Advance(Time.Delta, out _) && (mode != ClipEnd.Loop || player.Time < Length))
            return;
        Finish();
        if (!IsAlive)
            return;
        if (mode == ClipEnd.Stop)
            Object.DestroyNow(); // before one sees the next picture
        else if (!isGivenBack)
        {
            GiveBack(storyGoesOn: true); // only its picture stays
            Run(LetPeopleGo());
        }
    }

    /// Once the story rests the player needs those who walk for them. Who isn't among them goes on with what is played again and again.
    IEnumerator<Wait> LetPeopleGo()
    {
        yield return Wait.While(() => visualActions.HasActiveActions);
        foreach (var (who, body) in bodies)
            if (body is SceneActor actor && (mode == ClipEnd.Hold || charactersGroup.Characters.Any(character => character.Id == who)))
                actor.End();
    }

    /// The story first: what it changes is so when the map's own people and things come back.
    void Finish()
    {
        if (isOver)
            return;
        isOver = true;
        try { callback?.Invoke(); }
        catch (Exception failure) { Log.Exception($"after the scene {name}", failure); }
    }

    protected override void Destroyed()
    {
        Finish(); // somebody may be waiting for it
        if (Stage.IsQuitting)
            return;
        foreach (var (who, body) in bodies)
        {
            body.End();
            if (body is SceneActor && level.PlayerLight.IsEnabled && !IsLeader(who) && npcHub.Find(who) is { IsAlive: true, IsVisible: true } npc)
                npc.Carry(new SceneObject("Afterglow", new CharacterLight(OthersLight) { Goes = true }));
        }
        foreach (var bank in clouds)
            bank.End();
        if (!shadow.IsEmpty)
            light.SetConfig(light.Usual);
        if (!IsAside || script.Script.Any(line => line.Music != null || line.Sound == "*"))
            voices.LetGo();
        if (charactersGroup is { IsAlive: true, CharactersInited: true })
            charactersGroup.StorePosition();
        GiveBack();
        if (IsAside)
            GiveZoomBack();
    }

    // ---- From lines to tracks

    void Build()
    {
        // Only the time counts; lines of the same moment in their order.
        var lines = script.Script.Where(line => (line.Island is null || line.Island == island) && !(line.IfHere && !npcHub.NpcExists(line.Who!))).OrderBy(line => line.At).ToArray();
        foreach (var line in lines)
            if (line.Who is { } who && !bodies.ContainsKey(who))
                bodies.Add(who, CreateActor(who));
            else if (line.Thing is { } thing && !bodies.ContainsKey(thing.Id))
                bodies.Add(thing.Id, CreateThing(thing, line));
        camera = new(cameraController, settings);
        shadow.First = light.GetCurrentConfig().ShadowColor;
        foreach (var line in lines)
            Add(line);
        var isCovered = ICover.IsOver(Stage);
        foreach (var (_, body) in bodies)
            body.Prepare(time => isCovered && time < CoverGoes ? nothing : TakesCamera ? camera.ViewAt(time) : Camera.Main(Stage)!.WorldRect, script.Length);
        foreach (var (_, body) in bodies)
            clip.Add(body);
        if (TakesCamera)
            clip.Add(camera);
        if (TakesCamera && camera.IsUsed)
            zoomController.Borrow();
        if (!shadow.IsEmpty)
            clip.Add(new Follower(time => light.SetShadow(shadow.At(time))));
    }

    void Add(SceneLine line)
    {
        var body = line.Who != null ? bodies[line.Who] : line.Thing is { } thing ? bodies[thing.Id] : null;
        body?.Add(line, Find);
        if (body != null && line.Says is { } text)
            clip.At(line.At, () => popUps.CreateTextBubble(body.Pivot, text, line.For > 0 ? line.For : float.NaN));
        if (line.Camera != null || line.Shake != null)
            camera!.Add(line, Find);
        if (line.Light is { } colour)
            shadow.Add(line, colour);
        if (line.Clouds is { } region)
            AddClouds(line, (char)('0' + region));
        if (line.Sound == "*")
            clip.At(line.At, () => FadeAll(line.Volume ?? 1, line.For));
        else if (line.Sound is { } sound)
            clip.At(line.At, () => Sound(sound, line.Volume ?? 1, line.For));
        if (line.Music is { } music)
        {
            voices.Prepare(music);
            clip.At(line.At, () => voices.Play(music, line.Volume ?? 1, line.For, line.From));
        }
    }

    void FadeAll(float volume, float seconds)
    {
        voices.FadeAll(volume, seconds);
        foreach (var (_, loop) in loops)
            loop.Fade(volume, seconds);
    }

    /// What goes on somewhere on the island, beside everything else, isn't heard from afar: it comes from whose scene it is.
    /// And it holds its breath as long as a scene has the screen.
    void Sound(string sound, float volume, float seconds)
    {
        if (sounds.IsLoop(sound))
        {
            if (!loops.TryGetValue(sound, out var loop))
            {
                loops.Add(sound, loop = new() { IsEverywhere = !IsAside, Presence = seconds > 0 ? 0 : volume });
                Object.Add(new SceneObject(sound, loop) { Position = -Object.Position });
                loop.SetSoundAsset(sounds.FindContinues(sound));
            }
            loop.Fade(volume, seconds);
        }
        else if (!IsAside || TakesCamera)
            sounds.FireOnceEvent(sound, volume);
        else if (!dispatcher.IsPlaying && ExplorationContinuesSoundController.Nearness(Camera.Main(Stage), new(-Object.Position.X, -Object.Position.Y)) is > 0 and var near)
            sounds.FireOnceEvent(sound, volume * near);
    }

    void AddClouds(SceneLine line, char region)
    {
        if (line.Up is null && line.Opacity is null)
        {
            clip.At(line.At, () => SceneClouds.Part(Stage, region, cameraController.CameraPosition));
            return;
        }
        var bank = clouds.Find(bank => bank.Region == region);
        if (bank is null)
        {
            clouds.Add(bank = new(region));
            clip.At(line.At, () => bank.Lift(Stage));
            clip.Add(bank);
        }
        bank.Add(line);
    }

    SceneActor CreateActor(string who) => new(who, libNpc.PersonOf(who), npcHub, sounds, Object, LightOf(who));

    /// In the dark one has to see their faces.
    CharacterLight? LightOf(string who) =>
        !level.PlayerLight.IsEnabled ? null : IsLeader(who) ? new(level.PlayerLight) : new(OthersLight) { Comes = true };

    /// Who carries a light on the map, too.
    bool IsLeader(string who) => npcHub.Leader?.Id == who;

    PlayerLightConfig OthersLight => level.PlayerLight with { Scale = OthersReach };

    SceneThing CreateThing(SceneSpot thing, SceneLine first) => new(thing.Id, Object, (body, look) => FindLook(body, thing, look), FindOriginal(thing, first));

    SceneThing.Original? FindOriginal(SceneSpot thing, SceneLine first)
    {
        if (thing.Name is null)
            return FindMapObject(thing.Number) is { } mapObject && mapObject.Get<MapItemView>() is { } view
                ? new(mapObject.Position, view.LookName, view.SetPlayed) { SetDisguised = isDisguised => mapObject.Parts(part => part.SetDisguised(isDisguised)) } : null;
        if (first is not { Look.Name: { } picture, To.Cells: [var cell, ..] } || breeze.Find(picture, ExplorationTilePosition.CellCenterToWorld(cell) + (first.Shift ?? default), within: 1) is not { } scenery)
            return null;
        // What the story brings and takes away has its shadow beside it.
        var isPassing = scenery.Parent is { Name: TilemapRender.Passing };
        var views = (isPassing ? scenery.Parent! : scenery).CollectBelow<SpriteRenderer>().Select(view => (View: view, view.SeenBy)).ToArray();
        return new(new(scenery.Position.X, scenery.Position.Y), picture, isPlayed =>
        {
            foreach (var (view, seenBy) in views)
                view.SeenBy = isPlayed ? default : seenBy;
        }, scenery.Scale.Y / Standing.Size, scenery.Need<SpriteRenderer>().FlipX, IsScenery: true, HasShadow: isPassing);
    }

    MapObjectController? FindMapObject(int libId) => objectsController.Each().FirstOrDefault(mapObject => mapObject.LibId == libId);

    ThingLook FindLook(SpriteRenderer body, SceneSpot thing, SceneSpot look)
    {
        var picture = look.Name ?? ThingLook.NameOf(pictures, states.PictureOf((uint)thing.Number, look.Number), look.Number, level.GameLevel);
        var found = new ThingLook(body, pictures, picture, light);
        ShiningPictures.Light(picture, found, body);
        return found;
    }

    /// Whoever and whatever lines look at or go to, also when the scene doesn't move them.
    SceneBody? Find(SceneSpot spot)
    {
        if (bodies.TryGetValue(spot.Id, out var known))
            return known;
        Vector2? place = spot.Name is { } who ? npcHub.NpcExists(who) ? npcHub[who].WorldPosition : null : FindMapObject(spot.Number)?.Position;
        return place is { } there ? new SceneMark(spot.Id, there) : throw new KeyNotFoundException($"there is no {spot} here");
    }

    /// A place that never moves.
    sealed class SceneMark : SceneBody
    {
        public SceneMark(string name, Vector2 place) : base(name) => Start = new(place);

        public override void Apply(float time, float weight) { }
        public override void End() { }
    }

    sealed class Follower(Action<float> follow) : Track
    {
        public override float Length => 0;
        public override void Apply(float time, float weight) => follow(time);
    }
}
