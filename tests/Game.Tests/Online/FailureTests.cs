/*
 * Breaks the way between game and server, and checks what is sent, what the caller gets and what
 * the player sees. BadWay takes the place of the real link in Device.network: it notes each
 * message, answers the first ones with a fault and passes the rest on. Other tests mark the
 * network as unreachable, cut a question short, or walk through the windows that follow a move to
 * another device. Registration needs a working link, so it comes before the fault is put in.
 */
namespace Kelvo.Tests.Online;

using System.Net;
using Xunit;

public sealed class FailureTests
{
    /// <summary>
    /// The faults are functions because each attempt needs a response of its own: one that was read
    /// and disposed can't be handed out again.
    /// </summary>
    private static readonly Func<HttpResponseMessage> s_breaksDown = static () => new(HttpStatusCode.InternalServerError);
    private static readonly Func<HttpResponseMessage> s_talksNonsense = static () => new(HttpStatusCode.OK) { Content = new StringContent("<html>Please log in</html>") };
    private static readonly Func<HttpResponseMessage> s_lies = static () => new(HttpStatusCode.OK) { Content = new StringContent("""{"a":"0","b":"AwIDBAECAwQBAgME","c":"e30=","e":"","f":""}""") };
    /// <summary>
    /// HttpClient reports a timeout by this exception, so the game sees it as a server that doesn't
    /// answer.
    /// </summary>
    private static readonly Func<HttpResponseMessage> s_isSilent = static () => throw new TaskCanceledException();

    /// <summary>
    /// A message is sent at most 10 times: after 9 faults the tenth still succeeds, while 99 faults
    /// outlast the attempts and the last kind of failure is told. Silence is not tried again, so it
    /// costs one send.
    /// </summary>
    public static TheoryData<Func<HttpResponseMessage>, int, int, ResponseCode> faults => new()
    {
        { s_breaksDown, 3, 4, ResponseCode.SUCCESS },
        { s_talksNonsense, 9, 10, ResponseCode.SUCCESS },
        { s_breaksDown, 99, 10, ResponseCode.HTTP_ERROR },
        { s_talksNonsense, 99, 10, ResponseCode.CLIENT_EXCEPTION },
        { s_lies, 99, 10, ResponseCode.CLIENT_EXCEPTION },
        { s_isSilent, 99, 1, ResponseCode.TIME_OUT }, // half a minute was enough
    };

    /// <summary>What the way to the server does, for how many messages, how many are sent then, and what the caller hears, once.</summary>
    [Theory]
    [MemberData(nameof(faults))]
    public void FailuresAreTriedAgainInSilence(Func<HttpResponseMessage> fault, int faultCount, int expectedSends, ResponseCode expected)
    {
        using var at = new ServerFixture();
        at.Register();
        at.Ask<GetCurrentServerTimeApi.Response>(at.manager.GetCurrentServerTime); // brings the keys
        // Made from the link in use, so it has to be built before Device.network is replaced. Its
        // count starts here, without the messages of the preparation.
        var way = new BadWay(Device.network!, fault, faultCount);
        Device.network = way.link;

        Assert.Equal(expected, at.Ask<GetCurrentServerTimeApi.Response>(at.manager.GetCurrentServerTime)!.GetResponseCode());
        Assert.Equal(expectedSends, way.sent.Count);
        // All attempts carry the same text: a message is repeated, not built anew.
        Assert.Single(way.sent.Distinct());
    }

    [Fact]
    public void NothingIsSentWithoutANetwork()
    {
        using var at = new ServerFixture();
        var way = new BadWay(Device.network!, s_breaksDown, 99);
        // The handler is the counting one, so an empty list proves that the request ended before
        // it got that far.
        Device.network = new(way, () => way.link.server) { isReachable = static () => false };
        Assert.Equal(ResponseCode.NETWORK_NOT_REACHABLE, at.Ask<GetLatestTermsApi.Response>(at.manager.RequestLatestTerms)!.GetResponseCode());
        Assert.Empty(way.sent);
    }

    /// <summary>Who has never been online is made known first. If that fails, the player hears why.</summary>
    [Fact]
    public void ANewPlayerHearsWhyThereIsNoAnswer()
    {
        using var at = new ServerFixture();
        var link = Device.network!;
        Device.network = new(link.handler, () => link.server) { isReachable = static () => false };
        // Started but not run to its end, since it goes on only when the player has closed the
        // message.
        StepRunner.Start(at.manager.Fetch<GetCurrentServerTimeApi.Response>(at.manager.GetCurrentServerTime));
        Expect();
        at.game.Tap("Canvas_windowgeneral_1button(Clone)/Window/Buttons/Right");
        // Lets the first window go, so that the second Expect can't be satisfied by it.
        GameHost.Step(60);
        StepRunner.Start(SupportNotice.Show());
        Expect();

        void Expect()
        {
            at.game.Wait(static () => GeneralDialog.windowInCount > 0, "The reason");
            Assert.Contains($"({(int)ResponseCode.NETWORK_NOT_REACHABLE})", GameHost.Find("Canvas_windowgeneral_1button(Clone)")!.GetInChildren<Text>().text);
        }
    }

    [Fact]
    public void QuestionThatIsCutShortHoldsNobodyUp()
    {
        using var at = new ServerFixture();
        var question = StepRunner.Start(at.manager.Converse<GetCurrentServerTimeApi.Response>(static _ => NeverEnd()));
        GameHost.Step(5);
        Assert.True(Controls.IsHeld(Held.Buttons));
        // Disposing of the flow has to release the hold on the buttons, although the question
        // inside it never ends.
        question.Dispose();
        Assert.False(Controls.IsHeld(Held.Buttons));

        static async Flow NeverEnd()
        {
            await Step.Until(static () => false);
        }
    }

    /// <summary>The game has moved to another device. What the player taps or presses, and whether the game here is gone then.</summary>
    [Theory]
    [InlineData("Right", false)] // asks support
    [InlineData("Left Right", false)] // thinks better of it
    [InlineData("Left Left", true)]
    [InlineData("Enter Enter Enter Enter", false)] // in a hurry
    public void OnlyTwoClearAnswersDeleteAGame(string taps, bool isDeleted)
    {
        // Both games below use these stores, so the second finds what the first one left. The
        // first is closed before the second starts.
        var (files, keys) = (new MemoryFiles(), new MemoryKeyStore());
        using (var at = new ServerFixture(files, keys))
        {
            ServerFixture.save.playerData.SetName("Brim");
            ServerFixture.save.configData.language = Config.Language.Italy;
            // Forced, so that there is a saved game to keep or to delete before the windows open.
            at.Run(ServerFixture.save.SaveCoroutine(isForce: true));
            StepRunner.Start(at.manager.OpenDeviceChangedErrorSequence());
            foreach (var tap in taps.Split(' '))
            {
                if (tap == "Enter")
                    GameHost.Press(Key.Enter);
                else
                    at.game.Tap($"Canvas_windowgeneral_2button(Clone)/Window/Buttons/{tap}");
                GameHost.Step(60);
            }
            // The last window depends on the answers: one for support, one after deletion. The
            // other rows expect none here and are judged by the restart below.
            var end = taps == "Right" ? "Canvas_windowgeneral_1buttonL(Clone)" : isDeleted ? "Canvas_windowgeneral_1button(Clone)" : null;
            Assert.Equal(end != null, end != null && GameHost.Find(end) != null);
        }
        using (var game = new GameHost(files, keys))
        {
            game.Wait(static () => scenes is { currentScene: not null }, "The save");
            // Deleting takes the name back to its default, but the chosen language stays in each
            // case.
            Assert.Equal((isDeleted ? "NoName" : "Brim", Config.Language.Italy), (ServerFixture.save.playerData.GetName(), ServerFixture.save.configData.language));
        }
    }

    /// <summary>Lets the first messages go wrong.</summary>
    private sealed class BadWay : HttpMessageHandler
    {
        private readonly HttpMessageInvoker m_good;
        private readonly Func<HttpResponseMessage> m_fault;
        private readonly int m_faultCount;

        /// <summary>
        /// The good handler still belongs to its link, so the invoker must not dispose of it. The
        /// server is looked up through the good link whenever it is asked for.
        /// </summary>
        public BadWay(ServerLink good, Func<HttpResponseMessage> fault, int faultCount)
        {
            (m_good, m_fault, m_faultCount) = (new(good.handler, disposeHandler: false), fault, faultCount);
            link = new(this, () => good.server);
        }

        public ServerLink link { get; }
        public List<string> sent { get; } = [];

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            // Reading buffers the content, so the same request can still be sent on afterwards.
            var body = await request.Content!.ReadAsStringAsync(cancellationToken);
            sent.Add(body);
            // The present message is already in the list: with a faultCount of 3, messages 1 to 3
            // fail and the fourth passes.
            return sent.Count <= m_faultCount ? m_fault() : await m_good.SendAsync(request, cancellationToken);
        }
    }
}
