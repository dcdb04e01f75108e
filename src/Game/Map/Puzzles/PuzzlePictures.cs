using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Ground;

namespace Cloudlift.Game.Map.Puzzles;

/// What a puzzle shows besides its parts: the signs that its thing sings of, and what comes once it is solved.
public sealed class PuzzlePictures(PuzzlePlace puzzle, string atlas, Vector2 foot) : Component
{
    const float Rising = 1.5f, Coming = 0.35f, FromAbove = 1.6f;

    [Inject] readonly Pictures pictures = null!;

    bool haveCome;

    /// All at once when it was long ago.
    public void Come(bool isSeen)
    {
        if (haveCome || puzzle.Comes.Length == 0)
            return;
        haveCome = true;
        if (isSeen && IsOn)
            Run(OneAfterTheOther());
        else
            foreach (var place in puzzle.Comes)
                if (!place.Lands)
                    Show(place);
    }

    IEnumerator<Wait> OneAfterTheOther()
    {
        foreach (var place in puzzle.Comes)
            if (Show(place) is { } shown)
                yield return Wait.For(place.Lands ? Land(shown) : Appear(shown));
    }

    SceneObject? Show(PuzzlePartPlace place)
    {
        if (pictures.Find($"{atlas}/{place.Picture}") is not { } sprite)
            return null;
        var at = (place.At is { } cell ? ExplorationTilePosition.CellCenterToWorld(cell) : foot) + place.Shift;
        var shown = new SceneObject(place.Picture, new SpriteRenderer(sprite) { SortingOrder = MapOrder.Standing }) { Scale = new(Standing.Size * place.Size) };
        Object.Add(shown);
        shown.WorldPosition = new(at + new Vector2(0, place.Up), PuzzlePartView.PlaceOf(place, at).Z);
        return shown;
    }

    IEnumerator<Wait> Appear(SceneObject shown)
    {
        var size = shown.Scale;
        for (var passed = 0f; passed < Coming; passed += Time.Delta)
        {
            shown.Scale = size * (0.85f + 0.15f * Ease.Overshoot.Apply(passed / Coming));
            shown.Need<SpriteRenderer>().Opacity = Math.Min(1, passed / Coming * 3);
            yield return Wait.Frame;
        }
        (shown.Scale, shown.Need<SpriteRenderer>().Opacity) = (size, 1);
    }

    /// Down with a thump. What comes next is what it leaves behind.
    IEnumerator<Wait> Land(SceneObject shown)
    {
        var at = shown.Position;
        for (var passed = 0f; passed < Coming; passed += Time.Delta)
        {
            shown.Position = at + new Vector3(0, FromAbove * (1 - Ease.In.Apply(passed / Coming)), 0);
            yield return Wait.Frame;
        }
        shown.Position = at;
        Run(FlyAway(shown));
    }

    IEnumerator<Wait> FlyAway(SceneObject shown)
    {
        yield return Wait.Seconds(0.25f);
        var (at, view) = (shown.Position, shown.Need<SpriteRenderer>());
        for (var passed = 0f; passed < 1; passed += Time.Delta)
        {
            shown.Position = at + new Vector3(-0.5f * passed, FromAbove * passed * passed, 0);
            view.Opacity = 1 - passed * passed;
            yield return Wait.Frame;
        }
        shown.Destroy();
    }

    /// Rises where the thing sings, to the left, and thins out.
    public void Sing(PuzzlePartPlace part)
    {
        if (part.Sign.Length > 0 && pictures.Find($"{atlas}/{part.Sign}") is { } sprite && IsOn)
            Run(Rise(sprite));
    }

    IEnumerator<Wait> Rise(Sprite sprite)
    {
        var (view, from) = (new SpriteRenderer(sprite) { SortingOrder = MapOrder.Standing }, foot + puzzle.SignsFrom);
        var sign = new SceneObject("Sign", view);
        Object.Add(sign);
        for (var passed = 0f; passed < Rising; passed += Time.Delta)
        {
            var share = passed / Rising;
            sign.WorldPosition = new(from + new Vector2(-1.1f * share, 0.5f * share), CorrectionZHelper.GetZCorrection(foot).Z - 0.02f);
            sign.Scale = new(Standing.Size * (0.6f + 0.9f * Ease.Out.Apply(Math.Min(1, share * 3))));
            view.Opacity = Math.Clamp((1 - share) * 2.5f, 0, 1);
            yield return Wait.Frame;
        }
        sign.Destroy();
    }
}
