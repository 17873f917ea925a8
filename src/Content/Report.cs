namespace Content;

/// <summary>All faults of a run. They are collected, so that one build names them all.</summary>
public sealed class Report
{
    private readonly SortedSet<(string file, int line, int column, string text)> m_errors = [];

    /// <summary>The code is one word that names the sort of fault; the text says what is wrong and what to do.</summary>
    public void Error(Place place, string code, string text)
    {
        lock (m_errors)
            m_errors.Add((place.file, place.line, place.column, $"error {code}: {text}"));
    }

    public IEnumerable<string> errors => m_errors.Select(error => $"{error.file}({error.line},{error.column}): {error.text}");
    public bool hasErrors => m_errors.Count > 0;
}
