namespace Kelvo.Battle.Character;

/// <summary>How fast bodies heal, how far they see and how they walk: one table for the team, one for enemies.</summary>
public sealed class CharacterSettingParameter : DataAsset
{
    public Regeneration m_regeneration = new();
    public Eye m_eye = new();
    public NavMeshAgent m_navMeshAgent = new();

    public Regeneration regeneration => m_regeneration;
    public Eye eye => m_eye;
    public NavMeshAgent navMeshAgent => m_navMeshAgent;

    /// <summary>Settings of their own, for a kind of enemy that differs.</summary>
    public CharacterSettingParameter Copy() => new()
    {
        m_regeneration = new() { m_intervalSecond = m_regeneration.m_intervalSecond, m_hpPercent = m_regeneration.m_hpPercent },
        m_eye = new() { m_radius = m_eye.m_radius },
        m_navMeshAgent = new()
        {
            m_speed = m_navMeshAgent.m_speed,
            m_acceleration = m_navMeshAgent.m_acceleration,
            m_angularSpeed = m_navMeshAgent.m_angularSpeed,
        },
    };

    public sealed class Regeneration
    {
        public float m_intervalSecond;

        /// <summary>The share of all life that comes back each time.</summary>
        public float m_hpPercent;

        public float intervalSecond => m_intervalSecond;
        public float hpPercent => m_hpPercent;

        public void ApplyPercent(float intervalSecondPercent, float hpPercentPercent)
        {
            m_intervalSecond *= intervalSecondPercent;
            m_hpPercent *= hpPercentPercent;
        }
    }

    public sealed class Eye
    {
        public float m_radius;

        public float radius => m_radius;

        public void ApplyPercent(float radiusPercent) => m_radius *= radiusPercent;
    }

    /// <summary>For a creature of ordinary speed.</summary>
    public sealed class NavMeshAgent
    {
        public float m_speed;
        public float m_acceleration;
        public float m_angularSpeed;

        public float speed => m_speed;
        public float acceleration => m_acceleration;
        public float angularSpeed => m_angularSpeed;

        public void ApplyPercent(float speedPercent, float accelerationPercent, float angularSpeedPercent)
        {
            m_speed *= speedPercent;
            m_acceleration *= accelerationPercent;
            m_angularSpeed *= angularSpeedPercent;
        }
    }
}
