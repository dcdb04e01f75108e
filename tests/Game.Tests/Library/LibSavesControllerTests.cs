using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Tests.Library;

public class LibSavesControllerTests
{
    [Fact]
    public void Prepared_states_of_the_tables_become_files_in_their_own_folder()
    {
        using var log = Log.Capture();
        using var folder = new SaveFolder(open: false);
        var library = new LibraryImpl();
        _ = new LibSavesController(library.Saves, new FileStorage(folder.Data));
        foreach (var text in new[] { "old", "new" })
            library.LoadLibrary($$"""{"saves": [{"id": 1, "name": "start", "data": "{{text}}"}, {"id": 2, "name": "../evil", "data": "x"}, {"id": 3, "name": "end", "data": "x"}]}""");
        Assert.Equal("new", folder.Data.ReadText("ZipSaves/start.save"));
        Assert.Equal(["end.save", "start.save"], Directory.GetFiles(folder.Data.Resolve("ZipSaves")).Select(Path.GetFileName).Order());
        Assert.Equal(2, log.Errors.Count());
    }
}
