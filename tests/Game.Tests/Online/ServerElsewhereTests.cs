namespace Kelvo.Tests.Online;

using Server.Tests;
using Xunit;

/// <summary>With the server program, over HTTPS.</summary>
public sealed class ServerElsewhereTests : IDisposable
{
    private readonly string m_folder = Directory.CreateTempSubdirectory("journey").FullName;

    public void Dispose() => Directory.Delete(m_folder, recursive: true);

    [Fact]
    public void ItsGiftsReachTheGame()
    {
        var folder = Directory.CreateDirectory(Path.Combine(m_folder, "program")).FullName;
        File.WriteAllText(Path.Combine(folder, "settings.json"), """
            {
              "gifts": [{ "id": 7, "item": { "category": 2, "item": 3, "count": 5 } }]
            }
            """);
        using var program = new RunningServer(folder);
        using var at = new ServerFixture(serverFolder: m_folder, card: program.card);
        var received = new List<string>();
        Assert.Equal([7], FindGifts());
        var gifts = at.manager.ApplyCompensationNew([7], item => { received.Add(item); return true; }, static (_, _) => Nothing());
        at.Run(gifts);
        Assert.Null(gifts.result);
        Assert.Equal(["""{"category":2,"item":3,"count":5}"""], received);
        Assert.Empty(FindGifts());

        long[] FindGifts()
        {
            var found = at.manager.GetCompensation();
            at.Run(found);
            Assert.NotNull(found.result.gifts);
            return found.result.gifts;
        }

        static async Flow Nothing()
        {
        }
    }
}
