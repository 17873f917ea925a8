/*
 * Sends a player without a key through Register and one with a key through Renew, and turns the
 * outcome into the name of the next state. Both show the terms with AskToAgree, which returns only
 * on agreement, so the server hears of it only afterwards. The buttons just set m_answer, which
 * that loop waits for. The outcome numbers are a contract with the function that
 * PreviousGameStateManager registers.
 */
namespace Kelvo.PreviousGame;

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

    protected override void OnCreated()
    {
        m_buttons.Add(m_PositiveButton, () => m_answer = true);
        m_buttons.Add(m_NegativeButton, () => m_answer = false);
        m_buttons.BeginAt(0, m_PositiveButton);
        m_TOSObject.SetActive(false);
    }

    protected override async Flow OnStartState()
    {
        server.CreateConnectingDialog();
        var outcome = server.m_PlayerKey == "" ? await Register() : await Renew();
        // Only an abort counts as a failure; skipping the age is a success.
        m_StateSucceed = outcome != NextState_Abort;
        ChangeState(GetNextStateKeyWithIntParam(outcome));
    }

    private async Flow<int> Register()
    {
        if (await server.Insist<GetLatestTermsApi.Response>(server.RequestLatestTerms, m_IgnoreNetworkError) is not { } terms)
            return NextState_Abort;
        await AskToAgree(terms.m_TermsURL ?? "");
        return await server.Insist<RegisterPlayerApi.Response>(server.RequestRegisterPlayer) != null ? NextState_COPPA : NextState_Abort;
    }

    private async Flow<int> Renew()
    {
        var (status, code) = await server.Converse<CheckStatusUpdateApi.Response>(server.RequestCheckStatusUpdate);
        // Agreeing replaces the code of the check with that of the update, so the tests below
        // judge whichever request came last.
        if (status is { m_ExistsNewTerms: true })
        {
            if (WebRequestManagerImpl.isServerKnown)
                await Dialog.Tell(Words.Option_TermsHaveChanged.text, Words.Option_Continue.text);
            await AskToAgree(status.m_TermsURL ?? "");
            (_, code) = await server.Converse<UpdateAgreeTermsApi.Response>(server.RequestUpdatreAgreeTerms);
        }
        // A player who has a key but meets a server that is not known yet is sent to the age
        // question like a new one.
        if (code == ResponseCode.SUCCESS)
            return WebRequestManagerImpl.isServerKnown ? NextState_SkipCOPPA : NextState_COPPA;
        // An error stays silent only if the check itself brought no status, network errors are to
        // be ignored, and the code asks neither for another device nor for a new player. A failed
        // update after agreement is shown, because status is set then.
        if (status != null || !m_IgnoreNetworkError || code == ResponseCode.DEVICE_CHANGED || WebRequestManagerImpl.NeedsPlayer(code))
            await server.OpenCommonErrorDialog(code);
        return NextState_Abort;
    }

    /// <summary>There is no way past the terms but to agree.</summary>
    private async Flow AskToAgree(string address)
    {
        // With an empty address the loop never runs and the caller goes on as if the player had
        // agreed.
        while (address != "")
        {
            // Forgets a refusal from the round before, which would otherwise end the wait below at
            // once and close the page again.
            m_answer = null;
            m_TOSObject.SetActive(true);
            m_buttons.Activate(0);
            await m_TOSWebview.OpenWebview(NetworkDefines.TOSPageURL(address, hub.language));
            await Step.Until(() => m_answer != null);
            m_TOSWebview.CloseWebview();
            m_buttons.Deactivate(0);
            m_TOSObject.SetActive(false);
            if (m_answer == true)
                return;
            await Dialog.Tell(Words.Option_AgreeToPlay);
        }
    }
}
