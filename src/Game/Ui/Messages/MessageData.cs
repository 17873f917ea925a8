namespace Kelvo.Message;

using System.Buffers.Binary;

/// <summary>One file of texts in one language. The index is read at once, a text only when somebody asks for it.</summary>
public sealed class MessageData
{
    private const int HEAD_SIZE = 12;
    private const int ENTRY_SIZE = 8;

    private readonly byte[] m_rowData;
    private readonly int m_block;

    /// <exception cref="InvalidDataException">The file is cut or damaged.</exception>
    public MessageData(byte[] data)
    {
        m_rowData = data;
        if (data.Length < HEAD_SIZE + 4)
            throw new InvalidDataException($"A message file of {data.Length} bytes has no head. Build the content again.");
        numStrings = BinaryPrimitives.ReadUInt16LittleEndian(data.AsSpan(2));
        m_block = (int)BinaryPrimitives.ReadUInt32LittleEndian(data.AsSpan(HEAD_SIZE));
        if (m_block < 0 || m_block + 4 + numStrings * ENTRY_SIZE > data.Length)
            throw new InvalidDataException($"A message file promises {numStrings} texts, which its {data.Length} bytes can't hold. Build the content again.");
    }

    public int numStrings { get; }

    /// <summary>The text as it lies in the file, tags included, and what the words around it have to know. Empty for a label that the file lacks.</summary>
    public string GetString(int label, out ushort userParam)
    {
        userParam = 0;
        if (label < 0 || label >= numStrings)
            return "";
        var entry = m_rowData.AsSpan(m_block + 4 + label * ENTRY_SIZE);
        var start = m_block + (int)BinaryPrimitives.ReadUInt32LittleEndian(entry);
        var length = BinaryPrimitives.ReadUInt16LittleEndian(entry[4..]) * 2;
        userParam = BinaryPrimitives.ReadUInt16LittleEndian(entry[6..]);
        return start < 0 || start + length > m_rowData.Length ? "" : System.Text.Encoding.Unicode.GetString(m_rowData, start, length);
    }
}
