namespace Kelvo.Tests.Online;

using Server;
using static Kelvo.Network.API.ApiBase;

/// <summary>A game at its title that has the means to speak with the server.</summary>
internal sealed class ServerFixture : IDisposable
{
    public ServerFixture(IPrivateFiles? files = null, IKeyStore? keys = null, string? serverFolder = null, ServerCard? card = null)
    {
        game = new(files, keys, serverFolder: serverFolder);
        if (card != null)
            Device.network = GameServers.Outside(card, serverFolder!);
        game.WaitForScene(ScenePath.TITLE_TITLE);
        GameHost.Step(2);
        AddManager();
    }

    public GameHost game { get; }
    public WebRequestManagerImpl manager => server;
    public static SaveData save => hub.savedata;

    public static void AddManager()
    {
        SceneObject.Copy(Bundle.Open("prefabs_sp_addition")!.Load<Template>("WebRequestManager")!);
        GameHost.Step(2);
    }

    /// <summary>Runs a conversation to its end.</summary>
    public void Run(Flow steps)
    {
        var sequence = StepRunner.Start(steps);
        game.Wait(() => sequence.isDone, "The end of a conversation", 120);
    }

    /// <summary>The same, and hands out the last reply; none if nobody was called.</summary>
    public T? Ask<T>(Func<Func<T, ApiCallbackRet>, Flow> question) where T : ApiResponseBase
    {
        T? answer = null;
        Run(question(reply =>
        {
            answer = reply;
            return ApiCallbackRet.FINISH;
        }));
        return answer;
    }

    public void Register()
    {
        Ask<Kelvo.Network.API.GetLatestTermsApi.Response>(manager.RequestLatestTerms);
        Ask<Kelvo.Network.API.RegisterPlayerApi.Response>(manager.RequestRegisterPlayer);
    }

    public void Dispose() => game.Dispose();
}
