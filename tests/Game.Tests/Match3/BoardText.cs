using System.Text;
using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3;

/// Boards as letters. A row a line (or "/" between rows), the top row first, cells apart by spaces:
///
///     r g X3      red, green, a box with three layers
///     b% . _      blue under ice, an empty place, no place at all
///
/// One cell is written from the bottom up: the item, what covers it, a digit behind whatever has more than one layer.
/// Bushes and wheels stand in their lower left cell; # is a further cell of theirs. All earth (E) covers the same picture (Q).
public static class BoardText
{
    static readonly (char Letter, VisualTags Kind)[] Letters =
    [
        ('r', VisualTags.RedItem), ('g', VisualTags.GreenItem), ('b', VisualTags.BlueItem),
        ('y', VisualTags.YellowItem), ('c', VisualTags.CyanItem), ('v', VisualTags.VioletItem),
        ('f', VisualTags.FlowerChip), ('?', VisualTags.RandomColorItem),

        ('O', VisualTags.Bomb), ('I', VisualTags.RocketVertical), ('H', VisualTags.RocketHorizontal),
        ('A', VisualTags.Boomerang), ('R', VisualTags.Rainbow), ('M', VisualTags.PlaneMark),

        ('P', VisualTags.Pearl), ('V', VisualTags.Vase), ('X', VisualTags.Box), ('S', VisualTags.Stone),
        ('G', VisualTags.GiftBox), ('L', VisualTags.Lyre), ('C', VisualTags.Cupid), ('B', VisualTags.FlowerBed),
        ('F', VisualTags.Foam), ('U', VisualTags.Bush), ('W', VisualTags.Wheel), ('T', VisualTags.Tray),

        ('%', VisualTags.Ice), ('&', VisualTags.Rope), (':', VisualTags.Sand), ('~', VisualTags.Mist),
        (',', VisualTags.Carpet), ('Q', VisualTags.Fresco), ('E', VisualTags.FrescoBlocker),
    ];

    const char Hole = '_', Empty = '.', Part = '#';

    /// The document of a level that begins like the picture: a cell is one unit, cell (0, 0) the lower left one.
    public static LevelXml ToLevel(string picture)
    {
        var level = new LevelXml { Source = "picture", TileMapInfoScheme = { SizeX = 1, SizeY = 1 } };
        var rows = picture.Split(['\n', '/'], StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        for (var y = 0; y < rows.Length; y++)
        {
            var cells = rows[rows.Length - 1 - y].Split(' ', StringSplitOptions.RemoveEmptyEntries);
            for (var x = 0; x < cells.Length; x++)
                if (cells[x][0] != Hole)
                {
                    level.LevelTiles.Add(new() { Pos2IntX = x, Pos2IntY = y });
                    AddItems(level, cells[x], x, y);
                }
        }
        return level;
    }

    /// The board as it stands.
    public static string Write(Board board)
    {
        var world = board.World;
        var text = new StringBuilder();
        for (var y = board.Matrix.Max.Y; y >= board.Matrix.Min.Y; y--)
        {
            for (var x = board.Matrix.Min.X; x <= board.Matrix.Max.X; x++)
                text.Append(x > board.Matrix.Min.X ? " " : "").Append(WriteCell(board, new Cell(x, y)));
            text.Append('\n');
        }
        return text.ToString().TrimEnd();
    }

    /// The same picture, whatever its spaces and line ends.
    public static string Normalize(string picture) => string.Join('\n', picture
        .Split(['\n', '/'], StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
        .Select(row => string.Join(' ', row.Split(' ', StringSplitOptions.RemoveEmptyEntries))));

    static void AddItems(LevelXml level, string cell, int x, int y)
    {
        for (var i = 0; i < cell.Length; i++)
        {
            if (cell[i] is Empty or Part)
                continue;
            var kind = Letters.FirstOrDefault(l => l.Letter == cell[i]).Kind;
            if (kind == VisualTags.None)
                throw new ArgumentException($"No kind has the letter \"{cell[i]}\" (cell {x}, {y}: \"{cell}\")");
            var layers = i + 1 < cell.Length && char.IsDigit(cell[i + 1]) ? cell[++i] - '0' : 1;
            if (kind == VisualTags.Fresco)
                level.Fresco.Add(new() { Id = 1, IsRoot = true, PosX = x, PosY = y });
            else if (kind == VisualTags.FrescoBlocker)
                level.FrescoBlocker.Add(new() { Id = 1, PosX = x, PosY = y, Layer = layers - 1 });
            else
                (kind == VisualTags.Carpet ? level.LevelFieldEffects : level.LevelFieldItems)
                    .Add(new() { ItemType = kind, PosX = x, PosY = y, Layer = layers - 1 });
        }
    }

    static string WriteCell(Board board, Cell cell)
    {
        var world = board.World;
        var place = board.Places[cell];
        if (place.IsNull)
            return Hole.ToString();

        var text = new StringBuilder();
        foreach (var item in world.Query(Match.All<PositionComponent, SeenItemComponent>().None<WallComponent>()).ToArray()
            .Where(item => item != place && world.Get<PositionComponent>(item).Position == cell)
            .SelectMany(item => Stack(world, item))
            .OrderBy(item => LevelOf(world, item)))
        {
            var kind = KindOf(world, item);
            text.Append(Letters.First(l => l.Kind == kind).Letter);
            var layers = MathF.Ceiling(world.GetOr(item, new LayerComponent(1)).Value / (float)ItemSheets.Kinds.Of(kind).HitsEach);
            if (layers != 1)
                text.Append(layers);
        }
        if (text.Length == 0)
            text.Append(IsOn(world, cell, Match.All<PositionComponent, LargeItemPartComponent>()) ? Part : Empty);
        if (board.Places.HasCarpet(cell))
            text.Append(',');
        return text.ToString();
    }

    /// Pictures and earth lie in the ground, mist over the whole cell.
    static int LevelOf(World world, Entity item) => world.TryGet<ItemHierarchyComponent>(item, out var level) ? level.Value
        : world.Has<FieldTopEffectComponent>(item) ? int.MaxValue
        : world.Has<FieldMidLevelItemComponent>(item) ? FieldHierarchy.MidLevelItem : FieldHierarchy.LowLevelItem;

    /// A bomb that has gone off is no longer marked as its kind, and a cover also carries the kind of what it covers.
    static VisualTags KindOf(World world, Entity item) => world.TryGet<BombTypeComponent>(item, out var bomb) ? bomb.Kind
        : ItemSheets.Kinds.All.OrderBy(kind => kind.Group != ComponentType.Of<EffectItemComponent>()).First(kind => kind is { Type: { } type, Group: not null } && world.Has(item, type)).Tag;

    /// An item with all that lies beneath it. What lies beneath another one goes where that goes, and learns its cell only when it is free.
    static IEnumerable<Entity> Stack(World world, Entity item)
    {
        if (world.Has<LowLevelItemComponent>(item) && !world.Has<FieldItemComponent>(item))
            yield break;
        for (; world.Exists(item); item = world.GetOr(item, new LowLevelItemComponent()).Value)
            yield return item;
    }

    static bool IsOn(World world, Cell cell, Match what) =>
        world.Query(what).ToArray().Any(entity => world.Get<PositionComponent>(entity).Position == cell);
}
