using System.Buffers.Binary;
using System.Text.Json;
using System.Text.RegularExpressions;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Hosting;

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

    /// Width and height stand at a fixed place of every PNG file.
    (int Width, int Height) SizeOf(string png)
    {
        var bytes = content.Read(png).AsSpan();
        return (BinaryPrimitives.ReadInt32BigEndian(bytes[16..]), BinaryPrimitives.ReadInt32BigEndian(bytes[20..]));
    }
}
