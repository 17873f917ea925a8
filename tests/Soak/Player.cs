namespace Soak;

using Server;
using static Kelvo.Network.API.ApiBase;

/// <summary>
/// Somebody who plays for an hour and uses the server now and then, with the game's own code. Whatever the server has confirmed has
/// to come back: each copy, and each gift once.
/// </summary>
internal sealed class Player(KilledServer home, int number)
{
    private static int s_asked, s_unanswered, s_moves;

    private readonly string m_id = $"soak{number}", m_address = $"127.1.0.{number + 1}";
    private readonly Random m_random = new(number);
    private readonly HashSet<string> m_copies = []; // what the server may hold; more than one after it has not answered
    private (MemoryFiles files, MemoryKeyStore keys) m_machine = (new(), new());
    private GameFixture? m_game;
    private int m_day;

    public static string count => $"players asked {s_asked} times, {s_unanswered} without an answer, and moved {s_moves} times";

    public void Live(Action<string> report, CancellationToken end)
    {
        Start();
        while (!end.WaitHandle.WaitOne(m_random.Next(2000, 40_000)))
        {
            switch (m_random.Next(8))
            {
                case < 3:
                    Copy();
                    break;
                case < 6:
                    ReceiveGifts(report);
                    break;
                case 6:
                    Start(); // anew, with the same save
                    break;
                case 7 when m_copies.Count > 0:
                    Move(report);
                    break;
            }
        }
        m_game!.Dispose();
    }

    private void Start()
    {
        m_game?.Dispose();
        m_game = new(() =>
        {
            (Device.files, Device.keys) = m_machine;
            var card = home.card;
            Device.network = new(new ServerConnection(static () => throw new InvalidOperationException("Nobody asks it."), home.CreateWay(m_address)), () => new(card.address, card.modulus, card.exponent, card.hashKey));
        });
        GameAwakeSetting.Setup();
        new SceneObject("UIAnimatorManagerAccessor").Add<UIAnimatorManagerAccessor>().Initialize();
        SceneObject.Copy(Bundle.Open("prefabs_sp_addition")!.Load<Template>("WebRequestManager")!);
        if (save.IsSaveDataExists())
            Run(save.LoadCoroutine());
        save.flagWork.SetWork(Work.TutorialSeq, (int)Kelvo.Save.WorkSeq.TutorialSeq.Finish);
    }

    private void Copy()
    {
        Run(server.RequestRegisterWithoutTerms());
        if (server.m_BackupID == "" && Ask<Kelvo.Network.API.RegisterBackupIdApi.Response>(callback => server.RequestRegisterBackupID(m_id, callback)) != ResponseCode.SUCCESS)
            return;
        save.playerData.SetName($"day {++m_day}");
        m_copies.Add(save.playerData.GetName());
        if (Ask<Kelvo.Network.API.PostBackupDataApi.Response>(server.RequestPostBackupData) == ResponseCode.SUCCESS)
            m_copies.RemoveWhere(static name => name != save.playerData.GetName());
        Run(save.SaveCoroutine(isForce: true));
    }

    private void ReceiveGifts(Action<string> report)
    {
        var expected = home.gifts;
        Run(SupportNotice.Show());
        var waiting = server.GetCompensation();
        Run(waiting);
        if (waiting.result.gifts is { Length: 0 } && home.gifts == expected && save.misc.fsGiftTicketNum != expected)
            report($"{m_id} has {save.misc.fsGiftTicketNum} of {expected} gifts.");
    }

    /// <summary>To a new machine. The old one is thrown away once the game has arrived.</summary>
    private void Move(Action<string> report)
    {
        var (old, key) = (m_machine, save.playerData.GetMigrationBackupKey());
        m_machine = (new(), new());
        Start();
        Run(server.RequestRegisterWithoutTerms());
        for (var attempt = 0; attempt < 5; attempt++)
        {
            var isThere = true;
            Run(server.RequestMigration(m_id, key, reply =>
            {
                isThere = !reply.m_NotFoundError;
                return Note(reply);
            }, Note));
            if (!isThere)
                report($"{m_id}: the copy is gone.");
            if (save.playerData.GetMigrationBackupId() == "")
                continue;
            if (!m_copies.Contains(save.playerData.GetName()))
                report($"{m_id}: the copy is of {save.playerData.GetName()}, not of {string.Join(" or ", m_copies)}.");
            Interlocked.Increment(ref s_moves);
            old = m_machine;
            break;
        }
        m_machine = old;
        Start(); // as the game asks for then
    }

    private ResponseCode Ask<T>(Func<Func<T, ApiCallbackRet>, Flow> question) where T : ApiResponseBase
    {
        var code = ResponseCode.CLIENT_EXCEPTION;
        Run(question(reply =>
        {
            code = reply.GetResponseCode();
            return Note(reply);
        }));
        return code;
    }

    private static ApiCallbackRet Note(ApiResponseBase reply)
    {
        Interlocked.Increment(ref s_asked);
        if (reply.GetResponseCode() != ResponseCode.SUCCESS)
            Interlocked.Increment(ref s_unanswered);
        return ApiCallbackRet.FINISH;
    }

    /// <summary>As fast as a clock goes. Whatever window opens is closed again.</summary>
    private static void Run(Flow steps)
    {
        var sequence = StepRunner.Start(steps);
        for (var last = TimeProvider.System.GetTimestamp(); !sequence.isDone;)
        {
            Thread.Sleep(20);
            var passed = TimeProvider.System.GetElapsedTime(last);
            last = TimeProvider.System.GetTimestamp();
            Time.clock = TimeProvider.System.GetUtcNow();
            GameLoop.Step((float)passed.TotalSeconds);
            foreach (var root in Scenes.AllRoots())
                if (root.sceneObject is { isActive: true } window && window.Find<GeneralDialog>() is { } dialog && dialog.IsFinishAnim())
                    dialog.WindowOut(UIAnimator.ButtonType.Decide);
        }
        if (sequence.error != null)
            throw sequence.error;
    }
}
