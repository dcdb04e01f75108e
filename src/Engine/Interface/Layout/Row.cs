using System.Numerics;

namespace Cloudlift.Engine.Interface;

/// Side by side, from left to right.
public sealed class Row : Line
{
    public Row() : base(x: 0) { }
}

/// One below the other.
public sealed class Column : Line
{
    public Column() : base(x: 1) { }
}

/// Areas along one axis (0 is x, 1 is y). Those that grow share the room that is left.
public abstract class Line : Layout
{
    readonly int along, across;
    readonly List<Vector2> sizes = [];
    bool stretch;

    private protected Line(int x) => (along, across) = (x, 1 - x);

    /// Makes all as wide (in a column) or as high (in a row) as the line itself.
    public bool Stretch { get => stretch; set { stretch = value; Changed(); } }

    public override Vector2 Measure(float width) =>
        Solve(Area.Of(Object), new Vector2(width, float.PositiveInfinity) - Padding.Size) + Padding.Size;

    internal override void Arrange(Area area)
    {
        var room = area.SizeNow - Padding.Size;
        var used = Solve(area, room);
        var corner = new Vector2(Padding.Left, Padding.Bottom);
        var at = (room[along] - used[along]) * (along == 0 ? Align.X : 1 - Align.Y);
        var i = 0;
        foreach (var child in area.Below)
        {
            if (!child.IsLaidOut)
                continue;
            var size = sizes[i++];
            var place = new Vector2();
            place[along] = along == 0 ? at : room.Y - at - size.Y;
            place[across] = (room[across] - size[across]) * Align[across];
            child.PlaceAt(corner + place, size);
            at += size[along] + Spacing;
        }
    }

    /// Finds the size of each, and of all together.
    Vector2 Solve(Area area, Vector2 room)
    {
        sizes.Clear();
        var growing = 0f;
        var used = new Vector2();
        foreach (var child in area.Below)
        {
            if (!child.IsLaidOut)
                continue;
            growing += child.Grow;
            var plain = child.OwnSize;
            if (stretch && float.IsFinite(room[across]))
                plain[across] = room[across];
            // What grows along a row learns its width first, then how high its text becomes.
            var size = along == 0 && child.Grow > 0 && float.IsFinite(room.X) ? plain : child.Wanted(plain, room.X);
            used[along] += size[along] + (sizes.Count > 0 ? Spacing : 0);
            sizes.Add(size);
        }

        var left = room[along] - used[along];
        var i = 0;
        foreach (var child in area.Below)
        {
            if (!child.IsLaidOut)
                continue;
            var size = sizes[i];
            if (child.Grow > 0 && float.IsFinite(room[along]))
            {
                var more = Math.Max(0, left) * child.Grow / growing;
                size[along] += more;
                used[along] += more;
                if (along == 0)
                    size.Y = child.Wanted(size, size.X).Y;
                sizes[i] = size;
            }
            used[across] = Math.Max(used[across], size[across]);
            i++;
        }
        return used;
    }
}
