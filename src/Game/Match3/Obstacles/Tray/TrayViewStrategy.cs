/*
 * Shows up to four berries on a tray and takes them away singly. Init must come first, since it
 * makes the socket parts; InitBerries then fills them, and HideBerry hides one and returns the
 * point from which its flight starts. The two arrays share an index: colours[i] is what sockets[i]
 * holds.
 */
using System.Numerics;
using Cloudlift.Engine.Drawing;

namespace Cloudlift.Game.Match3;

/// The tray with a berry over each of its four cells.
sealed class TrayViewStrategy : ViewStrategy, ITrayView
{
    static readonly Dictionary<VisualTags, string> Berries = new()
    {
        [VisualTags.RedItem] = "board/berry_red", [VisualTags.GreenItem] = "board/berry_green", [VisualTags.BlueItem] = "board/berry_blue",
        [VisualTags.YellowItem] = "board/berry_yellow", [VisualTags.CyanItem] = "board/berry_cyan", [VisualTags.VioletItem] = "board/berry_violet",
    };

    /// Of the sockets in the picture, in the order of the footprint's cells.
    static readonly Vector2[] Places = [new(-0.39f, -0.34f), new(0.39f, -0.34f), new(-0.39f, 0.41f), new(0.39f, 0.41f)];

    readonly ViewPart[] sockets = new ViewPart[Footprint.Parts];
    readonly VisualTags[] colours = new VisualTags[Footprint.Parts];

    /// The picture that flies to the goal when a berry of this colour is picked.
    public static string BerryOf(VisualTags colour) => Berries.GetValueOrDefault(colour, "board/berry_red");

    public override void Init(M3ViewController view)
    {
        base.Init(view);
        for (var i = 0; i < sockets.Length; i++)
        {
            // Parts are made on the first Init only. A view that is set up again keeps them, so
            // they are hidden and their colours reset below.
            sockets[i] ??= ViewPart.AddTo(view, Places[i], view.Look.Order + 3, 0.66f);
            sockets[i].ShowAtOnce(false);
            colours[i] = VisualTags.None;
        }
    }

    /// <summary>
    /// Left empty, so a layer change sets no picture here; the berries show what remains.
    /// </summary>
    public override void SetLayerIcon(int layer) { }

    public override void SetPaint(float opacity, Color fill, float grey)
    {
        foreach (var socket in sockets)
            socket.SetPaint(opacity, fill, grey);
    }

    public void InitBerries(ReadOnlySpan<VisualTags> tags)
    {
        for (var i = 0; i < Math.Min(tags.Length, sockets.Length); i++)
        {
            colours[i] = tags[i];
            var known = Berries.TryGetValue(tags[i], out var picture);
            // A tag without a picture, such as None, leaves its socket empty and hidden.
            sockets[i].Sprite = known ? View.Picture(picture!) : null;
            sockets[i].ShowAtOnce(known);
        }
    }

    public Vector3 HideBerry(VisualTags colour)
    {
        // A colour that is not found gives -1, which Max turns into 0, so the first socket is used
        // then.
        var at = Math.Max(0, Array.IndexOf(colours, colour));
        sockets[at].ShowAtOnce(false);
        return sockets[at].Object.WorldPosition;
    }
}
