namespace Kelvo.Tests.Online;

using Engine;
using Kelvo.Network.API;
using Server.Tests;
using Xunit;

/// <summary>With the server program, over HTTPS.</summary>
public sealed class ServerElsewhereTests : IDisposable
{
    private readonly string m_folder = Directory.CreateTempSubdirectory("journey").FullName;

    public void Dispose() => Directory.Delete(m_folder, recursive: true);

    [Fact]
    public void ItsRulesReachTheGame()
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
        var child = (TimeProvider.System.GetUtcNow().Year - 5) * 100 + 1;
        at.Ask<RegisterCoppaSettingApi.Response>(callback => at.manager.RequestRegisterCOPPASettings(child, callback));
        Assert.True(at.manager.m_COPPALimit);

        Assert.Equal("https://example.org/new", at.Ask<GetAnnouncementsApi.Response>(at.manager.RequestAnnouncements)!.m_Announcements![0].m_URL);
        at.Ask<PostCheckedAnnouncementsApi.Response>(callback => at.manager.RequestPostCheckedAnnouncements([5], callback));
        Assert.Empty(at.Ask<GetAnnouncementsApi.Response>(at.manager.RequestAnnouncements)!.m_Announcements!);

        var received = new List<string>();
        Assert.Equal([7], FindGifts());
        at.Run(at.manager.ApplyCompensationNew([7], item => { received.Add(item); return true; }, static (_, _) => Nothing(), static code => Assert.Fail($"{code}")));
        Assert.Equal(["""{"category":2,"item":3,"count":5}"""], received);
        Assert.Empty(FindGifts());

        long[] FindGifts()
        {
            long[] found = [-1];
            at.Run(at.manager.GetCompensation(gifts => found = gifts, static code => Assert.Fail($"{code}")));
            return found;
        }

        static IEnumerator<Step?> Nothing()
        {
            yield break;
        }
    }
}
