using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Map.Windows.Collections;

/// An island's torn picture. Each piece lies where its sheet's description has it, a little apart from the others until all are there.
public sealed class ScrollTabController(int episode, bool isPast) : CollectionTab(episode, CollectionItemType.Scroll, isPast)
{
    const float Apart = 1.07f, Margin = 15, BetweenPieces = 0.35f, Joins = 0.3f;

    [Inject] readonly IResourceManager resourceManager = null!;

    readonly SceneObject puzzle = new("Puzzle", new Area(Width - 72, Height), new Picture("interface/panel_inset") { TakesPointer = false });
    readonly List<PuzzleItem> puzzles = [];
    readonly Animator motion = new() { Unscaled = true };

    /// The room of all pieces together, once they have joined.
    public SceneObject? Picture { get; private set; }

    protected override void Created()
    {
        var news = gameCollections.ExtractNewItems(Episode, CollectionItemType.Scroll);
        if (IsComplete && news.Count == 0)
        {
            Object.Add(Whole());
            return;
        }
        Object.Add(puzzle.At(Anchors.Center));
        AddPieces();
        motion.Layer().State("Torn");
        motion.Layer().State("Joined", new Clip("Joined").Value(Spread, (0, Apart), (Joins, 1, Ease.In)).AtEnd(TellIfComplete));
        Object.Add(motion);
        foreach (var id in news)
            gameCollections.ViewItem(id);
        Come(puzzles.Where(piece => news.Contains(piece.PuzzleId)), first: 0.45f);
    }

    public override void OnBout(int item) => Come(puzzles.Where(piece => piece.PuzzleId == item), first: 0);
    public override void OnBoutRest() => Come(puzzles.Where(piece => !piece.IsActive), first: 0);

    /// In its golden frame, with the island's medal.
    SceneObject Whole()
    {
        var (size, picture) = (new Vector2(780, 487), new Picture { TakesPointer = false });
        resourceManager.LoadCollectionFullPuzzle(Episode, picture.Show);
        return new SceneObject("Whole", new Area(size.X, size.Y), picture,
            new SceneObject("Frame", new Area(size.X * 1.1875f, size.Y * 1.32f), new Picture("moments/golden_frame") { TakesPointer = false }).At(Anchors.Center),
            new SceneObject("Medal", new Area(190, 226), new Picture($"moments/medal_{Episode}") { TakesPointer = false, KeepsAspect = true })
                { Rotation = -8 }.At(Anchors.Center, size.X * 0.53f, -size.Y * 0.42f)).At(Anchors.Center);
    }

    void AddPieces()
    {
        if (PuzzleHelper.Read(resourceManager, Episode, out var size) is not { } places)
            return;
        var room = new Vector2(Width - 72 - 2 * Margin, Height - 2 * Margin) / Apart;
        var scale = Math.Min(room.X / size.X, room.Y / size.Y);
        puzzle.Add(Picture = new SceneObject("Picture", new Area(size.X * scale, size.Y * scale)).At(Anchors.Center));
        var number = 0;
        foreach (var item in gameCollections.GetEpisodeCollection(Episode, CollectionItemType.Scroll))
            resourceManager.LoadCollectionPuzzle(Episode, ++number, found =>
            {
                using (found)
                    if (found.Instance is { } picture && places.TryGetValue(picture.Name, out var place))
                        AddPiece(item.Id, picture, (place.Centre - size / 2) * scale, place.Size * scale);
            });
        Spread(Apart);
    }

    void AddPiece(int item, Sprite picture, Vector2 place, Vector2 size)
    {
        var isThere = gameCollections.IsItemCollected(item);
        var piece = new PuzzleItem(item, picture, place, isThere);
        puzzles.Add(piece);
        puzzle.Add(piece.Build(size, isThere || !IsPast ? null : BuyButton(item)));
    }

    void Spread(float apart)
    {
        foreach (var piece in puzzles)
            piece.Spread(apart);
    }

    /// One after the other; the last one closes the picture.
    void Come(IEnumerable<PuzzleItem> pieces, float first)
    {
        foreach (var piece in pieces.ToArray())
        {
            piece.Arrive(first, Fits);
            first += BetweenPieces;
        }
    }

    void Fits()
    {
        var isLast = IsComplete && puzzles.TrueForAll(piece => piece.Fits);
        sounds?.FireOnceEvent("PieceFits");
        if (isLast)
            motion.Play("Joined");
    }
}
