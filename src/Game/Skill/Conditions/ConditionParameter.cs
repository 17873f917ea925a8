namespace Kelvo.Glimble.Condition;

/// <summary>How far all states of a body together can change it.</summary>
public sealed class ConditionParameter : DataAsset
{
    public Data m_attackRatioClamp;
    public Data m_damageRatioClamp;
    public Data m_moveSpeedClamp;
    public Data m_resistBadConditionClamp;

    public struct Data
    {
        public float min;
        public float max;

        public readonly float Clamp(float value) => Math.Clamp(value, min, max);
    }
}
