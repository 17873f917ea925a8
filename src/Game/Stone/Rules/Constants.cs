namespace Kelvo.Potential;

/// <summary>The limits of a stone.</summary>
public static class Constants
{
    public const int StoneRankMin = 1;
    public const int PropertyMin = 1;
    public const int PropertyMax = 4;
    public const int StoneRarityMin = 1;
    public const int StoneRarityMax = 999;

    /// <summary>Begins the name under which the key of the saves is kept. With another one no old save could be opened.</summary>
    public const string StonePrefix = "sa";

    /// <summary>The main property that a slot of each property type asks for: attack, life, any.</summary>
    public static readonly CommandID[] MainPropertyCommandIDs =
        [CommandID.Parameter_AttackValue, CommandID.Parameter_HpValue, CommandID.Invalid];
}
