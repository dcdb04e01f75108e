using Cloudlift.Gallery;

namespace Cloudlift.Window.Tests;

/// Opens every page of the gallery once, all in one run of the program.
public sealed class GalleryRun : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("cloudlift-gallery-").FullName;

    public GalleryRun()
    {
        using var screen = new VirtualScreen();
        using var gallery = new Running("Designer", screen.Display, "page", "--save", folder);
        gallery.WaitForEnd(seconds: 1200); // a minute, unless the machine has much else to do
        (Lines, Errors) = (gallery.Output, gallery.Errors);
    }

    /// A page's name once it is saved, and "name: what went wrong" for every error before.
    public IReadOnlyList<string> Lines { get; }
    public string Errors { get; }

    public bool HasPicture(string page) => File.Exists(Path.Combine(folder, $"{page}.png"));

    public void Dispose() => Directory.Delete(folder, recursive: true);
}

public class GalleryTests(GalleryRun gallery) : IClassFixture<GalleryRun>
{
    public static TheoryData<string> Pages => [.. PageList.Names];

    [Theory, MemberData(nameof(Pages))]
    public void A_page_opens_without_errors_and_shows_something(string page)
    {
        Assert.DoesNotContain(gallery.Lines, l => l.StartsWith($"{page}: ", StringComparison.Ordinal));
        Assert.True(gallery.HasPicture(page), $"The gallery ended before it came to {page}:{Environment.NewLine}{gallery.Errors}");
    }
}
