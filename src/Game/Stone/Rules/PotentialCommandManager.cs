namespace Kelvo.Potential;

/// <summary>Reads the parts of a stone, one after another. Each part follows its own length.</summary>
public sealed class PotentialCommandManager
{
    public CommandFactory factory { get; } = new();

    public void CreateCommandHeader(out CommandHeader header, byte[] data, ref int offset)
    {
        var length = ByteParser.ParseInt(data, ref offset);
        factory.CreateHeader(out header, data, offset);
        offset += length;
    }

    public void CreateCommand(out ICommand command, byte[] data, ref int offset)
    {
        var length = ByteParser.ParseInt(data, ref offset);
        factory.CreateCommand(out command, data, offset);
        offset += length;
    }
}
