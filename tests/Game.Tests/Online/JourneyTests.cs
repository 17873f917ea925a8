/*
 * Plays a whole move of a game between two machines, and checks the rules a server program reads
 * from its settings. Travel holds the story: the old machine registers and uploads a backup, the
 * other registers, fetches it with the backup ID and key, and is then started again. The tests
 * differ in the server they give each machine and in what they carry between them. Each machine's
 * files and keys outlive the fixtures, which are closed one after another.
 */
namespace Kelvo.Tests.Online;

using Engine;
using Engine.Platform;
using Kelvo.Network;
using Kelvo.Network.API;
using Server.Tests;
using Xunit;

/// <summary>A game goes on on another machine, with the real client and the real server.</summary>
public sealed class JourneyTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each test, so no two tests share this folder, and the
    /// fixtures inside a test are disposed before Dispose deletes it.
    /// </summary>
    private readonly string m_folder = Directory.CreateTempSubdirectory("journey").FullName;

    public void Dispose() => Directory.Delete(m_folder, recursive: true);

    [Fact]
    public void OneFileCarriesTheGame()
    {
        var (home, away) = (Path.Combine(m_folder, "home"), Path.Combine(m_folder, "away"));
        Travel(machine => new(machine.files, machine.keys, machine.isOld ? home : away), carry: () =>
        {
            Directory.CreateDirectory(Path.Combine(away, "backups"));
            // The backup of ID Pip1 lies under a lower-case name, and this one file is all that
            // the second server gets from the first.
            File.Copy(Path.Combine(home, "backups", "backup-pip1.json"), Path.Combine(away, "backups", "backup-pip1.json"));
        });
    }

    [Fact]
    public void AServerElsewhereCarriesTheGame()
    {
        using var program = new RunningServer(Path.Combine(m_folder, "program"));
        var old = Travel(machine => new(machine.files, machine.keys, Path.Combine(m_folder, "words"), program.card), carry: static () => { });

        // The old machine starts again with its own files and keys, and the server must answer
        // that the game has moved to another device.
        using var at = new ServerFixture(old.files, old.keys, m_folder, program.card);
        Assert.Equal(ResponseCode.DEVICE_CHANGED, at.Ask<GetCurrentServerTimeApi.Response>(at.manager.GetCurrentServerTime)!.GetResponseCode());
    }

    [Fact]
    public void AServerElsewhereHasItsOwnRules()
    {
        var folder = Directory.CreateDirectory(Path.Combine(m_folder, "program")).FullName;
        File.WriteAllText(Path.Combine(folder, "settings.json"), """
            {
              "terms": { "version": 2, "url": "https://example.org/terms" },
              "ageQuestionCountries": ["ZZ"],
              "announcements": [{ "id": 5, "url": "https://example.org/new", "isOnce": true }],
              "gifts": [{ "id": 7, "item": { "category": 2, "item": 3, "count": 5 } }]
            }
            """);
        using var program = new RunningServer(folder);
        using var at = new ServerFixture(serverFolder: m_folder, card: program.card);
        at.Register();
        Assert.Equal(2, ServerFixture.save.playerData.termsVersion);
        Assert.False(at.Ask<CheckStatusUpdateApi.Response>(at.manager.RequestCheckStatusUpdate)!.m_ExistsNewTerms);

        Assert.True(at.Ask<CheckCoppaLocationApi.Response>(at.manager.RequestLocationCOPPA)!.m_IsCoppaLocation);
        // Year and month as one number, here January five years ago: in 2026 it is (2026 - 5) *
        // 100 + 1 = 202101.
        var child = (TimeProvider.System.GetUtcNow().Year - 5) * 100 + 1;
        at.Ask<RegisterCoppaSettingApi.Response>(callback => at.manager.RequestRegisterCOPPASettings(child, callback));
        Assert.True(at.manager.m_COPPALimit);

        Assert.Equal("https://example.org/new", at.Ask<GetAnnouncementsApi.Response>(at.manager.RequestAnnouncements)!.m_Announcements![0].m_URL);
        at.Ask<PostCheckedAnnouncementsApi.Response>(callback => at.manager.RequestPostCheckedAnnouncements([5], callback));
        // The announcement is marked isOnce, so after number 5 is reported as checked it must not
        // be sent again.
        Assert.Empty(at.Ask<GetAnnouncementsApi.Response>(at.manager.RequestAnnouncements)!.m_Announcements!);

        var received = new List<string>();
        Assert.Equal([7], FindGifts());
        at.Run(at.manager.ApplyCompensationNew([7], item => { received.Add(item); return true; }, static (_, _) => Nothing(), static code => Assert.Fail($"{code}")));
        Assert.Equal(["""{"category":2,"item":3,"count":5}"""], received);
        Assert.Empty(FindGifts());

        long[] FindGifts()
        {
            // The -1 stands until the callback comes, so an answer that never arrives cannot pass
            // for an empty list.
            long[] found = [-1];
            at.Run(at.manager.GetCompensation(gifts => found = gifts, static code => Assert.Fail($"{code}")));
            return found;
        }

        static IEnumerator<Step?> Nothing()
        {
            yield break;
        }
    }

    /// <summary>
    /// Files and keys live here and not in the fixture, so starting twice with the same machine is
    /// a restart of its game.
    /// </summary>
    private sealed record Machine(bool isOld)
    {
        public MemoryFiles files { get; } = new();
        public MemoryKeyStore keys { get; } = new();
    }

    /// <summary>
    /// Calls start once for the old machine and twice for the other; carry runs in between, when
    /// the first fixture is already closed. The old machine is returned so that a caller can try to
    /// go on with it.
    /// </summary>
    private static Machine Travel(Func<Machine, ServerFixture> start, Action carry)
    {
        var (old, other) = (new Machine(true), new Machine(false));
        string key, support;
        using (var at = start(old))
        {
            at.Register();
            ServerFixture.save.playerData.SetName("Wanderer");
            Assert.True(at.Ask<RegisterBackupIdApi.Response>(callback => at.manager.RequestRegisterBackupID("Pip1", callback))!.m_Registered);
            Assert.NotEqual(0, at.Ask<PostBackupDataApi.Response>(at.manager.RequestPostBackupData)!.m_BackupDate);
            at.Run(ServerFixture.save.SaveCoroutine(true));
            (key, support) = (at.manager.m_BackupKey, at.manager.m_SupportID);
        }
        carry();

        using (var at = start(other))
        {
            at.Register();
            Assert.NotEqual(support, at.manager.m_SupportID);
            // Null until the last reply comes, so a migration that never ends is not taken for
            // SUCCESS.
            var end = default(ResponseCode?);
            var begin = at.Ask<StartMigrationApi.Response>(callback => at.manager.RequestMigration("Pip1", key, callback, reply =>
            {
                end = reply.GetResponseCode();
                return ApiBase.ApiCallbackRet.FINISH;
            }))!;
            Assert.Equal((false, ResponseCode.SUCCESS), (begin.m_NotFoundError, end));
        }

        // The player closes the game and goes on.
        using (var at = start(other))
        {
            // Both values come from the old machine; the different support ID that Register gave
            // this one must be gone, even after a restart.
            Assert.Equal(("Wanderer", support), (ServerFixture.save.playerData.GetName(), at.manager.m_SupportID));
            Assert.Equal(ResponseCode.SUCCESS, at.Ask<GetCurrentServerTimeApi.Response>(at.manager.GetCurrentServerTime)!.GetResponseCode());
            Assert.NotEqual(0, at.Ask<PostBackupDataApi.Response>(at.manager.RequestPostBackupData)!.m_BackupDate);
            Assert.Empty(at.game.errors);
        }
        return old;
    }
}
