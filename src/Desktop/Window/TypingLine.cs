namespace Desktop.Window;

using Engine;
using Engine.Platform;

/// <summary>Puts the typing line on the screen whenever the game asks the player for a text.</summary>
internal sealed class TypingLine
{
    private const string BUNDLE = "prefabs_textentry", TEMPLATE = "TextEntry";
    private SceneObject? m_view;

    /// <summary>To be called before the frame is stepped.</summary>
    public void Update()
    {
        if (Device.textEntry.current is null || m_view.IsAlive())
            return;
        if (Bundle.Open(BUNDLE)?.Load<Template>(TEMPLATE) is { } template)
            m_view = SceneObject.Copy(template);
    }
}
