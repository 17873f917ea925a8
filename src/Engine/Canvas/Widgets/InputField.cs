namespace Engine;

using System.Globalization;
using Engine.Platform;
using R3;

/// <summary>
/// A line that the player edits after a tap. Enter or a tap elsewhere ends the edit, Escape or the right mouse button takes it back. Meanwhile no key
/// reaches the rest of the game.
/// </summary>
public sealed class InputField : Component, IPointerClick, ISelectable
{
    /// <summary>No font draws it.</summary>
    private const char END_MARK = '\u200B';
    private const double BLINK_SECONDS = 0.5;

    [Authored] private Text? m_textComponent;
    [Authored] private SceneObject? m_placeholder;
    [Authored] private int m_characterLimit;

    /// <summary>Takes only unaccented letters and digits; what else is typed or pasted falls out.</summary>
    [Authored] private bool m_isPlain;
    [Authored] private string m_text = "";

    private readonly Subject<string> m_changed = new();
    private readonly Subject<string> m_endedEdit = new();
    private string m_textBefore = "";
    private int m_caret;
    private double m_lastStroke;
    private int m_lastReadFrame;
    private Image? m_caretImage;

    /// <summary>Shows the value and behind it one more character, an invisible mark.</summary>
    public Text? textComponent
    {
        get => m_textComponent;
        set
        {
            m_textComponent = value;
            Show();
        }
    }

    /// <summary>Shown while the field is empty.</summary>
    public SceneObject? placeholder
    {
        get => m_placeholder;
        set
        {
            m_placeholder = value;
            Show();
        }
    }

    /// <summary>In 16-bit units; 0 is no limit.</summary>
    public int characterLimit { get => m_characterLimit; set => m_characterLimit = value; }

    public string text
    {
        get => m_text;
        set
        {
            m_text = value;
            m_caret = value.Length;
            Show();
        }
    }

    public bool isFocused { get; private set; }

    /// <summary>Whether the last edit was taken back.</summary>
    public bool wasCanceled { get; private set; }

    /// <summary>Whether Enter has ended the last edit.</summary>
    public bool wasSubmitted { get; private set; }

    /// <summary>With each change that the player makes.</summary>
    public Observable<string> changed => m_changed;

    /// <summary>The text as it is when the player leaves the field.</summary>
    public Observable<string> endedEdit => m_endedEdit;

    public void OnPointerClick(PointerEvent pointer) => Focus();

    /// <summary>Begins an edit, also while no pointer is heard.</summary>
    public void Focus()
    {
        if (EventSystem.current is { } system)
            system.selected = sceneObject;
        else
            OnSelected();
    }

    public void OnSelected()
    {
        isFocused = true;
        wasCanceled = wasSubmitted = false;
        m_textBefore = m_text;
        m_caret = m_text.Length;
        m_lastStroke = Time.unscaledNow;
        Input.typist = this;
    }

    public void OnDeselected()
    {
        Read(); // what came in the same frame as the tap elsewhere
        End(isCanceled: false);
    }

    protected internal override void OnCreated() => Show();

    protected internal override void OnDisabled() => Leave();

    protected internal override void OnUpdate()
    {
        Read();
        if (isFocused)
            ShowCaret();
    }

    /// <summary>Takes over what has been typed in this frame, once.</summary>
    private void Read()
    {
        if (!isFocused || m_lastReadFrame == Time.frame)
            return;
        m_lastReadFrame = Time.frame;
        foreach (var stroke in Input.keystrokes)
        {
            m_lastStroke = Time.unscaledNow;
            if (stroke.text.Length > 0)
                Insert(stroke.text);
            else
                Handle(stroke);
            if (!isFocused)
                return;
        }
    }

    private void Handle(Keystroke stroke)
    {
        switch (stroke.key)
        {
            case Key.Enter:
                wasSubmitted = true;
                Leave();
                break;
            case Key.Escape or Key.Back:
                End(isCanceled: true);
                Leave();
                break;
            case Key.Left:
                m_caret = Neighbour(-1);
                break;
            case Key.Right:
                m_caret = Neighbour(1);
                break;
            case Key.Home:
                m_caret = 0;
                break;
            case Key.End:
                m_caret = m_text.Length;
                break;
            case Key.Backspace:
                Remove(Neighbour(-1), m_caret);
                break;
            case Key.Delete:
                Remove(m_caret, Neighbour(1));
                break;
            case Key.V when stroke.isCommand:
                Insert(Device.clipboard.text);
                break;
            case Key.C when stroke.isCommand:
                Device.clipboard.text = m_text;
                break;
        }
    }

    private void Insert(string typed)
    {
        typed = string.Concat(typed.Where(letter => m_isPlain ? char.IsAsciiLetterOrDigit(letter) : !char.IsControl(letter)));
        var room = m_characterLimit > 0 ? Math.Max(0, m_characterLimit - m_text.Length) : int.MaxValue;
        if (typed.Length > room)
            typed = typed[..(room > 0 && char.IsHighSurrogate(typed[room - 1]) ? room - 1 : room)];
        if (typed.Length == 0)
            return;
        var caret = m_caret + typed.Length;
        Change(m_text.Insert(m_caret, typed), caret);
    }

    private void Remove(int from, int to)
    {
        if (from < to)
            Change(m_text.Remove(from, to - from), from);
    }

    private void Change(string text, int caret)
    {
        this.text = text;
        m_caret = caret;
        m_changed.OnNext(text);
    }

    /// <summary>Where the caret comes one character further on, as the player counts them.</summary>
    private int Neighbour(int way)
    {
        if (way > 0)
            return m_caret + StringInfo.GetNextTextElementLength(m_text, m_caret);
        var last = 0;
        for (var at = 0; at < m_caret; at += StringInfo.GetNextTextElementLength(m_text, at))
            last = at;
        return last;
    }

    /// <summary>Gives the keys back, which ends the edit.</summary>
    private void Leave()
    {
        if (EventSystem.current is { } system && system.selected == sceneObject)
            system.selected = null;
        End(isCanceled: false);
    }

    private void End(bool isCanceled)
    {
        if (!isFocused)
            return;
        isFocused = false;
        wasCanceled = isCanceled;
        if (Input.typist == this)
            Input.typist = null;
        if (isCanceled)
            text = m_textBefore;
        if (m_caretImage.IsAlive())
            m_caretImage.isEnabled = false;
        m_endedEdit.OnNext(m_text);
    }

    private void Show()
    {
        if (m_textComponent.IsAlive())
            m_textComponent.text = m_text + END_MARK;
        if (m_placeholder.IsAlive())
            m_placeholder.SetActive(m_text.Length == 0);
    }

    private void ShowCaret()
    {
        if (!m_textComponent.IsAlive())
            return;
        if (!m_caretImage.IsAlive())
        {
            m_caretImage = new SceneObject("Caret", m_textComponent.transform).Add<Image>();
            m_caretImage.takesTouches = false;
            m_caretImage.rectTransform.anchorMin = m_caretImage.rectTransform.anchorMax = m_textComponent.rectTransform.pivot;
        }
        var size = m_textComponent.shownFontSize;
        m_caretImage.color = m_textComponent.color;
        m_caretImage.rectTransform.size = new(2, size * 1.1f);
        m_caretImage.rectTransform.anchoredPosition = m_textComponent.CaretAt(m_caret);
        m_caretImage.isEnabled = (Time.unscaledNow - m_lastStroke) % (2 * BLINK_SECONDS) < BLINK_SECONDS;
    }
}
