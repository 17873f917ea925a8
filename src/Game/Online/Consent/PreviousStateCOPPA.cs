/*
 * Asks the server whether the place of the player calls for a birth month, lets the player choose
 * one only if so, and registers the outcome with the server in both cases. Success goes to the
 * state that the registered function names; a missing reply marks this state as failed and
 * finishes the machine. The apply button only sets m_isApplied, which the loop in AskForBirth
 * waits for.
 */
namespace Kelvo.PreviousGame;

/// <summary>Asks new players when they were born, if that is asked where they are.</summary>
public sealed class PreviousStateCOPPA : StateBase
{
    private const int MinimumYear = 1900;

    [Authored] private SceneObject m_COPPAInput;
    [Authored] private Dropdown m_YearInput;
    [Authored] private Dropdown m_MonthInput;
    [Authored] private UIAnimator m_ApplyButton;

    private readonly UIAnimatorManager m_buttons = new(1);
    private bool m_isApplied;

    protected override void OnCreated()
    {
        m_buttons.Add(m_ApplyButton, () => m_isApplied = true);
        m_buttons.BeginAt(0, () => Array.Find([m_YearInput, m_MonthInput], static field => field.value == 0)?.sceneObject ?? m_ApplyButton.sceneObject); // what comes next
        m_COPPAInput.SetActive(false);
    }

    protected override async Flow OnStartState()
    {
        server.CreateConnectingDialog();
        // Where the age is not asked, 0 is registered instead. A null reply to either request ends
        // in the failure below.
        if (await server.Insist<CheckCoppaLocationApi.Response>(server.RequestLocationCOPPA) is { } place && await Register(place.m_IsCoppaLocation ? await AskForBirth() : 0))
        {
            KPIManager.SendTutorialProcessGameStart();
            ChangeState(GetNextStateKey(true));
            return;
        }
        m_StateSucceed = false;
        ChangeState(StateManager.FINISHED_STATE);
    }

    private static async Flow<bool> Register(int birth) =>
        await server.Insist<RegisterCoppaSettingApi.Response>(callback => server.RequestRegisterCOPPASettings(birth, callback)) != null;

    /// <summary>Returns year and month in one number, such as 201207.</summary>
    private async Flow<int> AskForBirth()
    {
        var now = Time.localClock;
        m_YearInput.SetOptions(["", .. Enumerable.Range(MinimumYear, now.Year - MinimumYear + 1).Reverse().Select(static year => $"{year}")]);
        m_MonthInput.SetOptions(["", .. Enumerable.Range(1, 12).Select(static month => $"{month}")]);
        m_COPPAInput.SetActive(true);
        m_buttons.Activate(0);
        while (true)
        {
            // Cleared in each round, or the press that led to a refusal would count again at once.
            m_isApplied = false;
            await Step.Until(() => m_isApplied);
            // The years run backwards behind a blank entry: in 2024, index 1 gives 2024 and the
            // last index, 125, gives 1900.
            var (year, month) = (now.Year + 1 - m_YearInput.value, m_MonthInput.value);
            // A blank year is found by its index, since the formula would turn it into next year.
            // The current month still passes, later ones of this year do not.
            if (m_YearInput.value == 0 || month == 0 || year == now.Year && month > now.Month)
            {
                await Dialog.Tell(Words.Option_ChooseBirthMonth);
                continue;
            }
            messages.RegisterNumber(0, year, 4, NumberDispType.NUM_DISP_ZERO, NumberCodeType.NUM_CODE_HANKAKU);
            messages.RegisterNumber(1, month, 2, NumberDispType.NUM_DISP_ZERO, NumberCodeType.NUM_CODE_HANKAKU);
            if (!await Dialog.Ask($"{Words.Option_IsThisRight.text}\n{Words.Option_BirthMonth.text}\n{Words.Option_BirthIsFinal.text}", Words.Option_Confirm.text, Words.Option_Cancel.text, leadsToNo: true))
                continue;
            m_buttons.Deactivate(0);
            m_COPPAInput.SetActive(false);
            return year * 100 + month;
        }
    }
}
