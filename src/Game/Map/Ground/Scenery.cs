using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Ground;

/// What stands on a game level besides the things of the story: where, and with which picture.
/// Chance places it, but the same way each time: the cell's number decides.
public sealed class Scenery
{
    const float Strewing = 0.9f, Room = 0.5f;

    readonly GameLevelSettings settings;
    readonly Pictures pictures;
    readonly List<Vector2> crowded;

    public Scenery(GameLevelSettings settings, Pictures pictures)
    {
        (this.settings, this.pictures) = (settings, pictures);
        foreach (var (cell, letter) in GameLevelSettings.Cells(settings.Scenery))
        {
            var chance = new Random(cell.X * 7919 + cell.Y * 104729);
            var shift = new Vector2(chance.NextSingle() - 0.5f, (chance.NextSingle() - 0.5f) * 0.6f) * 0.5f;
            Standing.Add(new(settings.Plants.GetValueOrDefault($"{letter}", ""), cell, shift, 0.92f + 0.16f * chance.NextSingle()));
        }
        Standing.AddRange(settings.Decor);
        crowded = [.. Standing.Select(thing => thing.Position), .. settings.MapObjects.Select(thing => thing.Position),
            .. settings.EntryPoints.Values.Select(entry => ExplorationTilePosition.CellCenterToWorld(entry.At))];
    }

    public List<GameLevelSettings.DecorPlace> Standing { get; } = [];

    /// Tufts and flowers that nobody placed.
    public IEnumerable<GameLevelSettings.DecorPlace> Strewn()
    {
        var kinds = settings.Look.Strewn;
        foreach (var (cell, letter) in GameLevelSettings.Cells(settings.Ground))
            for (var i = 0; i < 2 && kinds.Length > 0; i++)
            {
                var chance = new Random(cell.X * 6151 + cell.Y * 98317 + i);
                if (settings.KindOf(letter) != GroundKind.Grass || chance.NextSingle() > settings.Look.Growth)
                    continue;
                var place = new GameLevelSettings.DecorPlace(kinds[chance.Next(kinds.Length)], cell,
                    new Vector2(chance.NextSingle() - 0.5f, (chance.NextSingle() - 0.5f) * 0.5f) * Strewing,
                    0.7f + chance.NextSingle() * 0.25f, chance.Next(2) == 0);
                if (!crowded.Exists(other => Vector2.Distance(other, place.Position) < Room))
                    yield return place;
            }
    }

    /// A name alone belongs to what all islands have, or else to this one's own pictures.
    public string NameOf(string picture) =>
        picture.Contains('/') ? picture : pictures.Find($"island/{picture}") is null ? $"objects_{settings.GameLevel}/{picture}" : $"island/{picture}";
}
