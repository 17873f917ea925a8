namespace Engine;

using R3;

/// <summary>One choice out of a list that opens at a tap.</summary>
public sealed class Dropdown : Component, IPointerClick
{
    [Authored] private Text? m_caption;
    [Authored] private SceneObject? m_list;
    [Authored] private SceneObject? m_item;
    [Authored] private List<string> m_options = [];
    [Authored] private int m_value;
    private readonly Subject<int> m_changed = new();

    /// <summary>Shows the chosen option.</summary>
    public Text? caption { get => m_caption; set => m_caption = value; }

    /// <summary>What opens: a scroll area with the item inside its content.</summary>
    public SceneObject? list { get => m_list; set => m_list = value; }

    /// <summary>Copied for each option; its first text shows it.</summary>
    public SceneObject? item { get => m_item; set => m_item = value; }

    public IReadOnlyList<string> options => m_options;

    /// <summary>Place of the chosen option.</summary>
    public int value { get => m_value; set => m_value = value; }

    public bool isOpen { get; private set; }
    public Observable<int> changed => m_changed;

    /// <summary>Replaces the options and chooses the first.</summary>
    public void SetOptions(IEnumerable<string> options) => m_options = [.. options];

    public void Open() => isOpen = true;
    public void Close() => isOpen = false;
    public void OnPointerClick(PointerEvent pointer) { }
}
