using Cloudlift.Engine.Assets;

namespace Cloudlift.Engine.Tests;

/// A folder that is gone after the test.
public sealed class TestFolder : IDisposable
{
    public Folder Folder { get; } = new(Directory.CreateTempSubdirectory("cloudlift-test-").FullName);

    public void Dispose() => Directory.Delete(Folder.Root, recursive: true);
}
