using System.Buffers.Binary;
using System.Text.Json;
using System.Text.RegularExpressions;
using Cloudlift.ContentBuilder.Art;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Hosting;
using SkiaSharp;

namespace Cloudlift.Game.Tests.Core;

/// The committed atlases: an image, its description and the list both are drawn from belong together.
public sealed class PictureContentTests : IDisposable
{
    readonly HeadlessHost game = new();
    readonly Folder content;

    public PictureContentTests()
    {
        CoreInstaller.Install(game.Stage.Container);
        content = game.Stage.Container.Get<AssetStore>().Content;
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void Every_atlas_was_drawn_from_its_list_as_it_stands()
    {
        var faults = new List<string>();
        var sizes = new Dictionary<string, (int Width, int Height)>();
        foreach (var file in Directory.GetFiles(content.Resolve("art/lists"), "*.jsonc"))
        {
            var name = Path.GetFileNameWithoutExtension(file);
            using var list = JsonDocument.Parse(File.ReadAllText(file), new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
            // Names with {words} stand for several pictures.
            var listed = list.RootElement.GetProperty("pictures").EnumerateObject().Select(picture => picture.Name).Where(picture => !picture.Contains('{'));
            var save = list.RootElement.TryGetProperty("save", out var way) ? way.GetString() : "atlas";
            if (save == "files")
            {
                faults.AddRange(listed.Where(picture => !content.Exists($"art/{name}/{picture}.png")).Select(picture => $"{name}/{picture}.png is missing"));
                continue;
            }

            using var atlas = JsonDocument.Parse(content.Read($"art/{name}.json"));
            var drawn = atlas.RootElement.GetProperty(save == "frames" ? "frames" : "pictures");
            faults.AddRange(listed.Where(picture => !drawn.TryGetProperty(picture, out _)).Select(picture => $"{name}.json has no {picture}"));
            if (atlas.RootElement.TryGetProperty("sheets", out var sheets))
                faults.AddRange(sheets.EnumerateObject().Where(sheet => SizeOf(sheet.Name == "" ? $"art/{name}.png" : $"art/{name}/{sheet.Name}.png") != (sheet.Value[0].GetInt32(), sheet.Value[1].GetInt32()))
                    .Select(sheet => $"{name}.json has another size for \"{sheet.Name}\""));
            foreach (var picture in drawn.EnumerateObject())
            {
                var place = save == "frames" ? picture.Value.GetProperty("frame") : picture.Value;
                int Number(string of) => place.GetProperty(of).GetInt32();
                var image = place.TryGetProperty("sheet", out var sheet) ? $"{name}/{sheet.GetString()}" : name;
                if (!sizes.TryGetValue(image, out var size))
                    sizes[image] = size = SizeOf($"art/{image}.png");
                if (Number("x") < 0 || Number("y") < 0 || Number("x") + Number("w") > size.Width || Number("y") + Number("h") > size.Height)
                    faults.Add($"{name}/{picture.Name} lies outside {image}.png");
            }
        }
        Assert.True(faults.Count == 0, $"Draw them again with \"dotnet run --project tools/ContentBuilder -- art\": {string.Join("; ", faults)}");
    }

    /// On screen a missing one would only be a yellow placeholder.
    [Fact]
    public void Every_picture_that_the_code_names_exists()
    {
        var pictures = game.Stage.Container.Get<Pictures>();
        var atlases = string.Join('|', Directory.GetFiles(content.Resolve("art/lists"), "*.jsonc").Select(Path.GetFileNameWithoutExtension));
        var named = new Regex($"\"((?:{atlases})/\\w*[^_\"])\"");
        var missing = from path in Directory.GetFiles(Path.Combine(content.Root, "../src/Game"), "*.cs", SearchOption.AllDirectories)
                      from Match name in named.Matches(File.ReadAllText(path))
                      where pictures.Find(name.Groups[1].Value) is null
                      select $"{Path.GetFileName(path)}: {name.Groups[1].Value}";
        Assert.Empty(missing.Distinct());
    }

    /// A published island reads other files than the repository's.
    [Fact]
    public void Pictures_taken_apart_are_the_same_pictures()
    {
        const int Leaf = 10, House = 150;
        var folder = Directory.CreateTempSubdirectory("cloudlift-apart").FullName;
        Dictionary<string, SKBitmap> drawn = new() { ["leaf"] = Paint(Leaf), ["leaf_shadow"] = Paint(Leaf), ["house_0"] = Paint(House), ["house_1"] = Paint(House), ["house_1_step1"] = Paint(House), ["house_1_step2"] = Paint(House) };
        var list = Path.Combine(Directory.CreateDirectory(Path.Combine(folder, "art/lists")).FullName, "isle.jsonc");
        File.WriteAllText(list, $$"""{ "scale": 80, "apart": true, "sheets": "shadow$", "pictures": { {{string.Join(", ", drawn.Keys.Select(name => $$"""  "{{name}}": { "pivot": [0.5, 0.9], "draw": [] }  """))}} } }""");
        Atlas.Save(Path.Combine(folder, "art/isle"), PictureList.Read(list), drawn);
        PicturesApart.Make(folder, [Path.Combine(folder, "apart")]);

        Pictures whole = new(new(folder)), apart = new(new(Path.Combine(folder, "apart")));
        foreach (var name in drawn.Keys)
        {
            var (before, after) = (whole[$"isle/{name}"], apart[$"isle/{name}"]);
            Assert.Equal((before.Bounds, before.PixelsPerUnit), (after.Bounds, after.PixelsPerUnit));
            Assert.Equal(PixelsOf(folder, before), PixelsOf(Path.Combine(folder, "apart"), after));
        }
        Assert.Equal(["house_0", "house_1", "house_1_step", "isle", "shadow"], drawn.Keys.Select(name => apart[$"isle/{name}"].Texture.Name).Distinct().Order());
        Directory.Delete(folder, recursive: true);

        static SKBitmap Paint(int size)
        {
            var bitmap = new SKBitmap(new SKImageInfo(size, size + 3, SKColorType.Rgba8888, SKAlphaType.Unpremul));
            // None is wholly clear: those take the colour beside them.
            var chance = new Random(size);
            foreach (ref var part in bitmap.GetPixelSpan())
                part = (byte)chance.Next(1, 256);
            return bitmap;
        }

        static SKColor[] PixelsOf(string content, Sprite picture)
        {
            using var image = Png.Read(Directory.GetFiles(Path.Combine(content, "art"), $"{picture.Texture.Name}.png", SearchOption.AllDirectories).Single());
            Assert.Equal((image.Width, image.Height), (picture.Texture.Width, picture.Texture.Height));
            var at = picture.Rectangle;
            return [.. from y in Enumerable.Range(at.Y, at.Height) from x in Enumerable.Range(at.X, at.Width) select image.GetPixel(x, y)];
        }
    }

    /// Width and height stand at a fixed place of every PNG file.
    (int Width, int Height) SizeOf(string png)
    {
        var bytes = content.Read(png).AsSpan();
        return (BinaryPrimitives.ReadInt32BigEndian(bytes[16..]), BinaryPrimitives.ReadInt32BigEndian(bytes[20..]));
    }
}
