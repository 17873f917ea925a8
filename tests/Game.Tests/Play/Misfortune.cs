namespace Kelvo.Tests.Play;

using System.Net;
using System.Net.Http;

/// <summary>What befalls a machine while somebody plays: its disk is full or slow for a while, its clock is set, it falters, its server is lost.</summary>
internal sealed class Misfortune(Random random)
{
    private const float LONGEST_FRAME = 1 / 3f;

    private bool m_isServerLost;

    public Disk disk { get; } = new();

    /// <summary>The errors that a full disk leaves in the log, and what the game says when the player then gives up.</summary>
    public static bool Explains(string error) => error.Contains(Disk.NO_ROOM) || error.StartsWith("Abort :", StringComparison.Ordinal);

    /// <summary>To be called once a game has begun.</summary>
    public void Begin()
    {
        var good = Device.network!;
        Device.network = new(new BadWay(this, good.handler), () => good.server);
    }

    /// <summary>Mostly nothing happens.</summary>
    public void Strike(Action<string> note)
    {
        switch (random.Next(150))
        {
            case < 3:
                disk.isFull ^= true;
                note(disk.isFull ? "The disk is full." : "The disk has room.");
                break;
            case < 6:
                m_isServerLost ^= true;
                note(m_isServerLost ? "The server is lost." : "The server is back.");
                break;
            case < 9:
                Background.framesToArrive = random.Next(1, 40);
                note($"The disk takes {Background.framesToArrive} frames.");
                break;
            case < 11:
                var hours = random.Next(-100, 1000);
                note($"The clock is set by {hours} hours.");
                Time.clock += TimeSpan.FromHours(hours);
                break;
            case < 14:
                note("The machine falters.");
                Background.framesToArrive = 1; // a disk that takes many such frames takes longer than the game waits for it
                for (var frames = random.Next(40); frames > 0; frames--)
                {
                    Background.WaitForAll();
                    Time.clock += TimeSpan.FromSeconds(LONGEST_FRAME);
                    GameLoop.Step(LONGEST_FRAME);
                }
                break;
        }
    }

    /// <summary>All is well again.</summary>
    public void End()
    {
        disk.isFull = m_isServerLost = false;
        Background.framesToArrive = 1;
    }

    private sealed class BadWay(Misfortune misfortune, HttpMessageHandler good) : HttpMessageHandler
    {
        private readonly HttpMessageInvoker m_good = new(good, disposeHandler: false);

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken) => misfortune.m_isServerLost
            ? Task.FromResult(new HttpResponseMessage(HttpStatusCode.BadGateway))
            : m_good.SendAsync(request, cancellationToken);
    }
}
