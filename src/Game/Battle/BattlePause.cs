namespace Kelvo.Battle.UI;

public sealed partial class BattlePause
{
    /// <summary>How the player left the pause menu. Stored by value: never renumber.</summary>
    public enum EndMode { Continue, Retire, Collect }
}
