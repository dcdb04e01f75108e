using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Map.Rewards;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Map.Targets;
using Cloudlift.Game.Model;
using Cloudlift.Game.Transactions;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Map.Windows.Building;

/// What a thing of the island needs to be built, around the thing itself. A tap on what is missing closes it and shows where that is to be found.
public sealed class BuildingWindow(MapObjectController mapObject) : Dialog
{
    const float DefaultZoom = 3, FadeTime = 0.2f, Dusk = 0.72f;

    /// In canvas units: where the thing is to stand, how large its light may be, and how far from its middle the costs are.
    const float Below = 60, LeastRadius = 190, LargestRadius = 240, Distance = 378;

    /// The same where one of the costs stands between the thing and its name.
    const float RadiusBelowCost = 200, DistanceBelowName = 316;

    /// Between two costs, in degrees.
    const float Apart = 80;

    [Inject] readonly IPayable payable = null!;
    [Inject] readonly ILocalization localization = null!;
    [Inject] readonly IActionContainer visualQueue = null!;
    [Inject] readonly CameraController cameraController = null!;
    [Inject] readonly CameraNavigation navigation = null!;
    [Inject] readonly ZoomController zoomController = null!;
    [Inject] readonly TargetDataSource targets = null!;
    [Inject] readonly IMapPlaces places = null!;
    [Inject] readonly RewardParticlesController rewards = null!;

    readonly Animator opening = new() { Unscaled = true };
    readonly Animator missing = new() { Unscaled = true };
    SceneObject view = null!;
    Note note = null!;
    IReadOnlyList<MapObjectController> sources = [];
    Vector2 placeBefore;
    bool wasInView, isUsed;

    /// Everything that it costs is there.
    public bool HasEnoughResources { get; private set; }

    protected internal override bool UseDefaultBackground => false;

    protected internal override SceneObject Build()
    {
        var group = new Group();
        view = new SceneObject("View", Area.Fill()) { Active = false };
        return new(nameof(BuildingWindow), Area.Fill(), group, WindowMotion.Fade(group, FadeTime), this, view);
    }

    protected override void Created()
    {
        (placeBefore, wasInView) = (cameraController.CameraPosition, navigation.PositionInScreen(mapObject.NavigationPivot));
        OnClose += GoOn;
        Run(Approach());
    }

    /// The camera goes there first, whatever else the map is busy with: that may wait for this window to close. What has just been found arrives, and counts.
    IEnumerator<Wait> Approach()
    {
        rewards.Hurry();
        var zoom = mapObject.State.ViewZoom ?? DefaultZoom;
        var place = (Shape?.Bounds.Centre ?? mapObject.NavigationPivot) + new Vector2(0, Below * 2 * zoom / Area.Of(Object).Height);
        var seconds = cameraController.GetMoveTime(place);
        zoomController.Zoom(zoom, seconds);
        var flight = navigation.MoveCamera(place, seconds);
        yield return Wait.While(() => flight.IsRunning || rewards.HasFlights);
        if (mapObject.IsGone)
            Close();
        else
            Appear();
    }

    TouchShape? Shape => mapObject.Object.GetBelow<TouchShape>();

    void Appear()
    {
        var items = payable.Inventory.CreateItemsFromReward(mapObject.GetObjectState()?.Cost ?? Reward.CreateEmpty());
        HasEnoughResources = items.All(item => item.Have >= item.Need);
        // An odd number of them has one right above the thing.
        var (largest, distance) = items.Length % 2 == 0 ? (LargestRadius, Distance) : (RadiusBelowCost, DistanceBelowName);
        var (place, radius) = FindThing(largest);
        var projector = TutorialProjector.Build(Dusk);
        var costs = new SceneObject("Costs", new Area(2 * distance, 2 * distance) { Offset = place },
            new Radial { Distance = distance, MaxAngle = -Apart * (items.Length - 1), StartAngle = 90 + Apart * (items.Length - 1) / 2 });
        foreach (var item in items)
            costs.Add(item.Have >= item.Need ? Resource($"items/{item.AssetName}", item.Have, item.Need, null)
                : Resource($"items/{item.AssetName}", item.Have, item.Need, () => ShowSources(item)).With(new TutorialItem(TutorialUid.MissingResource)));
        var thing = (int)mapObject.LibId;
        var (use, useKey) = (HasEnoughResources ? Use : (Action)ShowMissing, Known(LocalizationHelper.GetBuildingButtonLabel(thing, mapObject.ItemState), LocalizationHelper.GetDefaultBuildingButtonLabel()));
        view.With(projector, new SceneObject("Outside", Area.Fill(), new Patch { Color = default }, new Button(Close)),
            new SceneObject("Thing", new Area(2 * radius, 2 * radius) { Offset = place }, new Patch { Color = default }, new Button(use)),
            new SceneObject("Ring", new Area(radius * 2.133f, radius * 2.133f) { Offset = place }, new Picture("interface/spot_ring") { TakesPointer = false }),
            costs, Title(Known(LocalizationHelper.GetBuildingItemLabel(thing, mapObject.ItemState), LocalizationHelper.GetMapItemLabel(thing))).At(Anchors.Center, 0, 460),
            BigButton(useKey, use, HasEnoughResources ? null : Style.Quiet).At(Anchors.Center, 0, -392), Note(out note).At(Anchors.Bottom, 0, 18));
        var group = view.Add(new Group { Opacity = 0 });
        opening.Layer().State("Open", new Clip("Open").Value(v => group.Opacity = v, (0, 0), (0.15f, 1, Ease.Linear)).Scale(costs, (0, 0.6f), (0.3f, 1, Ease.Overshoot)));
        view.Add(opening);
        view.Add(missing);
        missing.Layer().State("Rest");
        var hop = new Clip("Hop");
        for (var i = 0; i < items.Length; i++)
            if (items[i].Have < items[i].Need && Area.Of(costs.Children[i]) is var cost)
                hop.Value(up => cost.Nudge = new(0, up), (0, 0), (0.11f, 40, Ease.Out), (0.24f, 0, Ease.In), (0.32f, 12, Ease.Out), (0.4f, 0, Ease.In));
        missing.Layer().State("Hop", hop).Then("Rest");
        view.Active = true;
        projector.Need<TutorialProjector>().SpriteProjector(ProjectorType.Circle, Rect.Around(place, new(2 * radius)));
    }

    /// Not always in the middle: at the edge of the map the camera can't go further.
    (Vector2 Place, float Radius) FindThing(float largest)
    {
        if (Shape is not { } shape)
            return (new(0, -Below), LeastRadius);
        var canvas = Area.Of(Object);
        var (low, high) = (canvas.FromScreen(Camera.Main(Stage)!.WorldToScreen(shape.Bounds.Min)), canvas.FromScreen(Camera.Main(Stage)!.WorldToScreen(shape.Bounds.Max)));
        return ((low + high) / 2, Math.Clamp((high.X - low.X) * 0.6f, LeastRadius, largest));
    }

    /// The state of a thing may have words of its own.
    string Known(string own, string otherwise) => localization.HasIdent(own) ? own : otherwise;

    /// Nothing can be built yet: what is missing hops.
    void ShowMissing() => missing.Play("Hop");

    public void Use()
    {
        isUsed = true;
        Close();
        mapObject.OnUse();
    }

    void ShowSources(ItemInfo item)
    {
        sources = targets.GetSources(item, new NavigationTargetComparer(places.PlayerPosition));
        if (sources.Count > 0)
            Close();
        else
            note.Show(localization["BUILDING_NOWHERE"]);
    }

    /// As many of them as are seen at once with room for their prices, the nearest first.
    (List<MapObjectController> Shown, Vector2 Middle, float Zoom) Frame()
    {
        const float InView = 0.6f;
        var (shown, bounds, zoom) = (new List<MapObjectController>(), Rect.Around(sources[0].NavigationPivot, default), zoomController.Own);
        foreach (var source in sources)
        {
            var both = Rect.Between(Vector2.Min(bounds.Min, source.NavigationPivot), Vector2.Max(bounds.Max, source.NavigationPivot));
            var needed = Math.Max(both.Height, both.Width / Camera.Main(Stage)!.Aspect) / 2 / InView;
            if (needed > cameraController.FarthestZoom)
                continue;
            shown.Add(source);
            (bounds, zoom) = (both, Math.Max(zoom, needed));
        }
        return (shown, bounds.Centre, zoom);
    }

    /// Then the player sees the map as before, unless that is too near for all that was found. Whoever was led here from far away stays.
    void GoOn()
    {
        if (sources.Count > 0)
        {
            var ((shown, middle, zoom), creator) = (Frame(), nameof(BuildingWindow));
            visualQueue.AddVisualData(new CameraNavigationActionData(zoom, OverrideUserZoom: true, Position: new(middle, 0)) { Creator = creator }, instant: false);
            visualQueue.AddVisualData(new HighlightMapObjectsActionData([.. shown.Select(source => source.MapObjectId)], ShowPrice: true) { Creator = creator }, instant: false);
            return;
        }
        visualQueue.AddVisualData(new UserZoomResetActionData { Creator = nameof(BuildingWindow) }, instant: false);
        if (wasInView && !isUsed)
            navigation.MoveCamera(placeBefore);
    }
}
