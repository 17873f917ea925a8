namespace Kelvo.PreviousGame;

using Engine;
using Kelvo.GameSystem;
using Kelvo.Message;
using Kelvo.Network;
using Kelvo.Network.API;
using Kelvo.StateMachine;
using Kelvo.UI;

/// <summary>The terms of the server: new players agree and become known to it, others agree again when the terms have changed. A server without terms shows nothing.</summary>
public sealed class PreviousStateTOS : StateBase
{
    public const int NextState_COPPA = 0;
    public const int NextState_SkipCOPPA = 1;
    public const int NextState_Abort = 2;

    [Authored] private SceneObject m_TOSObject;
    [Authored] private PreviousWebview m_TOSWebview;
    [Authored] private UIAnimator m_PositiveButton;
    [Authored] private UIAnimator m_NegativeButton;

    /// <summary>A server that can't be reached is no reason to keep the player waiting.</summary>
    [Authored] private bool m_IgnoreNetworkError;

    private readonly UIAnimatorManager m_buttons = new(1);
    private bool? m_answer;

    private static WebRequestManagerImpl server => WebRequestManagerImpl.instance;

    protected override void OnCreated()
    {
        m_buttons.Add(m_PositiveButton, () => m_answer = true);
        m_buttons.Add(m_NegativeButton, () => m_answer = false);
        m_buttons.ActivateWithBroadcast(0);
        m_TOSObject.SetActive(false);
    }

    protected override IEnumerator<Step?> OnStartState()
    {
        server.CreateConnectingDialog();
        yield return Step.Run(server.m_PlayerKey == "" ? Register() : Renew(), out var outcome);
        m_StateSucceed = outcome.result is not NextState_Abort;
        ChangeState(GetNextStateKeyWithIntParam(outcome.Get<int>()));
    }

    private IEnumerator<Step?> Register()
    {
        var terms = "";
        yield return Step.Run(server.Insist<GetLatestTermsApi.Response>(server.RequestLatestTerms, reply => terms = reply.m_TermsURL ?? "", m_IgnoreNetworkError), out var hasHeard);
        if (hasHeard.result is not true)
        {
            yield return Step.Result(NextState_Abort);
            yield break;
        }
        yield return Step.Run(AskToAgree(terms));
        yield return Step.Run(server.Insist<RegisterPlayerApi.Response>(server.RequestRegisterPlayer), out var isKnown);
        yield return Step.Result(isKnown.result is true ? NextState_COPPA : NextState_Abort);
    }

    private IEnumerator<Step?> Renew()
    {
        CheckStatusUpdateApi.Response? status = null;
        // Who has only known the server inside the game is new to this one.
        var isFirst = GameData.instance.savedata.playerData.termsVersion <= 0;
        yield return Step.Run(server.Converse<CheckStatusUpdateApi.Response>(server.RequestCheckStatusUpdate, reply => status = reply), out var code);
        if (status is { m_ExistsNewTerms: true })
        {
            if (!isFirst)
                yield return Step.Run(Dialog.Tell(Words.Option_Starting_001.text, Words.Option_Backup_040.text));
            yield return Step.Run(AskToAgree(status.m_TermsURL ?? ""));
            yield return Step.Run(server.Converse<UpdateAgreeTermsApi.Response>(server.RequestUpdatreAgreeTerms), out code);
        }
        if (code.result is ResponseCode.SUCCESS)
        {
            yield return Step.Result(isFirst && status is { m_ExistsNewTerms: true } ? NextState_COPPA : NextState_SkipCOPPA);
            yield break;
        }
        if (status != null || !m_IgnoreNetworkError || code.result is ResponseCode.DEVICE_CHANGED or ResponseCode.VERSION_ERROR)
            yield return Step.Run(server.OpenCommonErrorDialog(code.Get<ResponseCode>()));
        yield return Step.Result(NextState_Abort);
    }

    /// <summary>There is no way past the terms but to agree.</summary>
    private IEnumerator<Step?> AskToAgree(string address)
    {
        while (address != "")
        {
            m_answer = null;
            m_TOSObject.SetActive(true);
            yield return Step.Run(m_TOSWebview.OpenWebview(NetworkDefines.TOSPageURL(address, GameData.instance.language)));
            yield return Step.Until(() => m_answer != null);
            m_TOSWebview.CloseWebview();
            m_TOSObject.SetActive(false);
            if (m_answer == true)
                yield break;
            yield return Step.Run(Dialog.Tell(Words.Option_005));
        }
    }
}
