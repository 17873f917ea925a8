namespace Kelvo.Potential;

/// <summary>Unpacks stones.</summary>
public sealed class CreatePotentialExecutor
{
    public PotentialCalculator.PotentialCommandsExecutor CreatePotentialCommandsExecutor(
        PotentialCommandManager commandManager, byte[]? storageData)
    {
        var executor = new PotentialCalculator.PotentialCommandsExecutor();
        InitializePotentialCommandsExecutor(commandManager, executor, storageData);
        return executor;
    }

    /// <summary>Without a stone it stays empty.</summary>
    public void InitializePotentialCommandsExecutor(
        PotentialCommandManager commandManager, PotentialCalculator.PotentialCommandsExecutor executor, byte[]? storageData)
    {
        if (storageData == null)
            return;

        var offset = 0;
        commandManager.CreateCommandHeader(out var header, storageData, ref offset);
        var commands = new List<ICommand>();
        for (var left = ByteParser.ParseInt(storageData, ref offset); left > 0; left--)
        {
            commandManager.CreateCommand(out var command, storageData, ref offset);
            commands.Add(command);
        }
        executor.header = header;
        executor.commands = commands;
    }
}
