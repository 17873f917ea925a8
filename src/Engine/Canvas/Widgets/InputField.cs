namespace Engine;

using R3;

/// <summary>A line that the player edits after a tap. Enter or a tap elsewhere ends the edit, Escape takes it back.</summary>
public sealed class InputField : Component, IPointerClick, ISelectable
{
    [Authored] private Text? m_textComponent;
    [Authored] private SceneObject? m_placeholder;
    [Authored] private int m_characterLimit;
    [Authored] private string m_text = "";
    private readonly Subject<string> m_changed = new();
    private readonly Subject<string> m_endedEdit = new();

    /// <summary>Shows the value with one more character at its end: an invisible mark that no font draws.</summary>
    public Text? textComponent { get => m_textComponent; set => m_textComponent = value; }

    /// <summary>Shown while the field is empty.</summary>
    public SceneObject? placeholder { get => m_placeholder; set => m_placeholder = value; }

    /// <summary>In 16-bit units; 0 is no limit.</summary>
    public int characterLimit { get => m_characterLimit; set => m_characterLimit = value; }

    public string text { get => m_text; set => m_text = value; }
    public bool isFocused { get; private set; }

    /// <summary>Whether the last edit was taken back.</summary>
    public bool wasCanceled { get; private set; }

    public Observable<string> changed => m_changed;
    public Observable<string> endedEdit => m_endedEdit;

    public void OnPointerClick(PointerEvent pointer) { }
    public void OnSelected() => isFocused = true;
    public void OnDeselected() => isFocused = false;
}
