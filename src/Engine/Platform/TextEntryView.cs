namespace Engine.Platform;

using R3;

/// <summary>Shows the line that the player types, and goes when it is closed.</summary>
public sealed class TextEntryView : Component
{
    private const double BLINK = .5;

    [Authored] private Text m_text = null!;
    [Authored] private SceneObject m_done = null!;

    private string? m_shown;
    private bool m_hasCaret;

    protected internal override void OnCreated() => Own(PointerEvents.Of(m_done).clicked.Subscribe(static _ => Device.textEntry.current?.Finish()));

    protected internal override void OnUpdate()
    {
        if (Device.textEntry.current is not { } line)
        {
            Destroy(sceneObject);
            return;
        }
        var hasCaret = Time.unscaledNow % (2 * BLINK) < BLINK;
        if (line.text == m_shown && hasCaret == m_hasCaret)
            return;
        (m_shown, m_hasCaret) = (line.text, hasCaret);
        // A space in place of the caret keeps the letters where they are.
        m_text.text = line.text + (hasCaret ? "|" : " ");
    }
}
