namespace Kelvo;

using Engine;
using Kelvo.GameSystem;
using Kelvo.Misc;
using Kelvo.Tutorial;
using R3;

/// <summary>The line in which the player renames a creature. A name that can't be taken gives way to the last one.</summary>
public sealed class InputFieldController : Component
{
    [Authored] private InputField m_inputFieldText = null!;
    [Authored] private MiscData.InputSettingDataSet.Type m_inputType;

    private Action<string>? m_handler;
    private Func<string, string>? m_getMessageFunc;
    private string m_text = "";
    private bool m_isEnabled;

    /// <summary>To be called once.</summary>
    public void Initialize() => m_inputFieldText.endedEdit.Subscribe(Check).AddTo(this);

    /// <param name="callback">Takes the name, also this first one.</param>
    /// <param name="getMessage">Makes of a name what is shown.</param>
    public void Setup(string text, Action<string> callback, Func<string, string>? getMessage)
    {
        SetEnabled(TutorialProgress.IsFinished());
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
    protected override void OnUpdate() => m_inputFieldText.isEnabled = m_isEnabled && !Controls.IsHeld(Held.Buttons);

    private void Check(string text)
    {
        text = text.Trim();
        if (m_inputFieldText.wasCanceled || text == m_text)
            return;
        var limit = GameData.instance.miscData.inputSettingDataSet.GetData(m_inputType)?.GetCharacterLimit(GameData.instance.language) ?? int.MaxValue;
        SetupText(text.Length == 0 || text.Length > limit ? m_text : m_getMessageFunc?.Invoke(text) ?? text);
    }
}
