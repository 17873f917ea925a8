/*
 * Reads a stone in the order it is laid out: a header, a count, then that many properties. One
 * offset runs through all the reads, each of which moves it on, so their order can't change.
 */
namespace Kelvo.Potential;

/// <summary>Unpacks stones.</summary>
public static class CreatePotentialExecutor
{
    public static PotentialCalculator.PotentialCommandsExecutor CreatePotentialCommandsExecutor(byte[]? storageData)
    {
        var executor = new PotentialCalculator.PotentialCommandsExecutor();
        InitializePotentialCommandsExecutor(executor, storageData);
        return executor;
    }

    /// <summary>Without a stone it stays empty.</summary>
    public static void InitializePotentialCommandsExecutor(PotentialCalculator.PotentialCommandsExecutor executor, byte[]? storageData)
    {
        if (storageData == null)
            return;

        var offset = 0;
        PotentialCommandManager.CreateCommandHeader(out var header, storageData, ref offset);
        var commands = new List<ICommand>();
        // A count of 0 or less gives an empty list.
        for (var left = ByteParser.ParseInt(storageData, ref offset); left > 0; left--)
        {
            PotentialCommandManager.CreateCommand(out var command, storageData, ref offset);
            commands.Add(command);
        }
        // Set after the last read, so one that throws leaves the executor as it was.
        executor.header = header;
        executor.commands = commands;
    }
}
