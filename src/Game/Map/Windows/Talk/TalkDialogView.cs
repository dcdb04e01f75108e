using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Rewards;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Map.Windows.Talk;

/// Who stands where while people talk, and what is read: said aloud, written in a letter, or told over the scene.
sealed class TalkDialogView : Component, ILateUpdated
{
    /// From the middle of the window, the first one on the left. They stand closer where it is less wide.
    static readonly float[] Places = [-660, -220, 220, 660];

    /// The same while they talk about something that stands between them. Even the widest of them end behind what is said.
    static readonly float[] Aside = [-695, -275, 275, 695];

    /// From where people are seen, up to where words reach, and faces; and half of a face.
    const float Feet = 185, Words = 330, Faces = 850, Cheek = 230;

    const float Margin = 20, NameShare = 0.9f;

    /// Below this share of the usual width they stand side by side from edge to edge, and what they talk about is seen above them.
    const float Narrow = 0.74f;

    [Inject] readonly IResourceManager resourceManager = null!;

    readonly DialogActorView[] actorViews = [.. Places.Select(x => new DialogActorView(x))];
    readonly float[] standsAt = [.. Places];
    readonly Dictionary<int, TextContainer> containers = [];
    IReadOnlyList<NpcInfo> actors = [];
    bool isArranged, makesRoom;
    TextContainer? current;
    float room, spread = 1, size = 1;
    int speaksAt;

    /// Name: the speaker's. Ground: what the design chooses a picture for.
    sealed record TextContainer(SceneObject Object, LocalizationLabel Text, SceneObject? Name = null, Picture? Ground = null)
    {
        readonly float width = Area.Of(Object).Width;

        /// Words find room in less width; a letter's lines don't.
        public void Fit(float room)
        {
            if (Ground is null)
                Area.Of(Object).Width = Math.Min(width, room);
            else
                Object.Scale = new(Math.Min(1, room / width));
        }
    }

    public SceneObject Build()
    {
        containers[DialogPhrase.TYPE_DIALOG] = Spoken();
        containers[DialogPhrase.TYPE_LETTER] = Letter();
        containers[DialogPhrase.TYPE_CUTSCENE] = Told();
        var stage = new SceneObject("Actors", Area.Fill());
        foreach (var place in actorViews)
            stage.Add(place.Build());
        var root = new SceneObject("Talk", Area.Fill(), this, DuskBelow(), stage);
        foreach (var container in containers.Values)
        {
            container.Object.Active = false;
            root.Add(container.Object);
        }
        return root;
    }

    static TextContainer Spoken()
    {
        var speech = Speech("", "", isLeft: true);
        var name = speech.Child("Name")!;
        Area.Of(name).Anchors = Anchors.Top;
        return new(speech, speech.Child("Text")!.Need<LocalizationLabel>(), name);
    }

    /// The words stand on the sheet's lines.
    static TextContainer Letter()
    {
        var ground = new Picture { TakesPointer = false };
        var text = new LocalizationLabel();
        return new(new SceneObject("Letter", new Area(1240, 700), ground,
            new SceneObject("Text", new Area(980, 350) { Anchors = Anchors.Bottom, Pivot = new(0.5f, 0), Offset = new(0, 88) },
            new Label { Font = Style.Font, FontSize = 50, SmallestFontSize = Style.Small, Color = Style.Ink, Align = new(0, 1), LineSpacing = 0.978f }, text)), text, Ground: ground);
    }

    static TextContainer Told()
    {
        var line = new SceneObject("Told", new Area(1500, 200) { Pivot = new(0.5f, 0) }, new Label
        {
            Font = Style.HeavyFont, FontSize = Style.Large, SmallestFontSize = Style.Small, Color = Style.Light, OutlineWidth = 5, OutlineColor = Style.Dusk,
        }, new LocalizationLabel()).At(Anchors.Bottom, 0, 70);
        return new(line, line.Need<LocalizationLabel>());
    }

    /// Not arranged: the design leaves it to us who stands where.
    public void Init(IReadOnlyList<NpcInfo> actors, bool isArranged, bool makesRoom)
    {
        (this.actors, this.isArranged, this.makesRoom) = (actors, isArranged, makesRoom);
        if (actors.Count > Places.Length)
            Log.Error($"Actors more then {Places.Length}");
    }

    public void UpdateInfo(DialogPhrase phrase)
    {
        if (containers.GetValueOrDefault(phrase.Type) is not { } container)
            return;
        if (container != current)
        {
            if (current != null)
                current.Object.Active = false;
            (current, container.Object.Active) = (container, true);
        }
        container.Text.Show(phrase.PhraseLocId);
        if (container.Ground is { } ground)
            resourceManager.LoadTextContainer(phrase.HasTextBackground ? phrase.TextBackground! : "letter", ground.Show);
        ShowActors(phrase, container.Name);
    }

    /// They make room for letters and for what is told.
    void ShowActors(DialogPhrase phrase, SceneObject? name)
    {
        for (var place = 0; place < actorViews.Length; place++)
            if ((isArranged ? phrase.GetActorAtPosition(place) : DefaultActorAt(place)) is var position && position != DialogPhrase.NEUTRAL_ACTOR)
                actorViews[place].SetActor(actors.FirstOrDefault(actor => actor.StringId == position));
        for (var place = 0; place < actorViews.Length; place++)
        {
            var view = actorViews[place];
            var emotion = isArranged ? phrase.GetEmotion(place) : DialogPhrase.NEUTRAL_EMOTION;
            view.Object.Active = view.Actor != null && name != null;
            if (view.Actor is not { } actor)
                continue;
            // Whoever is alone between the others stands in the middle.
            standsAt[place] = makesRoom ? Aside[place] : place is 1 or 2 && actorViews[3 - place].Actor is null ? 0 : Places[place];
            var speaks = actor.Id == phrase.NpcId;
            view.UpdateView(speaks, speaks && emotion == DialogPhrase.NEUTRAL_EMOTION ? phrase.NpcEmotion : emotion);
            if (speaks && name != null)
            {
                name.GetBelow<LocalizationLabel>()!.Show($"NPC_NAME_{actor.Id}");
                speaksAt = place;
            }
        }
        Arrange();
        if (name != null)
            UpdateMindBubble(phrase.Bubble);
    }

    /// The largest part of the window where neither faces nor words are, as shares of it.
    public Rect FreeRoom()
    {
        var room = Area.Of(Object).Size;
        var (faces, cheek) = (Feet + (Faces - Feet) * size, Cheek * size);
        var above = new Rect(0, faces, room.X, room.Y - faces);
        var (beside, from) = (new Rect(0, Words, 0, room.Y - Words), 0f);
        foreach (var face in Present.Select(place => room.X / 2 + PlaceOf(place)).Order().Append(room.X + cheek))
        {
            if (face - cheek - from > beside.Width)
                beside = beside with { X = from, Width = face - cheek - from };
            from = face + cheek;
        }
        var free = Math.Min(above.Width, above.Height) > Math.Min(beside.Width, beside.Height) ? above : beside;
        return new(free.X / room.X, free.Y / room.Y, free.Width / room.X, free.Height / room.Y);
    }

    void ILateUpdated.LateUpdate()
    {
        if (Area.Of(Object).Width is var width && width == room)
            return;
        (room, spread) = (width, Math.Min(1, width / Canvas.Reference.X));
        foreach (var container in containers.Values)
            container.Fit(width - 2 * Margin);
        Arrange();
    }

    IEnumerable<int> Present => Enumerable.Range(0, Places.Length).Where(place => actorViews[place].Actor != null);

    /// From the middle of the window.
    float PlaceOf(int place)
    {
        if (spread >= Narrow)
            return standsAt[place] * spread;
        var (before, others, reach) = (Present.Count(other => other < place), Present.Count() - 1, room / 2 - Cheek * size);
        return others > 0 ? reach * (2f * before / others - 1) : Math.Clamp(standsAt[place], -reach, reach);
    }

    /// The ribbon over the panel's rim is below whoever speaks.
    void Arrange()
    {
        size = spread >= Narrow ? spread : Math.Min(1, room / (2 * Cheek * Math.Max(Present.Count(), 1)));
        for (var place = 0; place < actorViews.Length; place++)
        {
            actorViews[place].Size = size;
            MoveTo(actorViews[place].Object, PlaceOf(place));
        }
        if (containers[DialogPhrase.TYPE_DIALOG].Name is { } name)
            MoveTo(name, PlaceOf(speaksAt) * NameShare);

        static void MoveTo(SceneObject part, float x) => Area.Of(part).Offset = Area.Of(part).Offset with { X = x };
    }

    /// They come in from both ends, in the order of their numbers.
    string DefaultActorAt(int place)
    {
        var actor = place < (actorViews.Length + 1) / 2 ? 2 * place : 2 * (actorViews.Length - 1 - place) + 1;
        return actor < actors.Count && actors.Count <= actorViews.Length ? actors[actor].StringId! : DialogPhrase.NEUTRAL_ACTOR;
    }

    // ---- Thoughts

    /// A quest stays in mind until they part.
    public void UpdateMindBubble(MindBubble bubble)
    {
        if (actorViews.Any(place => place.Bubble.QuestBubbleActive))
            return;
        foreach (var place in actorViews)
            place.Bubble.UpdateView(place.Actor?.Id == bubble.NpcId ? bubble : default);
    }

    /// The quest that somebody has thought of, to fly on by itself; none when nobody has.
    public QuestMarkerView? TakeQuestMarker() => actorViews.FirstOrDefault(place => place.Bubble.QuestBubbleActive)?.Bubble.TakeQuestMarker();
}
