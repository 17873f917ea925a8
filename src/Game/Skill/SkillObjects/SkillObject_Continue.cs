namespace Kelvo.Battle.Skill;

/// <summary>Hits the bodies inside of it again and again.</summary>
public sealed class SkillObject_Continue : SkillObjectBase
{
    private const int CAPACITY = 32;

    private readonly List<DamageTarget> m_damagetargets = new(CAPACITY);
    private float m_damageInterval;

    /// <param name="damageInterval">Seconds between two hits on one body.</param>
    public void Initialize(float damageInterval)
    {
        m_damageInterval = damageInterval;
        Begin();
    }

    public override void Terminate()
    {
        base.Terminate();
        m_damagetargets.Clear();
    }

    protected override void OnEntered(Collider other)
    {
        if (!IsHitEnableLayer(other.sceneObject.layer) || other.Find<IDamageable>() is not { } damageable || damageable is BreakableObstacle { isBreak.CurrentValue: true })
            return;
        // The first hit comes with the next frame.
        m_damagetargets.Add(new(other.sceneObject, damageable, other.Find<IAdditionalEffectable>()) { damageIntervalCount = 2 * m_damageInterval });
    }

    protected override void OnStayed(Collider other)
    {
        if (!Blackboard.instance.IsAliveObject(other.sceneObject.id))
            Remove(other.sceneObject);
    }

    protected override void OnLeft(Collider other) => Remove(other.sceneObject);

    protected override void OnRunning()
    {
        // A hit can end this object, and with it the list.
        for (var i = 0; i < m_damagetargets.Count && state == State.Running; i++)
        {
            var target = m_damagetargets[i];
            target.damageIntervalCount += Time.delta;
            if (target.damageIntervalCount < m_damageInterval)
                continue;
            // What a slow frame was late counts for the next hit, unless that would be due as well.
            target.damageIntervalCount -= m_damageInterval;
            if (target.damageIntervalCount >= m_damageInterval)
                target.damageIntervalCount = 0;
            if (Hit(target.gameObject, target.damageable, target.additionalEffectable))
                OnFinish(immediately: false);
        }
    }

    private void Remove(SceneObject body)
    {
        for (var i = 0; i < m_damagetargets.Count; i++)
            if (m_damagetargets[i].gameObject == body)
            {
                m_damagetargets.RemoveAt(i);
                return;
            }
    }

    private sealed class DamageTarget(SceneObject gameObject, IDamageable damageable, IAdditionalEffectable? additionalEffectable)
    {
        public readonly SceneObject gameObject = gameObject;
        public readonly IDamageable damageable = damageable;
        public readonly IAdditionalEffectable? additionalEffectable = additionalEffectable;

        /// <summary>Seconds since it was hit.</summary>
        public float damageIntervalCount;
    }
}
