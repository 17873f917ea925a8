namespace Kelvo;

/// <summary>Opens a line in which the player types a name, and hands the name out once it has been checked.</summary>
public sealed class TouchScreenKeyboardController : Component
{
    private readonly Subject<string> m_onInput = new();
    private MiscData.InputSettingDataSet.Type m_inputType;
    private TextEntryLine? m_keyboard;
    private bool m_isCheckRunning;

    /// <summary>The last name could not be taken; the player knows why.</summary>
    public bool isError { get; private set; }

    public Observable<string> onInput => m_onInput;

    public void Initialize(MiscData.InputSettingDataSet.Type inputType) => m_inputType = inputType;

    /// <summary>False where nobody can type.</summary>
    /// <param name="text">What stands in the line already.</param>
    public bool InputStart(string text = "")
    {
        if (!Device.textEntry.isAvailable)
            return false;
        Log.Info($"System Language = {Device.info.language}");
        m_keyboard = Device.textEntry.Open(text, WordCheckUtility.GetLimit(m_inputType) + 1, Words.DemoOpening_AnyName.text);
        return true;
    }

    /// <summary>The line is closed; what stood in it may still be checked.</summary>
    public bool IsTyped() => m_keyboard is not { isOpen: true };

    public bool IsFinished() => m_keyboard == null;

    protected override void OnUpdate()
    {
        if (m_keyboard is not { isOpen: false } || m_isCheckRunning)
            return;
        Log.Info($"Keyboard done = {m_keyboard.isDone}");
        Log.Info($"Keyboard wasCanceled = {m_keyboard.wasCancelled}");
        Run(CheckCroutine(m_keyboard.text));
    }

    private async Flow CheckCroutine(string text)
    {
        m_isCheckRunning = true;
        using var hold = Controls.Hold(this);
        var name = await WordCheckUtility.CheckCroutine(text, m_inputType);
        isError = name == null;
        if (name != null)
            m_onInput.OnNext(name);
        m_keyboard = null;
        m_isCheckRunning = false;
    }
}
