using System.Numerics;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3;

public class ItemTests
{
    readonly Board board = new(Rulebook.All, []);
    World World => board.World;

    [Fact]
    public void A_red_item_has_all_that_a_colour_needs()
    {
        var red = board.Factory.CreateItem(VisualTags.RedItem, new(3, 4));
        Assert.Equal(
            new[]
            {
                typeof(RedItemComponent), typeof(PositionComponent), typeof(WorldPositionComponent), typeof(WorldScaleComponent),
                typeof(FieldItemComponent), typeof(ItemHierarchyComponent), typeof(SimpleItemComponent), typeof(ItemMovableComponent),
                typeof(ItemCollectableComponent), typeof(ItemSwipeableComponent), typeof(ItemMatchingComponent), typeof(GoalFlyComponent),
                typeof(AnalyticIdComponent), typeof(SimplePlaneTargetComponent), typeof(TagDataComponent), typeof(SeenItemComponent),
            }.Select(t => t.Name).Order(),
            World.TypesOf(red).Select(t => t.Name).Order());
        Assert.Equal(new Cell(3, 4), World.Get<PositionComponent>(red).Position);
        Assert.Equal(new Vector3(3.5f, 4.5f, 0), World.Get<WorldPositionComponent>(red).Value);
        Assert.Equal(2, World.Get<AnalyticIdComponent>(red).Id);
        Assert.Equal((int)VisualTags.RedItem, World.Get<SimpleItemComponent>(red).TagInt);

        // What drops in later is no target of its own for planes.
        var refill = board.Factory.ConvertSimpleItem(VisualTags.RedItem, new(3, 4), FieldHierarchy.SimpleItem);
        Assert.False(World.Has<SimplePlaneTargetComponent>(refill) || World.Has<TagDataComponent>(refill));
    }

    [Theory]
    [InlineData(VisualTags.Box, 2, 3, 3)]
    [InlineData(VisualTags.Rope, 0, 1, 1)]
    [InlineData(VisualTags.Wheel, 4, 15, 15)] // five vases of three layers each
    [InlineData(VisualTags.Pearl, 1, null, 1)]
    [InlineData(VisualTags.Tray, 0, null, 1)]
    [InlineData(VisualTags.Foam, 0, null, 0)]
    [InlineData(VisualTags.Fresco, 2, null, 2)]
    public void The_documents_layer_becomes_layers_and_a_picture(VisualTags kind, int layer, int? layers, int shown)
    {
        board.Views.Items = new HeadlessViews(board);
        var item = board.Factory.CreateItem(kind, new(0, 0), layer);
        Assert.Equal(layers, World.TryGet<LayerComponent>(item, out var left) ? left.Value : null);
        Assert.Equal(shown, HeadlessViews.Of(board, item).Layers);
    }

    [Fact]
    public void Carpet_stops_only_at_ice_and_chains_of_several_layers()
    {
        foreach (var kind in new[] { VisualTags.Ice, VisualTags.Rope })
        {
            Assert.False(World.Has<CarpetBlockerComponent>(board.Factory.CreateItem(kind, new(0, 0), 0)));
            Assert.True(World.Has<CarpetBlockerComponent>(board.Factory.CreateItem(kind, new(0, 0), 1)));
        }
    }

    [Fact]
    public void Every_kind_that_can_be_made_matches_its_row_and_every_other_is_refused_with_a_word()
    {
        VisualTags[] madeElsewhere =
        [
            VisualTags.PlaneMark, VisualTags.PointBomb, VisualTags.Carpet, VisualTags.WallHorizontal, VisualTags.WallVertical,
        ];
        using var log = Log.Capture();
        foreach (var kind in ItemSheets.Kinds.All)
        {
            Assert.Equal(kind, ItemSheets.Kinds.Of(kind.Tag));
            var item = board.Factory.CreateItem(kind.Tag, new(1, 1));
            if (kind.Type == null || madeElsewhere.Contains(kind.Tag))
            {
                Assert.True(item.IsNull);
                Assert.Equal($"[M3ItemsFactory] Conversion is not implemented for {kind.Tag}", log.Errors.Last());
                continue;
            }
            Assert.True(World.Has(item, kind.Type));
            Assert.All(kind.PlaneTarget, target => Assert.True(World.Has(item, target)));
            Assert.Contains(kind.Type, board.ItemTypes.GroupItemTypes(kind.Group!));
        }
    }

    [Fact]
    public void Each_kind_has_one_source_and_bombs_have_theirs_in_every_level()
    {
        Assert.Equal(7, World.Query<ItemSource>().Count);
        Assert.Equal(VisualTags.Boomerang, World.Get<ItemSource>(World.Query<ItemSource, PlaneComponent>().Single).VisualTag);

        board.Factory.CreateItem(VisualTags.GreenItem, new(0, 0));
        board.Factory.CreateItem(VisualTags.GreenItem, new(1, 0));
        Assert.Equal(VisualTags.GreenItem, World.Get<ItemSource>(World.Query<ItemSource, GreenItemComponent>().Single).VisualTag);
        Assert.Equal([ComponentType.Of<GreenItemComponent>()], board.ItemTypes.Colours);
    }

    [Fact]
    public void Colour_bombs_are_numbered_from_one_on_each_board()
    {
        using var other = new Board(Rulebook.All, []);
        int Next(Board on) => on.World.Get<RainbowBombComponent>(on.Factory.ConvertRainbow(VisualTags.Rainbow, new(0, 0), FieldHierarchy.FieldItem)).Id;
        Assert.Equal((1, 2, 1), (Next(board), Next(board), Next(other)));
    }

    [Fact]
    public void Open_goals_are_asked_by_how_planes_choose_them()
    {
        foreach (var (kind, open) in new[] { (VisualTags.BlueItem, true), (VisualTags.Box, true), (VisualTags.RedItem, false), (VisualTags.CyanItem, true) })
        {
            var goal = World.Create(new MissionGoalComponent(0, (int)kind), new TagDataComponent(kind));
            board.Kinds.SetBehavioursEntity(World, goal, kind);
            if (open)
                World.Add<MissionGoalActive>(goal);
        }
        var tags = new List<VisualTags>();
        TagsToTypeHelper.GetGoalsTags<SimplePlaneTargetComponent>(World, tags);
        Assert.Equal([VisualTags.BlueItem, VisualTags.CyanItem], tags);
    }
}
