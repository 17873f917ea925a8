namespace Kelvo.Battle;

public sealed partial class BattleManager
{
    /// <summary>How a battle ends. Stored by value: never renumber.</summary>
    public enum FinishState { None, Clear, Gameover, Break, Max }
}
