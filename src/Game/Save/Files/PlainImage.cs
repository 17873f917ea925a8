namespace Kelvo.Save;

using System.Buffers.Binary;
using Detail = Result.Detail;

/// <summary>A save as one row of bytes: a signature, then the root. This is what files encrypt and what the server keeps.</summary>
internal sealed class PlainImage
{
    private readonly RecordWriter m_writer = new(Constants.FILE_SIZE);
    private int m_rootStart;
    private int m_version;

    public ReadOnlySpan<byte> bytes => m_writer.written;

    /// <summary>Takes the save as it is now. What happens to the records afterwards does not matter.</summary>
    public void Collect(CheckData check, SerializeData root) => SaveFailure.Name(() =>
    {
        m_writer.Clear();
        m_version = check.version;
        Serializer.Write(m_writer, new CheckData { version = m_version });
        m_rootStart = m_writer.position;
        Serializer.Write(m_writer, root);
    }, "Serialize", Detail.Failed_Unknown);

    public void Sign(ISaveControl control)
    {
        var hash = control.GetCheckHash(EncryptionUtil.integrityKey, bytes[m_rootStart..]);
        m_writer.Overwrite(0, Serializer.Serialize(new CheckData { hashBytes = hash, version = m_version }));
    }

    /// <summary>Nothing of the root is looked at before its signature has been checked.</summary>
    public static (CheckData check, SerializeData root) Open(ISaveControl control, byte[] plain) => SaveFailure.Name(() =>
    {
        var check = Serializer.Deserialize<CheckData>(plain, mustBeComplete: true) ?? throw new InvalidDataException("The signature is missing.");
        var rootStart = BinaryPrimitives.ReadInt32LittleEndian(plain);
        var hash = control.GetCheckHash(EncryptionUtil.integrityKey, plain.AsSpan(rootStart));
        if (!control.IsEqualHash(check.hashBytes, hash))
            throw new SaveFailure("Deserialize", new InvalidDataException("Failed NotEqualHash"), Detail.Failed_NotEqualHash, Detail.Failed_Unknown);
        // Written back under its label, what this game knows of it would pass for the whole.
        if (check.version > Version.Newest)
            throw new SaveFailure("Deserialize", new InvalidDataException($"The save has version {check.version}; this game knows {Version.Newest} and older ones."), Detail.Failed_NewerVersion);

        var root = Serializer.Deserialize<SerializeData>(plain, rootStart, mustBeComplete: true) ?? throw new InvalidDataException("The save is empty.");
        if (Version.ShoudChangeVersion(check.version))
        {
            root.ChangeVersion(check.version);
            check.version = Version.Newest;
        }
        return (check, root);
    }, "Deserialize", Detail.Failed_Unknown);
}
