namespace Kelvo;

/// <summary>
/// The line in which the player renames a creature. A name that can't be taken gives way to the last one; if Enter has ended the line,
/// it opens again for another.
/// </summary>
public sealed class InputFieldController : Component
{
    [Authored] private InputField m_inputFieldText;
    [Authored] private MiscData.InputSettingDataSet.Type m_inputType;

    private object? m_owner;
    private string m_firstName = "";
    private Action<string>? m_handler;
    private Func<string, string>? m_getMessageFunc;
    private string m_text = "";
    private bool m_isEnabled;
    private bool m_isCheckRunning;
    private bool m_isAskedAgain;

    /// <summary>To be called once.</summary>
    public void Initialize() => m_inputFieldText.endedEdit.Subscribe(text => Run(CheckCroutine(text))).AddTo(this);

    /// <param name="owner">Whose name it is.</param>
    /// <param name="firstName">What it was called at first. The player can give that back, however long it is.</param>
    /// <param name="callback">Takes the name, also this first one.</param>
    /// <param name="getMessage">Makes of a name what is shown.</param>
    public void Setup(object owner, string text, string firstName, Action<string> callback, Func<string, string>? getMessage)
    {
        (m_owner, m_firstName, m_isAskedAgain) = (owner, firstName, false);
        SetEnabled(TutorialProgress.IsFinished());
        // One letter too many can be typed, so that the player hears of the limit.
        m_inputFieldText.characterLimit = Math.Max(WordCheckUtility.GetLimit(m_inputType), firstName.Length) + 1;
        m_handler = callback;
        m_getMessageFunc = getMessage;
        SetupText(text);
    }

    public void SetupText(string text)
    {
        m_handler?.Invoke(text);
        m_inputFieldText.text = text;
        m_text = text;
    }

    public void SetEnabled(bool isEnabled) => m_isEnabled = isEnabled;

    /// <summary>It keeps quiet with the buttons.</summary>
    protected override void OnUpdate()
    {
        m_inputFieldText.isEnabled = m_isEnabled && !Controls.IsHeld(Held.Buttons);
        if (!m_isAskedAgain || !m_inputFieldText.isEnabled)
            return;
        m_isAskedAgain = false;
        m_inputFieldText.Focus();
    }

    private async Flow CheckCroutine(string text)
    {
        if (m_isCheckRunning || m_inputFieldText.wasCanceled || text == m_text)
            return;
        // Whoever empties the line and taps elsewhere has not chosen a name.
        if (string.IsNullOrWhiteSpace(text) && !m_inputFieldText.wasSubmitted)
        {
            SetupText(m_text);
            return;
        }

        m_isCheckRunning = true;
        using var end = Disposable.Create(() => m_isCheckRunning = false);
        var taking = Run(Take(text));
        // The press that has ended the edit may be meant for a button, which answers when the finger is lifted.
        await Step.Until(() => taking.isDone || EngineInput.touchCount == 0);
        using var hold = Controls.Hold(this);
        await Step.For(taking);
    }

    private async Flow Take(string text)
    {
        var (owner, handler, getMessage) = (m_owner, m_handler, m_getMessageFunc);
        if ((text.Trim() == m_firstName ? m_firstName : await WordCheckUtility.CheckCroutine(text, m_inputType)) is not { } name)
        {
            SetupText(m_text);
            m_isAskedAgain = m_inputFieldText.wasSubmitted && m_owner == owner;
            return;
        }
        name = getMessage?.Invoke(name) ?? name;
        // The line may show another one by the time a server has answered.
        if (m_owner == owner)
            SetupText(name);
        else
            handler?.Invoke(name);
        await save.SaveCoroutine(isForce: false);
    }
}
