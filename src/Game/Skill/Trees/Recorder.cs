namespace Kelvo.AI.BehaviourTree;

using System.Text;

/// <summary>Notes down why a tree decided as it did. Steps that repeat the one before are noted once.</summary>
public sealed class Recorder
{
    public const int RecordMax = 32;

    private readonly StringBuilder m_record = new();
    private readonly Queue<string> m_saved = new();
    private string m_previous = "";
    private string m_name = "";
    private bool m_isActive = true;

    public void SetActive(bool isActive) => m_isActive = isActive;
    public void SetName(string name) => m_name = name;
    public void Add(string text) => m_record.Append(text);

    /// <summary>Begins the notes of the next step.</summary>
    public void Clear()
    {
        m_previous = m_record.ToString();
        m_record.Clear().Append($"----- {m_name} tick start -----\n");
    }

    /// <summary>Keeps the notes of this step; the oldest of <see cref="RecordMax"/> make room.</summary>
    public void Save()
    {
        var record = m_record.ToString();
        if (record.Length == 0 || record == m_previous)
            return;
        if (m_saved.Count == RecordMax)
            m_saved.Dequeue();
        m_saved.Enqueue(record);
    }

    public void Dump()
    {
        var record = m_record.ToString();
        if (m_isActive && record != m_previous)
            Log.Info(record);
    }

    public void DumpQueue() => Log.Info("----- Dump AI Log Queue -----\n\n" + string.Concat(m_saved.Select(record => record + "\n\n")));
}
