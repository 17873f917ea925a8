namespace Engine;

using R3;

/// <summary>One choice out of a list that opens at a tap and closes at the next.</summary>
public sealed class Dropdown : Component, IPointerClick, ISelectable
{
    [Authored] private Text? m_caption;
    [Authored] private SceneObject? m_list;
    [Authored] private SceneObject? m_item;
    [Authored] private List<string> m_options = [];
    [Authored] private int m_value;

    private readonly Subject<int> m_changed = new();
    private readonly List<SceneObject> m_items = [];

    /// <summary>Shows the chosen option.</summary>
    public Text? caption { get => m_caption; set { m_caption = value; Show(); } }

    /// <summary>What opens. It lies below this element, so that a tap on it doesn't count as one elsewhere.</summary>
    public SceneObject? list { get => m_list; set => m_list = value; }

    /// <summary>A sleeping object inside the list. It is copied beside itself for each option, whose text its first text shows.</summary>
    public SceneObject? item { get => m_item; set => m_item = value; }

    public IReadOnlyList<string> options => m_options;

    /// <summary>Place of the chosen option; -1 while there are no options.</summary>
    public int value
    {
        get => m_value;
        set
        {
            value = Math.Clamp(value, m_options.Count == 0 ? -1 : 0, Math.Max(m_options.Count - 1, -1));
            if (m_value == value)
                return;
            m_value = value;
            Show();
            m_changed.OnNext(value);
        }
    }

    public bool isOpen { get; private set; }
    public Observable<int> changed => m_changed;

    /// <summary>Replaces the options and chooses the first.</summary>
    public void SetOptions(IEnumerable<string> options)
    {
        Close();
        m_options = [.. options];
        m_value = -1;
        value = 0;
        Show();
    }

    public void Open()
    {
        if (isOpen || m_list == null || m_item == null)
            return;
        isOpen = true;
        if (EventSystem.current is { } system)
            system.selected = sceneObject;
        for (var i = 0; i < m_options.Count; i++)
            m_items.Add(CreateItem(m_item, i));
        m_list.SetActive(true);
    }

    public void Close()
    {
        if (!isOpen)
            return;
        isOpen = false;
        foreach (var item in m_items)
            Destroy(item);
        m_items.Clear();
        m_list?.SetActive(false);
        if (EventSystem.current is { } system && system.selected == sceneObject)
            system.selected = null;
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (isOpen)
            Close();
        else
            Open();
    }

    public void OnSelected() { }
    public void OnDeselected() => Close();

    protected internal override void OnCreated()
    {
        m_list?.SetActive(false);
        m_item?.SetActive(false);
        Show();
    }

    protected internal override void OnDisabled() => Close();

    private SceneObject CreateItem(SceneObject template, int option)
    {
        var item = SceneObject.Copy(template, template.transform.parent);
        item.name = m_options[option];
        if (item.FindInChildren<Text>(includeInactive: true) is { } text)
            text.text = m_options[option];
        PointerEvents.Of(item).clicked.Subscribe((this, option), static (_, choice) =>
        {
            choice.Item1.value = choice.option;
            choice.Item1.Close();
        });
        item.SetActive(true);
        return item;
    }

    private void Show()
    {
        if (m_caption.IsAlive())
            m_caption.text = m_value >= 0 && m_value < m_options.Count ? m_options[m_value] : "";
    }
}
