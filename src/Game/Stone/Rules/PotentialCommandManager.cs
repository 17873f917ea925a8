namespace Kelvo.Potential;

using System.Buffers.Binary;

/// <summary>Reads the parts of a stone, one after another. Each part follows its own length.</summary>
public sealed class PotentialCommandManager
{
    public CommandFactory factory { get; } = new();

    public void CreateCommandHeader(out CommandHeader header, byte[] data, ref int offset)
    {
        var length = ReadInt(data, ref offset);
        factory.CreateHeader(out header, data, offset);
        offset += length;
    }

    public void CreateCommand(out ICommand command, byte[] data, ref int offset)
    {
        var length = ReadInt(data, ref offset);
        factory.CreateCommand(out command, data, offset);
        offset += length;
    }

    internal static int ReadInt(byte[] data, ref int offset)
    {
        var value = BinaryPrimitives.ReadInt32LittleEndian(data.AsSpan(offset));
        offset += sizeof(int);
        return value;
    }
}
