using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Map.Windows.Collections;

/// The moment that a collection is for. The whole picture gets its golden frame and the island's medal; then the island's chest
/// drops into the middle, waits for a tap, and bursts open.
public sealed class CollectionGetRewardView(int episode, CollectionItemType type) : Moment
{
    /// Of the middle of the picture and of the chest, above that of the screen.
    const float PictureUp = -20, ChestUp = -150;

    /// Hops of the chest until a hand shows what to do, and seconds in which one has seen the whole picture.
    const int Patience = 3;
    const float Looks = 1.8f;

    static readonly Color Gold = Color.Parse("#ffc24a");

    [Inject] readonly IResourceManager resourceManager = null!;
    [Inject] readonly Pictures pictures = null!;
    [Inject] readonly IGameCollections gameCollections = null!;
    [Inject] readonly ILocalization localization = null!;
    [Inject(Optional = true)] readonly IExplorationSoundDispatcher? sounds = null;

    readonly Casket chest = new($"moments/chest_{episode}_") { HasSteam = episode == 1 };
    SceneObject? hand;
    int hops;

    /// What the reward flies out of.
    public SceneObject RewardDropPosition => chest.Mouth;

    public SceneObject Build()
    {
        chest.OnLanded += Landed;
        return Build(ChestUp + 60, episode);
    }

    // ---- The picture

    /// It comes from where its pieces have just joined.
    /// <param name="from">in pixels of the window</param>
    public IEnumerator<Wait> ShowPicture(Rect from)
    {
        Light.Strength = 1.15f;
        var shown = new Picture { TakesPointer = false };
        resourceManager.LoadCollectionFullPuzzle(episode, shown.Show);
        if (shown.Sprite is not { Rectangle: var whole } sprite)
            yield break;
        // Frame and medal need their room, too.
        var share = Math.Min(1, Area.Of(Scene).Width / 1420);
        var room = new Vector2(960, 600) * share;
        var scale = Math.Min(room.X / whole.Width, room.Y / whole.Height);
        var (width, height) = (whole.Width * scale, whole.Height * scale);
        var (seams, seamsLight) = (new Picture("moments/seams") { TakesPointer = false, Color = Color.Clear }, new Shine("moments/seams") { Color = Color.Clear });
        var flash = new Shine(sprite) { Color = Color.Clear };
        SceneObject Part(string name, float w, float h, params ReadOnlySpan<object> parts) => new SceneObject(name, new Area(w, h)).With(parts).At(Anchors.Center);
        var frame = Part("Frame", width * 1.1875f, height * 1.32f, new Picture("moments/golden_frame") { TakesPointer = false }, new Group());
        var medal = Part("Medal", 300 * share, 357 * share, new Picture($"moments/medal_{episode}") { TakesPointer = false, KeepsAspect = true })
            .At(Anchors.Center, width * 0.533f, -height * 0.447f);
        var picture = Part("Picture", width, height, shown,
            Part("Seams", width * 1.1f, height * 1.16f, seams, seamsLight), Part("Flash", width, height, flash), frame, medal).At(Anchors.Center, 0, PictureUp);
        var (frameGroup, all) = (frame.Need<Group>(), picture.Add(new Group()));
        Scene.Add(picture);
        var start = Area.Of(Scene).FromScreen(from.Centre) - new Vector2(0, PictureUp);
        var startSize = from.Width / Area.Of(Scene).ScreenBounds.Width * Area.Of(Scene).Width / width;
        var motion = new Animator { Unscaled = true };
        var closes = new Clip("Closes")
            .Value(v => Area.Of(picture).Nudge = start * (1 - v), (0, 0), (0.45f, 1))
            .Scale(picture, (0, startSize), (0.45f, 1, Ease.Overshoot), (0.98f, 1), (1.03f, 1.035f, Ease.Out), (1.2f, 1), (1.32f, 0.985f, Ease.Out), (1.5f, 1))
            .Value(v => (seams.Color, seamsLight.Color) = (Color.Parse("#ff9d1c").WithAlpha(v), Gold.WithAlpha(v)),
                (0, 0), (0.25f, 0), (0.6f, 1, Ease.Linear), (0.75f, 0, Ease.Linear))
            .Value(v => flash.Color = Color.White.WithAlpha(v), (0, 0), (0.55f, 0), (0.68f, 0.42f, Ease.Linear), (0.95f, 0, Ease.Out))
            // From outside, and shut.
            .Value(v => frameGroup.Opacity = v, (0, 0), (0.65f, 0), (0.8f, 1, Ease.Linear)).Scale(frame, (0, 1.7f), (0.65f, 1.7f), (1, 1, Ease.Overshoot))
            .At(0.95f, () => Shut(picture));
        Stamp(closes, medal, at: 1.2f);
        motion.Layer().State("Closes", closes);
        motion.Layer().State("Leaves", new Clip("Leaves")
            .Value(v => all.Opacity = v, (0, 1), (0.1f, 1), (0.3f, 0, Ease.Linear))
            .Value(v => Area.Of(picture).Nudge = new(0, v), (0, 0), (0.3f, 320, Ease.In))
            .Scale(picture, (0, 1), (0.3f, 0.5f, Ease.In)));
        picture.Add(motion);
        yield return Wait.RealSeconds(0.75f);
        Say($"COLLECTIONS_WHOLE_{episode}");
        yield return Wait.RealSeconds(0.75f);
        yield return Wait.For(UntilTapped(Looks));
        motion.Play("Leaves");
        Hush();
        yield return Wait.RealSeconds(0.3f);
        picture.Destroy();
    }

    /// The island's medal comes down on it.
    static void Stamp(Clip clip, SceneObject medal, float at)
    {
        var group = medal.Add(new Group());
        clip.Value(v => group.Opacity = v, (0, 0), (at, 0), (at + 0.04f, 1, Ease.Linear))
            .Scale(medal, (0, 2.6f), (at, 2.6f), (at + 0.13f, 1, Ease.In), (at + 0.2f, 1.12f, Ease.Out), (at + 0.35f, 1))
            .Turn(medal, (0, 30), (at, 30), (at + 0.13f, -8, Ease.In)).At(at + 0.13f, () => medal.Add(Burst.Of(24, 160).At(Anchors.Center)));
    }

    void Shut(SceneObject picture)
    {
        sounds?.FireOnceEvent("PictureWhole");
        // What the tears had frayed off flies out from behind it.
        var scraps = new SceneObject("Scraps", new Area(),
            new Burst(44, 800) { Bits = Scraps(), Size = (50, 110), Speed = (900, 2300), Lifetime = (0.9f, 1.7f), Gravity = 500, Spin = 260 })
            .At(Anchors.Center, 0, PictureUp);
        Scene.Add(scraps);
        scraps.MoveToFirst();
        picture.Add(Burst.Of(40, 900).At(Anchors.Center));
    }

    /// Bits of this picture: painted ones of the first, and small ones cut from where the others were torn.
    Sprite[] Scraps()
    {
        const int Size = 34;
        if (episode == 1)
            return [.. Enumerable.Range(1, 6).Select(number => pictures[$"moments/scrap_{number}"])];
        var scraps = new List<Sprite>();
        var pieces = gameCollections.GetCollectionStatus(episode, type).Total;
        for (var piece = 1; piece <= pieces; piece++)
            resourceManager.LoadCollectionPuzzle(episode, piece, Cut);
        return [.. scraps];

        void Cut(Resource<Sprite> piece)
        {
            using (piece)
                if (piece.Instance is { } torn)
                    foreach (var (x, y) in new[] { (0.72f, 0.25f), (0.3f, 0.74f) })
                        scraps.Add(new(torn.Texture, new(torn.Rectangle.X + (int)(x * torn.Rectangle.Width), torn.Rectangle.Y + (int)(y * torn.Rectangle.Height), Size, Size), "scrap"));
        }
    }

    // ---- The lost things

    /// They come together once more, one after the other, and get their medal.
    public IEnumerator<Wait> ShowThings()
    {
        const float Each = 0.22f;
        Light.Strength = 1;
        Say("COLLECTIONS_ARTIFACTS_DONE");
        var things = gameCollections.GetEpisodeCollection(episode, type).ToArray();
        var apart = Math.Min(330, 0.9f * Area.Of(Scene).Width / things.Length);
        var (group, motion, shelf) = (new Group(), new Animator { Unscaled = true }, new SceneObject("Things", Area.Fill()));
        Scene.Add(shelf.With(group, motion));
        for (var i = 0; i < things.Length; i++)
        {
            var aside = i - (things.Length - 1) / 2f;
            // In a bow, as if for a photograph.
            var thing = new SceneObject("Thing", new Area(0.9f * apart, 0.9f * apart),
                Icon("", 0.9f * apart).As(out Picture picture).At(Anchors.Center))
                .At(Anchors.Center, aside * apart, 70 - 26 * aside * aside);
            resourceManager.LoadCollectionArtifact(things[i].Id, picture.Show);
            thing.Add(new Arrival(new(aside * 200, -800), new(0, 260), i * Each, () =>
            {
                sounds?.FireOnceEvent("PieceFits");
                thing.Add(Burst.Of(16, 0.5f * apart).At(Anchors.Center));
            }) { Larger = 0.6f });
            shelf.Add(thing);
        }
        var medal = new SceneObject("Medal", new Area(260, 310), new Picture($"moments/medal_{episode}") { TakesPointer = false, KeepsAspect = true }).At(Anchors.Center, 0, -250);
        var stamps = new Clip("Stamps");
        var whole = things.Length * Each + 0.6f;
        Stamp(stamps.At(whole + 0.13f, () => sounds?.FireOnceEvent("PictureWhole")), medal, whole);
        motion.Layer().State("Stamps", stamps);
        motion.Layer().State("Leaves", new Clip("Leaves")
            .Value(v => group.Opacity = v, (0, 1), (0.1f, 1), (0.3f, 0, Ease.Linear))
            .Value(v => Area.Of(shelf).Nudge = new(0, v), (0, 0), (0.3f, 320, Ease.In)));
        shelf.Add(medal);
        yield return Wait.RealSeconds(whole + 0.4f);
        yield return Wait.For(UntilTapped(Looks));
        motion.Play("Leaves");
        yield return Wait.RealSeconds(0.3f);
        shelf.Destroy();
    }

    // ---- The chest

    /// The island's other collection has had its moment already.
    bool IsLast => gameCollections.IsCollectionRewardReceived(episode, type == CollectionItemType.Scroll ? CollectionItemType.Artifact : CollectionItemType.Scroll);

    /// Until the player has tapped it, and it can't hold it any longer: then it bursts.
    public IEnumerator<Wait> ShowReward()
    {
        Light.Strength = 0.7f;
        Scene.Add(chest.Build(ChestUp));
        chest.Drop();
        Say(IsLast ? "COLLECTIONS_ALL"
            : type == CollectionItemType.Scroll ? "COLLECTIONS_SCROLLS_DONE" : "COLLECTIONS_ARTIFACTS_DONE",
            localization.Translate($"EPISODE_{episode}"));
        yield return Wait.RealSeconds(Casket.DropTime * 0.6f);
        yield return Wait.For(UntilTapped());
        hand?.Destroy();
        Light.Strength = 0.9f;
        chest.Strain();
        sounds?.FireOnceEvent("ChestStrain");
        yield return Wait.RealSeconds(Casket.StrainTime);
        Light.Strength = 1.1f;
        chest.Burst();
        sounds?.FireOnceEvent(episode switch { 1 => "ChestBurst", 2 => "ParcelBurst", _ => "MusicBoxBurst" });
        Hush();
        Scene.Add(new SceneObject("Confetti", Area.Fill(), new Confetti()));
    }

    void Landed()
    {
        hops++;
        sounds?.FireOnceEvent(hops == 1 ? "ChestDrops" : "ChestHops");
        if (hops == 1)
            Shake();
        if (hops == Patience + 1)
            ShowHand();
    }

    /// It taps the chest, for whoever waits.
    void ShowHand()
    {
        var picture = new Picture("moments/hand") { TakesPointer = false };
        var (group, motion) = (new Group(), new Animator { Unscaled = true });
        hand = new SceneObject("Hand", new Area(380, 420) { Pivot = new(0.241f, 0.903f) }, picture, group, motion).At(Anchors.Center, 120, ChestUp + 62);
        motion.Layer().State("Taps", new Clip("Taps", 1.5f) { Loops = true }
            .Steps<string>(name => picture.Name = name, (0, "moments/hand"), (0.45f, "moments/hand_pressed"), (0.7f, "moments/hand"))
            .Value(v => Area.Of(hand).Nudge = new(v, -v), (0, 40), (0.45f, 0), (0.7f, 0), (1, 40)));
        Scene.Add(hand);
    }
}
