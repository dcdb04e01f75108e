using System.Numerics;
using Cloudlift.Engine.Drawing;

namespace Cloudlift.Game.Match3;

/// How a kind of item looks, for its sheet.
/// <param name="Name">its picture, in content/art/board; empty when its strategy shows everything</param>
public sealed record ItemLook(string Name)
{
    const string Art = "board/";

    /// <param name="layers">Name_1 and so on are their pictures, the last one left first</param>
    public ItemLook(string name, int layers) : this(name)
    {
        Picture = null;
        Layers = [.. Enumerable.Range(1, layers).Select(i => $"{Art}{name}_{i}")];
    }

    /// Filled in by the sheet.
    public VisualTags Tag { get; init; }

    /// Of all colours.
    public const string ColourTemplate = "M3VisualColorItem";

    /// Kinds of one template share their idle views.
    public string Template { get => field ?? $"M3Visual{Tag}"; init; }

    /// Its main picture; null when the layers show everything.
    public string? Picture { get; } = Name == "" ? null : Art + Name;
    public string[] Layers { get; } = [];

    /// One picture for the whole.
    public string Sample => Picture ?? Layers[0];

    public int Order { get; init; } = BoardOrder.Items;

    /// It lies over another item, and shows it.
    public bool IsCover { get; init; }

    /// From the item's own place to the middle of its picture, in cells.
    public Vector2 Centre { get; init; }

    /// The parts of kinds that cover several cells.
    public Func<IViewStrategy>? Strategy { get; init; }

    /// Made ahead for each level that can hold the kind.
    public int StartSize { get; init; }

    /// What flies about when it is hit: pictures in content/art/effects, apart by spaces.
    public string Crumbs { init => CrumbPictures = [.. value.Split(' ').Select(name => $"effects/{name}")]; }
    public string[] CrumbPictures { get; private init; } = ["effects/crumb_wood"];

    /// A quick light when it goes.
    public string Flash { init => FlashColour = Color.Parse(value); }
    public Color FlashColour { get; private init; } = Color.Parse("#fff2c8");

    /// Settings of its own for how fast it moves, by those that all others share.
    public Dictionary<M3Setting, M3Setting> Speeds { get; } = [];

    /// How it pushes its neighbours when it goes.
    public ForceExplosionAsset? Explosion { get; init; }
}

/// Draws what is more than pictures for layers, see ViewStrategy.
public interface IViewStrategy;
