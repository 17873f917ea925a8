namespace Kelvo.Save;

/// <summary>A record with values that the game relies on. A save or a backup that breaks the rule is refused as a whole.</summary>
internal interface ICheckedRecord
{
    /// <summary>What is wrong, or null.</summary>
    string? FindFault();
}
