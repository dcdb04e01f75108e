using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;

namespace Cloudlift.Game.Map.Screen;

/// The pop-ups and bubbles of the map, on a canvas of their own.
public sealed class PopUpCanvasController : Component, IGamePopUps, ILateUpdated
{
    /// A new pop-up belongs into this share of the view, around its middle.
    const float ShareInView = 0.7f;

    [Inject(Optional = true)] readonly CameraNavigation? navigation = null;

    readonly List<PopUpController> popups = [];
    readonly List<TextBubblePopUpController> textBubbles = [];

    /// The one opened last.
    public PopUpController? SelectedPopUp => popups.LastOrDefault();

    public TextBubblePopUpController? CreateTextBubble(SceneObject pivot, string locId, float delay = float.NaN)
    {
        if (textBubbles.Exists(open => open.LocId == locId))
            return null;
        var bubble = new TextBubblePopUpController(pivot, locId, delay);
        textBubbles.Add(bubble);
        bubble.OnClose += closed => textBubbles.Remove(closed);
        Object.Add(bubble.Build());
        return bubble;
    }

    /// Who speaks up where somebody else has just spoken has the word.
    void ILateUpdated.LateUpdate()
    {
        for (var i = textBubbles.Count - 2; i >= 0; i--)
            if (textBubbles[i] is var older && textBubbles.FindIndex(i + 1, newer => newer.Covers(older)) >= 0)
                older.ClosePopUp();
    }

    public void HideAllTextBubbles()
    {
        foreach (var bubble in textBubbles.ToArray())
            bubble.ClosePopUp();
    }

    public PopUpController Create(SceneObject pivot, IReadOnlyList<ItemRatio> items, bool navigateCamera)
    {
        var popUp = new PopUpController(pivot, items);
        popups.Add(popUp);
        popUp.OnPopUpClose += closed => popups.Remove(closed);
        var root = popUp.Build();
        Object.Add(root);
        root.MoveToFirst(); // older ones stay in front
        if (navigateCamera)
            CheckBounds(root.Need<Area>().ScreenBounds);
        return popUp;
    }

    void CheckBounds(Rect popUp)
    {
        if (navigation is null || Camera.Main(Stage) is not { } camera)
            return;
        var view = camera.PixelRect;
        var room = Rect.Around(view.Centre, view.Size * ShareInView);
        var offset = new Vector2(Beyond(popUp.X, popUp.Right, room.X, room.Right), Beyond(popUp.Y, popUp.Top, room.Y, room.Top));
        if (offset != Vector2.Zero)
            navigation.MoveCamera(camera.WorldRect.Centre + offset * (camera.ViewSize.Y / view.Height));

        // What is larger than its room stays where it is.
        static float Beyond(float low, float high, float least, float most) => high - low > most - least ? 0 : low < least ? low - least : high > most ? high - most : 0;
    }

    public void HideAllPopUps()
    {
        foreach (var popUp in popups.ToArray())
            popUp.ClosePopUp();
    }

    /// A touch began here. Whatever it misses closes soon; true when it hits one.
    public bool CheckForPopUps(Vector2 pixel)
    {
        var isHit = false;
        foreach (var popUp in popups)
            if (popUp.Contains(pixel))
                isHit = true;
            else
                popUp.ClickOutside();
        return isHit;
    }

    public bool IsOverPopUp(Vector2 pixel) => popups.Exists(popUp => popUp.Contains(pixel));

    /// There is something to read in this part of the window, in pixels.
    public bool Covers(Rect pixels) => popups.Exists(popUp => popUp.Covers(pixels)) || textBubbles.Exists(bubble => bubble.Covers(pixels));

    /// The canvas itself, with its controller.
    public static SceneObject Build(PopUpCanvasController controller) => new("PopUps", new Canvas { SortingOrder = Layers.Popups, LeastWidth = Style.Slim }, controller);

    /// Where something in the world is on the canvas, from its middle.
    internal static Vector2 PlaceOf(SceneObject pivot, Area canvas) =>
        canvas.FromScreen(Camera.Main(pivot.Stage!)?.WorldToScreen(pivot.WorldPosition) ?? default);
}
