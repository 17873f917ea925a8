namespace Engine.Tests.Platform;

using Engine.Platform;
using Xunit;

public sealed class PrivateFilesTests : IDisposable
{
    private readonly Session m_session = Session.Begin();
    private readonly string m_folder = Directory.CreateTempSubdirectory("private-files").FullName;

    public void Dispose()
    {
        m_session.Dispose();
        Directory.Delete(m_folder, recursive: true);
    }

    [Fact]
    public void WhatIsWrittenReplacesTheWholeFile()
    {
        var files = new FolderFiles(Path.Combine(m_folder, "files"));
        files.Write("a/save", new byte[100]);
        files.Write("a/save", [1, 2]);
        files.Copy("a/save", "copy");

        Assert.Equal([1, 2], files.Read("a/save"));
        Assert.Equal([1, 2], files.Read("copy"));
        Assert.Equal(2, Directory.GetFiles(m_folder, "*", SearchOption.AllDirectories).Length);
    }

    [Theory]
    [InlineData("../outside")]
    [InlineData("/etc/hostname")]
    [InlineData("../files-of-another/save")]
    public void NoNameLeadsOutOfTheFolder(string name) =>
        Assert.Throws<ArgumentException>(() => new FolderFiles(Path.Combine(m_folder, "files")).Exists(name));

    [Fact]
    public void TheFolderMayEndWithASlashOrBeABareDrive()
    {
        var file = Path.Combine(m_folder, "save");
        File.WriteAllText(file, "");
        Assert.True(new FolderFiles(m_folder + Path.DirectorySeparatorChar).Exists("save"));
        Assert.True(new FolderFiles(Path.GetPathRoot(m_folder)!).Exists(file));
    }

    [Fact] // By then the game can tell the player.
    public void AFolderThatCannotBeMadeIsMissedWhenSomethingIsWritten()
    {
        var file = Path.Combine(m_folder, "file");
        File.WriteAllText(file, "");
        using var hold = FolderHold.TryTake(Path.Combine(file, "home"));
        Assert.False(hold!.AnswerCall());
        Assert.ThrowsAny<IOException>(() => new FolderFiles(Path.Combine(file, "home")).Write("save", [1]));
    }

    [Fact]
    public void AKeyStaysTheSameUntilItIsRemoved()
    {
        var key = new FileKeyStore(m_folder).GetKey("save");
        Assert.Equal(16, key.Length);
        Assert.Equal(key, new FileKeyStore(m_folder).GetKey("save"));
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(Path.Combine(m_folder, "save.key")));

        new FileKeyStore(m_folder).RemoveKey("save");
        Assert.NotEqual(key, new FileKeyStore(m_folder).GetKey("save"));
    }

    [Fact] // A game that ends asks for the key while its first save still does.
    public void AllWhoAskForTheFirstKeyAtOnceGetTheSame()
    {
        for (var i = 0; i < 20; i++)
        {
            var keys = new FileKeyStore(Path.Combine(m_folder, $"{i}"));
            Assert.Single(Enumerable.Range(0, 8).AsParallel().WithDegreeOfParallelism(8).Select(_ => keys.GetKey("save")).Distinct());
        }
    }

    [Fact]
    public void AKeyOutlastsTheLossOfEitherFile()
    {
        var key = new FileKeyStore(m_folder).GetKey("save");
        foreach (var lost in new[] { "save.key", "save.key.copy", "save.key" })
        {
            File.Delete(Path.Combine(m_folder, lost));
            Assert.Equal(key, new FileKeyStore(m_folder).GetKey("save"));
        }
        File.WriteAllText(Path.Combine(m_folder, "save.key"), "short");
        Directory.CreateDirectory(Path.Combine(m_folder, "save.key.new")); // nothing can be written there, as on a full disk
        Assert.Equal(key, new FileKeyStore(m_folder).GetKey("save"));
    }

    [Fact] // A new key would take its place, and nothing would ever open the saves again.
    public void AFileThatIsOutOfReachDoesNotCountAsMissing()
    {
        if (OperatingSystem.IsWindows())
            return; // only administrators may make such links there
        File.CreateSymbolicLink(Path.Combine(m_folder, "loop"), Path.Combine(m_folder, "loop"));
        Assert.ThrowsAny<IOException>(() => new FolderFiles(m_folder).Exists("loop/save.key"));
    }

    [Fact]
    public void ADamagedKeyIsKeptAsideAndReplaced()
    {
        File.WriteAllText(Path.Combine(m_folder, "save.key"), "short");
        var key = new FileKeyStore(m_folder).GetKey("save");

        Assert.Equal(key, new FileKeyStore(m_folder).GetKey("save"));
        Assert.Equal("short", File.ReadAllText(Path.Combine(m_folder, "save.key.damaged")));
    }

    [Fact]
    public void PreferencesOutlastTheGameAndADamagedFile()
    {
        var files = new FolderFiles(m_folder);
        var preferences = new Preferences(files);
        preferences.Set("player[0]", "{\"name\":\"ピプ\"}");
        preferences.Store();
        Assert.Equal("{\"name\":\"ピプ\"}", new Preferences(files).Find("player[0]"));

        files.Write("preferences.json", "{\"player"u8);
        Assert.Null(new Preferences(files).Find("player[0]"));
        Assert.True(files.Exists("preferences.json.damaged"));

        File.Delete(Path.Combine(m_folder, "preferences.json.damaged"));
        Directory.CreateDirectory(Path.Combine(m_folder, "preferences.json.damaged")); // where nothing can be kept, as on a full disk
        Assert.Null(new Preferences(files).Find("player[0]"));
    }
}
