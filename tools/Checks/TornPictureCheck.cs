using System.Text.Json;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Game.Map.Windows.Collections;

namespace Cloudlift.Checks;

/// Where the pieces of the islands' torn pictures belong: a piece without a place is never seen.
static class TornPictureCheck
{
    const string Collections = "collections";

    public static IReadOnlyList<Mistake> Run(Folder content)
    {
        using var log = Log.Capture(); // of the picture after the last piece
        var (mistakes, pictures) = (new List<Mistake>(), new Pictures(content));
        foreach (var path in Directory.GetFiles(content.Resolve(Collections), "puzzle_ep*.json").Order())
        {
            var file = $"{Collections}/{Path.GetFileName(path)}";
            mistakes.Look(file, () => Check(file, Path.GetFileNameWithoutExtension(path)));
        }
        return mistakes;

        void Check(string file, string picture)
        {
            var (text, places) = (content.ReadText(file), new Dictionary<string, Rect>());
            try
            {
                PuzzleHelper.ParsePuzzleDescription(text, places, out var size);
                if (size.X <= 0 || size.Y <= 0)
                    mistakes.Add(new(file, 0, 0, "\"meta\" needs the picture's \"size\": { \"w\": ..., \"h\": ... }"));
            }
            catch (JsonException slip)
            {
                mistakes.Add(new(file, (int)(slip.LineNumber ?? 0) + 1, (int)(slip.BytePositionInLine ?? 0) + 1, JsonFile.ReasonOf(slip, text)));
                return;
            }
            catch (Exception slip) when (slip is InvalidOperationException or FormatException)
            {
                mistakes.Add(new(file, 0, 0, "\"x\", \"y\", \"w\" and \"h\" are numbers, and all else is an object: {...}"));
                return;
            }
            for (var piece = 1; pictures.Find($"{Collections}/{picture}_{piece}") != null; piece++)
                if (!places.TryGetValue($"{picture}_{piece}", out var place))
                    mistakes.Add(new(file, 0, 0, $"\"frames\" has no \"{picture}_{piece}\": this piece would never be seen"));
                else if (place.Width <= 0 || place.Height <= 0)
                    mistakes.Add(Mistake.In(file, text, text.IndexOf($"\"{picture}_{piece}\"", StringComparison.Ordinal), "\"spriteSourceSize\" needs \"x\", \"y\", \"w\" and \"h\""));
        }
    }
}
