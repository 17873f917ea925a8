namespace Engine.Platform;

using R3;

/// <summary>The field in which the player types the line; it goes when the line is closed.</summary>
public sealed class TextEntryView : Component
{
    [Authored] private InputField m_field;
    [Authored] private SceneObject m_done;

    protected internal override void OnStart()
    {
        if (Device.textEntry.current is not { } line)
            return;
        m_field.characterLimit = line.characterLimit;
        m_field.text = line.text;
        m_field.changed.Subscribe(line.Write).AddTo(this);
        m_field.endedEdit.Subscribe(_ =>
        {
            if (m_field.wasCanceled)
                line.Cancel();
            else if (m_field.text.Length > 0 || m_field.wasSubmitted)
                line.Finish();
        }).AddTo(this);
        PointerEvents.Of(m_done).clicked.Where(_ => line.text == "" && line.offer != "").Subscribe(_ =>
        {
            line.Write(line.offer);
            line.Finish();
        }).AddTo(this);
        m_field.Focus();
    }

    protected internal override void OnUpdate()
    {
        if (Device.textEntry.current == null)
            Destroy(sceneObject);
        else if (!m_field.isFocused)
            m_field.Focus(); // a tap beside the empty line was no answer
    }
}
