namespace Kelvo.Potential;

/// <summary>Reads the parts of a stone, one after another. Each part follows its own length.</summary>
public static class PotentialCommandManager
{
    public static void CreateCommandHeader(out CommandHeader header, byte[] data, ref int offset)
    {
        var length = ByteParser.ParseInt(data, ref offset);
        CommandFactory.CreateHeader(out header, data, offset);
        offset += length;
    }

    public static void CreateCommand(out ICommand command, byte[] data, ref int offset)
    {
        var length = ByteParser.ParseInt(data, ref offset);
        CommandFactory.CreateCommand(out command, data, offset);
        offset += length;
    }
}
