namespace Kelvo.Message;

/// <summary>The characters that stand for articles and endings, by word and form. One file a language.</summary>
public sealed class GrammarData
{
    private const int ROWS_START = 16;

    private byte[] m_rowData = [];
    private int m_wordCount;
    private int m_wordFormCount;

    public async Flow Load(Language language)
    {
        var request = resources.LoadAssetBundleAsync<TextAsset>("messages_grammar", LanguagePath.GetLanguagePath(language));
        await Step.Until(() => request.isDone);
        Read((request.asset as TextAsset)?.bytes ?? []);
    }

    /// <summary>A table that is shorter than its head promises counts as empty.</summary>
    internal void Read(byte[] data)
    {
        m_rowData = data;
        (m_wordCount, m_wordFormCount) = data.Length >= 2 ? (data[0], data[1]) : (0, 0);
        if (ROWS_START * (1 + m_wordCount) + m_wordCount * m_wordFormCount > data.Length)
            m_wordCount = 0;
    }

    /// <summary>A space for a word or form that the table lacks.</summary>
    public char GetWordForm(int word_id, int wordform_id) =>
        word_id >= 0 && word_id < m_wordCount && wordform_id >= 0 && wordform_id < m_wordFormCount
            ? (char)m_rowData[ROWS_START * (1 + m_wordCount) + word_id * m_wordFormCount + wordform_id]
            : ' ';
}
