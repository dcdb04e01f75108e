using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Text;

namespace Cloudlift.Game.Gui;

/// Draws the letters of the player's language before they are needed, one a frame. Each takes a millisecond or two:
/// the first window with twenty new ones would stutter.
public sealed class LettersAhead : Component, IUpdated
{
    [Inject] readonly Fonts fonts = null!;
    [Inject] readonly Localization localization = null!;

    readonly Queue<(string Font, char Letter)> missing = [];

    protected override void Created()
    {
        localization.OnUpdated += Collect;
        Collect();
    }

    void IUpdated.Update()
    {
        if (missing.TryDequeue(out var next))
            _ = fonts[next.Font][next.Letter];
    }

    void Collect()
    {
        missing.Clear();
        foreach (var letter in localization.Letters)
        {
            missing.Enqueue((Style.HeavyFont, letter));
            missing.Enqueue((Style.Font, letter));
        }
    }
}
