using System.Security.Cryptography;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Tests.Core;

public sealed class LoadingHelperTests : IDisposable
{
    readonly string root = Directory.CreateTempSubdirectory("cloudlift-test-").FullName;
    readonly Folder data, content;
    readonly LoadingHelper files;

    public LoadingHelperTests()
    {
        (data, content) = (new Folder(root + "/data"), new Folder(root + "/content"));
        files = new LoadingHelper(data, content);
    }

    public void Dispose() => Directory.Delete(root, recursive: true);

    [Fact]
    public void Compressed_text_comes_back_as_it_was()
    {
        Assert.Equal("", files.DecompressFromFile("locale/en.csv.gz"));
        files.CompressToExistingFile("locale/en.csv.gz", "Ярко, \"ёлка\" ✓");
        Assert.Equal("Ярко, \"ёлка\" ✓", files.DecompressFromFile("locale/en.csv.gz"));
        using var log = Log.Capture();
        Assert.False(files.CompressToFile("locale/en.csv.gz", "new"u8));
        Assert.Equal("Can't compress to locale/en.csv.gz, file exists", Assert.Single(log.Lines).Text);
    }

    /// Of any length: what doesn't fill a block needs another.
    [Fact]
    public void Digests_are_those_that_servers_compute()
    {
        for (var length = 0; length < 200; length++)
        {
            var bytes = new byte[length];
            new Random(length).NextBytes(bytes);
            Assert.Equal(Convert.ToHexStringLower(MD5.HashData(bytes)), Cryptography.GetMd5Hash(bytes));
        }
    }

    [Fact]
    public void A_copy_is_fresh_while_size_and_digest_are_those_of_the_index()
    {
        const string Digest = "900150983cd24fb0d6963f7d28e17f72";
        Assert.True(files.NeedReload("a/b/file", 3, Digest));
        files.StoreToFile("a/b/file", "abc");
        Assert.False(files.NeedReload("a/b/file", 3, Digest));
        Assert.True(files.NeedReload("a/b/file", 4, Digest));
        Assert.True(files.NeedReload("a/b/file", 3, Digest.ToUpperInvariant()));
        Assert.True(files.NeedReload("a/b/file", 3, ""));
    }

    [Theory]
    [InlineData("../save.db")]
    [InlineData("lib/../../save.db")]
    [InlineData("lib\\..\\..\\save.db")]
    public void A_name_that_leads_out_of_the_data_folder_is_refused(string name)
    {
        File.WriteAllText(root + "/save.db", "progress");
        using var log = Log.Capture();
        files.StoreToFile(name, "gone");
        files.CompressToFile(name, "gone"u8);
        files.DeleteFile(name);
        files.CopyFile("lib/x", name);
        Assert.False(files.NeedReload(name, 0, ""));
        Assert.Equal("progress", File.ReadAllText(root + "/save.db"));
        Assert.All(log.Errors, e => Assert.Contains(name, e));
    }

    [Fact]
    public void A_download_that_was_cut_off_never_replaces_a_good_copy()
    {
        files.CompressToExistingFile("lib/lib.json.gz", new string('x', 10_000) + "é");
        var whole = data.Read("lib/lib.json.gz");
        using var log = Log.Capture();
        Assert.False(files.StoreToFile("lib/lib.json.gz", whole.AsSpan(0, whole.Length - 9)));
        Assert.False(files.StoreToFile("lib/lib.json.gz", []));
        Assert.Equal(whole, data.Read("lib/lib.json.gz"));
        Assert.Equal(2, log.Errors.Count());
        Assert.True(files.StoreToFile("lib/new.gz", whole));
        Assert.True(files.Exists("lib/new.gz"));
    }

    [Fact]
    public void What_the_game_was_shipped_with_is_copied_in_compressed_form()
    {
        content.Write("locale/en.csv", "KEY,Hello");
        var stage = new Stage();
        var outcome = "";
        void Copy(string name)
        {
            outcome = "";
            var copying = stage.Routines.Run(files.CopyFromStreamingAssets(name, () => outcome = "copied", () => outcome = "failed"));
            while (copying.IsRunning)
                stage.Step(0.01f);
        }
        Copy("locale/en.csv.gz");
        Assert.Equal("copied", outcome);
        Assert.Equal("KEY,Hello", files.DecompressFromFile("locale/en.csv.gz"));
        using var log = Log.Capture();
        Copy("locale/xx.csv.gz");
        Assert.Equal("failed", outcome);
        Assert.Contains("locale/xx.csv", Assert.Single(log.Errors));
    }
}
