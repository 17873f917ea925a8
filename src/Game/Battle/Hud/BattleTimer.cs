namespace Kelvo.Battle.UI;

/// <summary>The time limit of a stage. Without one no time is counted.</summary>
public sealed class BattleTimer
{
    private int m_timeLimitSecond;

    /// <summary>Seconds since the battle began.</summary>
    public float timer { get; private set; }

    public bool HasTimeLimit => m_timeLimitSecond > 0;

    public void Initialize(int timeLimitSecond) => m_timeLimitSecond = timeLimitSecond;

    /// <summary>Whether time is up.</summary>
    public bool UpdateTime(float deltaTime)
    {
        if (!HasTimeLimit)
            return false;
        timer += deltaTime;
        return !IsRemain();
    }

    /// <summary>Goes on from there.</summary>
    public void SetTimer(float timer)
    {
        this.timer = timer;
        UpdateTime(0);
    }

    public bool IsRemain() => !HasTimeLimit || timer <= m_timeLimitSecond;
}
