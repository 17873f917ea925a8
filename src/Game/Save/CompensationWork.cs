namespace Kelvo.Save;

/// <summary>How far a gift from the server has got. Saved after every step, so that an interrupted one goes on where it was.</summary>
public sealed class CompensationWork
{
    [Key(0)] public State state { get; set; }
    [Key(1)] public long applyId { get; set; }
    [Key(2)] public long dataId { get; set; }

    /// <summary>Whose gifts it is for. It stays when a gift is done.</summary>
    [Key(3)] public long server { get; set; }

    public enum State { None, Begin, Applied, ApplyFailed }

    public void Format()
    {
        state = State.None;
        applyId = 0;
        dataId = 0;
    }
}
