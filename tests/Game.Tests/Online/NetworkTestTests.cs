/*
 * Drives the network test scene by its buttons, with the server inside the game, and checks the
 * records that the scene leaves behind. The first test goes through the modes in order, since each
 * needs what the one before has stored: the player first, then the backup, then its migration. The
 * second uses NetworkTestSaveData without the scene, to see what is kept over a restart and what
 * is refused.
 */
namespace Kelvo.Tests.Online;

using Xunit;
using static Kelvo.Test.NetworkTestSaveData;

public sealed class NetworkTestTests
{
    private const string LEFT = "Canvas/Table/Left/";

    private static string log => GameHost.Find("Canvas/Table/Right/Log")!.Get<Text>().text;

    [Fact] // One player starts, starts again, makes a backup and fetches it, all by hand.
    public void EveryTestWorksWithTheServerInsideTheGame()
    {
        using var game = new GameHost(scene: "networktest");
        game.Wait(static () => GameHost.Find(LEFT + "Start") != null, "The scene");
        Start("COPPA制限要不要[False]");
        Start("2回目以降の起動");
        var records = new NetworkTestSaveData();
        Assert.True(records.Load(SaveDataCetegory.PLAYER_DATA));
        Assert.NotEqual("", records.networkPlayerData.playerKey);
        Assert.DoesNotContain(records.networkPlayerData.playerKey, log);

        GoTo("BACKUP_SEQUENCE");
        // Started once with no ID typed in, which must end in the message asking for one; only
        // then is the ID filled in.
        Start("ERROR : バックアップIDを入力してください");
        GameHost.Find(LEFT + "Backup/ID/Line")!.Get<InputField>().text = "Bench1";
        Start("バックアップ処理完了");
        Assert.True(records.Load(SaveDataCetegory.BACKUP_DATA));

        GoTo("MIGRATION_SEQUENCE");
        GameHost.Find(LEFT + "Migration/ID/Line")!.Get<InputField>().text = "Bench1";
        // The key is read from the records loaded after the backup, so that Load has to come
        // before this.
        GameHost.Find(LEFT + "Migration/Key/Line")!.Get<InputField>().text = records.networkBackupData.backupKey;
        Start("引継ぎが完了しました");
        Assert.False(CheckExists(SaveDataCetegory.MIGRATION_WORK));

        GoTo("GLIMBLE_API_TEST");
        Start("text:fuga OK");
        Assert.InRange(log.Split('\n').Length, 2, 24);

        game.Tap(LEFT + "Share/Button");
        GameHost.Step(3);
        Assert.Equal("result:Success", GameHost.Find(LEFT + "Share/Result")!.Get<Text>().text);
        game.Tap(LEFT + "Leave");
        game.WaitForScene(ScenePath.TITLE_TITLE);
        Assert.Empty(game.errors);

        // The wait searches the whole log, so the expected text must not still stand there from an
        // earlier run, or it ends at once.
        void Start(string expected)
        {
            game.Tap(LEFT + "Start");
            game.Wait(() => log.Contains(expected), expected);
            GameHost.Step(30);
        }

        // Mode steps to the next mode with each tap, so the name must match a label exactly for
        // the loop to end.
        void GoTo(string mode)
        {
            while (GameHost.Find(LEFT + "Mode/Face/Label")!.Get<Text>().text != mode)
            {
                game.Tap(LEFT + "Mode");
                GameHost.Step(30);
            }
        }
    }

    [Fact]
    public void RecordsSurviveARestartAndRefuseWhatTheyCannotRead()
    {
        using var session = Session.Begin();
        var records = new NetworkTestSaveData();
        records.networkPlayerData.supportId = "AB";
        records.networkBackupData.backupId = "Bench1";
        records.Save(SaveDataCetegory.PLAYER_DATA);
        var backup = records.CreateBackupData();

        // New preferences over the same files stand for a restart: only what Save has written can
        // be read back.
        Device.preferences = new(Device.files);
        records = new();
        Assert.True(records.Load(SaveDataCetegory.PLAYER_DATA));
        Assert.Equal("AB", records.networkPlayerData.supportId);
        Assert.False(records.Load(SaveDataCetegory.BACKUP_DATA));
        Assert.True(records.StoreBackupData(backup, "new"));
        Assert.Equal(("new", "Bench1"), (records.networkPlayerData.deviceUUID, records.networkBackupData.backupId));

        foreach (var damaged in (string[])["", "nothing", "{}", """{"m_networkPlayerDataStr":"{}","m_networkBackupDataStr":"["}"""])
            Assert.False(ValidateBackupData(damaged));
        Assert.False(records.StoreBackupData("[]", "new"));
        // A refused backup leaves the ID empty, not the Bench1 that was stored before.
        Assert.Equal("", records.networkBackupData.backupId);
    }
}
