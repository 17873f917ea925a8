namespace Kelvo.Test;

/// <summary>A button that shares a typed line and a picture, and shows what came of it.</summary>
public sealed class TestSnsShare : Component
{
    private const string FILE = "shared.svg";

    [Authored] private Text m_TextBox;
    [Authored] private InputField m_InputField;
    [Authored] private UIAnimator m_button;
    [Authored] private TextAsset m_DumyTexture;

    private readonly UIAnimatorManager m_buttons = new(1);

    protected override void OnStart()
    {
        m_buttons.Add(m_button, OnPushShareButton);
        m_buttons.ActivateWithBroadcast(0);
    }

    private void OnPushShareButton()
    {
        Device.files.Write(FILE, m_DumyTexture.bytes);
        m_TextBox.text = "result:" + SnsShareUtility.OpenShareUI(m_InputField.text, Path.Combine(Device.files.folder, FILE));
    }
}
