/*
 * Carries a game from one machine to another and checks what arrives there. The first tests tap
 * through the real screens: MakeBackup writes a copy and returns its key, Type enters ID and key
 * on the other side, and Close and Go do the steps between. The later ones talk to the server
 * directly, through KilledMachine or ServerFixture. A machine is its files and keys, so handing
 * the same pair to another GameHost starts that machine again. The static save belongs to the game
 * now running, so keys and device IDs are read before a test moves on to the next one.
 */
namespace Kelvo.Tests.Online;

using Server.Tests;
using Xunit;
using static Kelvo.Network.API.ApiBase;

/// <summary>With the real server, tap by tap: a copy is made on one machine and carried to another.</summary>
public sealed class TransferTests : IDisposable
{
    /// <summary>
    /// xUnit builds a new instance for each test, so neither this folder nor the new machine is
    /// shared between tests, and Dispose removes the folder after each.
    /// </summary>
    private readonly string m_folder = Directory.CreateTempSubdirectory("transfer").FullName;
    private readonly (Disk files, MemoryKeyStore keys) m_newMachine = (new(), new());

    private string oldCopies => Path.Combine(m_folder, "old");
    private string newCopies => Path.Combine(m_folder, "new");

    public void Dispose() => Directory.Delete(m_folder, recursive: true);

    [Fact]
    public void GameGoesOnOnAnotherMachine()
    {
        string key;
        using (var game = new GameHost(serverFolder: oldCopies))
        {
            game.WaitForScene(ScenePath.TITLE_TITLE);
            save.playerData.SetName("Brim");
            save.configData.language = Language.Korea;
            key = MakeBackup(game, "Pip77");
            Assert.Empty(game.errors);
        }
        Assert.True(File.Exists(Path.Combine(oldCopies, "backups", "backup-pip77.json")));

        var (files, keys) = m_newMachine;
        string device;
        using (var game = new GameHost(files, keys, serverFolder: newCopies))
        {
            game.WaitForScene(ScenePath.TITLE_TITLE);
            Type(game, "Pip77", key); // the file is not there yet
            Close(game, "Canvas_windowgeneral_1button(Clone)");
            // File.Copy makes no folders, so newCopies/backups has to exist by now, although no
            // backup was made on this machine.
            File.Copy(Path.Combine(oldCopies, "backups", "backup-pip77.json"), Path.Combine(newCopies, "backups", "backup-pip77.json"));
            game.Tap("Canvas/Table/Transfer");
            // The disk is full only from the confirmation on, so the transfer begins and then
            // fails on this machine, which leads to the question whether to try again.
            files.isFull = true;
            game.Tap("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left");
            // The question whether to try again is a window of the same name as the confirmation.
            // Without waiting for the first to go, the next wait would end at once with the wrong
            // window.
            game.Wait(static () => GameHost.Find("Canvas_windowgeneral_2button(Clone)") == null, "The beginning of the transfer");
            game.Wait(static () => GameHost.Find("Canvas_windowgeneral_2button(Clone)") != null, "The question whether to try again");
            Assert.DoesNotContain("\"lastTransfer\": {", File.ReadAllText(Path.Combine(newCopies, "backups", "backup-pip77.json"))); // the game is still at home elsewhere
            files.isFull = false;
            game.errors.Clear();
            game.Tap("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left");
            game.Wait(static () => GameHost.Find("Canvas_windowgeneral_1button(Clone)") != null, "The end of the transfer");
            Assert.Contains(GameHost.Find("Canvas_windowgeneral_1button(Clone)")!.FindAll<Text>(), static text => text.text.Contains("게임", StringComparison.Ordinal)); // the game speaks as it did there
            device = save.playerData.GetDeviceUUID();
            Assert.Empty(game.errors);
        }

        using (var game = new GameHost(files, keys, serverFolder: newCopies))
        {
            game.WaitForScene(ScenePath.TITLE_TITLE);
            var player = save.playerData;
            Assert.Equal(("Brim", device, "Pip77", key), (player.GetName(), player.GetDeviceUUID(), player.GetMigrationBackupId(), player.GetMigrationBackupKey()));
            Go(game, ScenePath.OPTION_SP_DATABACKUP); // the game is at home here: the next backup works, too
            game.Tap("Canvas/Table/Since/Renew");
            Close(game, "Canvas_windowgeneral_1button(Clone)");
            game.WaitForScene(ScenePath.OPTION_OPTION);
            Assert.Empty(game.errors);
        }
    }

    [Fact] // it takes the place of the one before, to which the player may want to return
    public void OnePressTooManyRenewsNoBackup()
    {
        using var game = new GameHost(serverFolder: oldCopies);
        game.WaitForScene(ScenePath.TITLE_TITLE);
        MakeBackup(game, "Pip77");
        var file = Path.Combine(oldCopies, "backups", "backup-pip77.json");
        var before = File.ReadAllText(file);
        save.misc.UpdateFsGiftTicket(1);
        GameHost.Step(60);
        GameHost.Press(Key.Down);
        Kelvo.Input.InputManager.instance.hand.PointAt(GameHost.Find("Canvas/Table/Panels/Help/List/Backup")!);
        // The first presses open the backup scene and the rest fall on whatever is selected there;
        // all twelve must leave the file as it was.
        for (var i = 0; i < 12; i++, GameHost.Step(40))
            GameHost.Press(Key.Enter);
        Assert.Equal(ScenePath.OPTION_SP_DATABACKUP, scenes.currentScene);
        Assert.Equal(before, File.ReadAllText(file));

        game.Tap("Canvas/Table/About/Backups"); // nor does a click too many where its window is closed
        GameHost.Step(60);
        // The area is taken while the window is open, since the clicks go on after it has closed.
        // They land 0.4 of the width right of the centre: on a button 200 wide that is 80, still
        // 20 inside its edge.
        var close = ((RectTransform)GameHost.Find("Canvas_windowgeneral_1button(Clone)/Window/Buttons/Right")!.transform).screenRect;
        for (var i = 0; i < 6; i++, GameHost.Step(40))
            GameHost.Tap(close.center + new Vector2(0.4f * close.width, 0));
        Assert.Equal(before, File.ReadAllText(file));
    }

    /// <summary>The same taps, but the copy lies with a server program, and nobody carries a file.</summary>
    [Fact]
    public void AServerElsewhereBringsTheGame()
    {
        using var program = new RunningServer(Path.Combine(m_folder, "program"));
        var (oldFiles, oldKeys) = (new MemoryFiles(), new MemoryKeyStore());
        string key;
        using (var game = Start(oldFiles, oldKeys))
        {
            save.playerData.SetName("Brim");
            key = MakeBackup(game, "Pip77");
            Assert.Empty(game.errors);
        }

        var (files, keys) = m_newMachine;
        using (var game = Start(files, keys))
        {
            Type(game, "Pip77", key);
            game.Wait(static () => GameHost.Find("Canvas_windowgeneral_1button(Clone)") != null, "The end of the transfer");
            Assert.Empty(game.errors);
        }
        using (var game = Start(files, keys))
            Assert.Equal("Brim", save.playerData.GetName());
        // Open and not Start, because a window has to be answered before the title comes.
        using (var game = Open(oldFiles, oldKeys)) // the old one hears that the game has gone, and can be played all the same
        {
            game.Tap("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Right");
            Close(game, "Canvas_windowgeneral_1buttonL(Clone)");
            game.WaitForScene(ScenePath.TITLE_TITLE);
            save.playerData.knownServers.Clear(); // an earlier version of the game did not keep them
            Type(game, "Pip77", key); // so soon it can't come back, but that is all that is wrong
            game.Wait(static () => GameHost.Find("Canvas_windowgeneral_1button(Clone)")?.FindAll<Text>().Any(static text => text.text == Words.Option_TransferredTooRecently.With(1, digits: 1)) == true, "The reason");
        }

        GameHost Start(IPrivateFiles files, MemoryKeyStore keys)
        {
            var game = Open(files, keys);
            game.WaitForScene(ScenePath.TITLE_TITLE);
            return game;
        }

        GameHost Open(IPrivateFiles files, MemoryKeyStore keys)
        {
            var game = new GameHost(files, keys, serverFolder: oldCopies);
            // A host brings a network of its own, so this has to come after it is built, and
            // before Start waits for the title.
            Device.network = GameServers.Outside(program.card, oldCopies);
            return game;
        }
    }

    /// <summary>
    /// Every state of the disk while a game comes from elsewhere. Whichever the game starts from again, the player has one of the two
    /// games whole, and can fetch the other one.
    /// </summary>
    [Fact]
    public void NoKillLosesAGame()
    {
        using var disk = new KilledMachine();
        disk.Start(watched: false);
        disk.Run(server.RequestRegisterWithoutTerms());
        disk.save.playerData.SetName("Brim");
        disk.Run(server.RequestRegisterBackupID("Pip77", static _ => ApiCallbackRet.FINISH));
        disk.Run(server.RequestPostBackupData(static _ => ApiCallbackRet.FINISH));
        // Read now, because Forget leaves this save behind and Fetch needs the key on the other
        // machine.
        var key = disk.save.playerData.GetMigrationBackupKey();

        disk.Forget(); // another machine, on which somebody else has begun
        disk.Start(watched: false);
        disk.Run(server.RequestRegisterWithoutTerms());
        disk.save.playerData.SetName("Nib");
        disk.Run(disk.save.SaveCoroutine(isForce: true));
        var device = disk.save.playerData.GetDeviceUUID();
        // Only this start is watched, so the states are those of one start and one fetch, not of
        // the registering and saving before.
        disk.Start(watched: true);
        Fetch();

        Assert.True(disk.states.Count > 5, $"Only {disk.states.Count} states were seen.");
        var found = new HashSet<string>();
        foreach (var state in disk.states.ToArray())
        {
            disk.Restore(state);
            disk.Start(watched: false);
            // The name has to be noted before Fetch, which turns whatever was restored into Brim.
            found.Add(disk.save.playerData.GetName());
            Assert.Equal(device, disk.save.playerData.GetDeviceUUID());
            Fetch();
        }
        // Both names must turn up and no third: some states still hold the old game and some
        // already the new one, so the watched stretch includes the changeover.
        Assert.Equal(["Brim", "Nib"], found.Order());

        void Fetch()
        {
            // Works from either game: if the machine already has Brim, it is fetched again. The
            // device ID must stay that of this machine and not come along with the copy.
            disk.Run(server.RequestMigration("Pip77", key, static _ => ApiCallbackRet.FINISH, static _ => ApiCallbackRet.FINISH));
            Assert.Equal(("Brim", device), (disk.save.playerData.GetName(), disk.save.playerData.GetDeviceUUID()));
        }
    }

    [Fact]
    public void ACopyThatOnlyANewerGameReadsIsNamed()
    {
        using var at = new ServerFixture(serverFolder: oldCopies);
        at.Register();
        at.Ask<RegisterBackupIdApi.Response>(callback => at.manager.RequestRegisterBackupID("Pip77", callback));
        // The request goes out past the manager's own method so that the version can be set one
        // above what this game knows. The copy itself is a single byte.
        at.Run(ApiBase<PostBackupDataApi.Request, PostBackupDataApi.Response>.CallCoroutine(WebRequestManager.instance, new([1]) { m_BackupAppVer = NetworkDefines.BackupVersion + 1 }, static _ => ApiCallbackRet.FINISH));

        // The first callback gets the reply that is checked below. The second belongs to taking
        // the game over and throws, so getting that far fails the test.
        var reply = at.Ask<StartMigrationApi.Response>(callback => at.manager.RequestMigration("Pip77", at.manager.m_BackupKey, callback, static _ => throw new InvalidOperationException("It was taken over.")));
        Assert.True(reply!.m_BackupVerError);
    }

    /// <summary>Otherwise what the server keeps for it would belong to nobody, and a game that has just moved here could not be fetched again.</summary>
    [Fact]
    public void KilledAfterItsFirstTalkAMachineComesBackAsTheSame()
    {
        using var disk = new KilledMachine();
        disk.Start(watched: false);
        disk.Run(disk.save.SaveCoroutine(isForce: true));
        // The test asks for no save after this, so the key survives the restart only if
        // registering itself stores it.
        disk.Run(server.RequestRegisterWithoutTerms());
        var (key, device) = (server.m_PlayerKey, server.m_DeviceUUID);
        // Rules out that nothing was registered, in which case the comparison below would prove
        // nothing.
        Assert.NotEqual("", key);
        disk.Start(watched: false);
        Assert.Equal((key, device), (server.m_PlayerKey, server.m_DeviceUUID));
    }

    /// <summary>Hands out the key.</summary>
    private static string MakeBackup(GameHost game, string id)
    {
        Go(game, ScenePath.OPTION_SP_DATABACKUP);
        Write(game, "Canvas/Table/First/ID/Line", id);
        game.Tap("Canvas/Table/First/Use");
        game.Tap("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left");
        Close(game, Device.network!.server.folder == null ? "Canvas_windowgeneral_1button(Clone)" : "Canvas_windowgeneral_1buttonL(Clone)"); // folders need room
        Close(game, "Canvas_windowgeneral_1button(Clone)");
        Close(game, "Canvas_windowgeneral_verify_backup(Clone)");
        game.WaitForScene(ScenePath.OPTION_OPTION);
        return save.playerData.GetMigrationBackupKey();
    }

    private static void Type(GameHost game, string id, string key)
    {
        game.Tap("Canvas_title(Clone)/Migration");
        game.WaitForScene(ScenePath.PREVIOUSGAME_MIGRATIONBACKUP);
        Write(game, "Canvas/Table/ID/Line", id);
        // The key is cut into groups of four with spaces between, so ABCDEFGHIJ is typed as ABCD
        // EFGH IJ, and the screen has to accept the spaces.
        Write(game, "Canvas/Table/Key/Line", string.Join(' ', key.Chunk(4).Select(static group => new string(group)))); // as it was shown
        game.Tap("Canvas/Table/Transfer");
        game.Tap("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left");
    }

    private static void Write(GameHost game, string path, string text)
    {
        game.Tap(path);
        EngineInput.feed.Type(text);
        GameHost.Step(2);
    }

    private static void Close(GameHost game, string window)
    {
        game.Tap(window + "/Window/Buttons/Right");
        // The wait matters where the next window has the same name, as when MakeBackup closes two
        // in a row with a server that has no folder; otherwise the next tap could hit the old one.
        game.Wait(() => GameHost.Find(window) == null, $"The end of '{window}'");
    }

    private static void Go(GameHost game, string scene)
    {
        scenes.Next(scene, FadeType.Alpha, Color.black, Color.black, 0.1f);
        game.WaitForScene(scene);
    }
}
