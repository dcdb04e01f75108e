namespace Cloudlift.ContentBuilder;

/// A mistake in the content or a missing program, told so that whoever edits the content can mend it.
public sealed class ContentException(string message, Exception? cause = null) : Exception(message, cause);

public static class ContentFolder
{
    /// The repository's content/ folder, looked for upwards from where the tool was started.
    public static string Find()
    {
        for (var at = new DirectoryInfo(Directory.GetCurrentDirectory()); at != null; at = at.Parent)
            if (File.Exists(Path.Combine(at.FullName, "Cloudlift.slnx")))
                return Path.Combine(at.FullName, "content");
        throw new ContentException("Start this inside the repository: no Cloudlift.slnx in this folder or above it.");
    }
}
