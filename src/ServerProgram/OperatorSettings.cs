namespace ServerProgram;

using Engine.Platform;
using Server;
using Server.Records;

/// <summary>What the operator has decided, in a file that the first start writes with all there is to decide.</summary>
internal static class OperatorSettings
{
    private const double HOURS_BETWEEN_TRANSFERS = 24;

    /// <exception cref="InvalidDataException">Tells all that is wrong in the file.</exception>
    public static ServerSettings Load(string path)
    {
        if (!File.Exists(path))
            WholeFile.Write(path, new ServerSettings { hoursBetweenTransfers = HOURS_BETWEEN_TRANSFERS }.Write());
        try
        {
            var settings = ServerSettings.Read(File.ReadAllBytes(path));
            return settings with { hoursBetweenTransfers = settings.hoursBetweenTransfers ?? HOURS_BETWEEN_TRANSFERS };
        }
        catch (InvalidDataException error)
        {
            throw new InvalidDataException($"{path}: {error.Message}", error);
        }
    }
}
