namespace Kelvo.Save;

using Engine;
using Engine.Platform;
using Kelvo.Fade;
using Kelvo.Scene;
using Kelvo.Tests;
using Xunit;

public sealed class SaveTroubleTests
{
    private const string BUTTONS = "Canvas_windowgeneral_2button(Clone)/Window/Buttons/";

    [Theory]
    [InlineData("Left", false)] // tries again
    [InlineData("Right", true)] // quits
    public void PlayerHearsOfASaveThatFailsWhileTheScreenIsCovered(string button, bool quits)
    {
        var files = new Disk();
        using var game = new GameHost(files, scene: "basecamp");
        game.WaitForScene(ScenePath.BASECAMP_BASECAMP);
        files.isFull = true;
        SceneChanger.instance.Next(ScenePath.WORLDMAP_WORLDMAP, Fade.Type.Wipe);
        game.Wait(static () => GameHost.Find(BUTTONS + "Left") != null, "The question");
        files.isFull = false;
        game.Tap(BUTTONS + button);
        if (quits)
            game.Wait(static () => GameLoop.isQuitting, "The end of the game");
        else
            game.WaitForScene(ScenePath.WORLDMAP_WORLDMAP);
        Assert.Equal(quits, GameLoop.isQuitting);
    }

    [Fact]
    public void NewPlayerMayMakeRoomForTheFirstSave()
    {
        var files = new Disk { isFull = true };
        using var game = new GameHost(files, isFirstStart: true);
        game.Wait(static () => GameHost.Find(BUTTONS + "Left") != null, "The question");
        files.isFull = false;
        game.Tap(BUTTONS + "Left");
        game.WaitForScene(ScenePath.LANGUAGESELECT_LANGUAGESELECT);
        Assert.True(files.Exists($"{files.folder}/user"));
    }

    private sealed class Disk : IPrivateFiles
    {
        private readonly MemoryFiles m_files = new();

        public bool isFull { get; set; }
        public string folder => m_files.folder;
        public long freeBytes => m_files.freeBytes;

        public bool Exists(string name) => m_files.Exists(name);
        public byte[] Read(string name) => m_files.Read(name);
        public void Copy(string from, string to) => Write(to, Read(from));
        public void Delete(string name) => m_files.Delete(name);

        public void Write(string name, ReadOnlySpan<byte> content)
        {
            if (isFull)
                throw new IOException("There is no room on the disk.");
            m_files.Write(name, content);
        }
    }
}
