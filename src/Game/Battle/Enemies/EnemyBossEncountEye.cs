namespace Kelvo.Battle;

/// <summary>
/// Tells when a member of the player's team comes near an object: a boss, or the place where a wave begins. It repeats itself in
/// every physics step. On an object of its own.
/// </summary>
public sealed class EnemyBossEncountEye : Component
{
    private SceneObject m_owner;
    private EnemySpawnObject.SpawnMode m_spawnMode;
    private bool m_isNextTransition;
    private bool m_isMultiBoss;
    private bool m_isWaveFirst;

    private bool isWatching => sceneObject.isActiveInHierarchy && m_owner.IsAlive() && m_owner.isActiveInHierarchy;

    public void Initialize(SceneObject owner, float radius, EnemySpawnObject.SpawnMode spawnMode, bool isNextTransition, Observer<Notify> observer)
    {
        (m_owner, m_spawnMode, m_isNextTransition) = (owner, spawnMode, isNextTransition);
        sceneObject.layer = LayerIndex.Eye;
        var eye = sceneObject.Add<CharacterEye>();
        eye.radius = radius;
        eye.onTargetingObservable.Subscribe(other =>
        {
            // Whoever has fallen there comes near no more.
            if (isWatching && other.sceneObject.layer == LayerIndex.Self && Blackboard.instance.IsAliveObject(other.sceneObject.id))
                observer.OnNext(new(m_owner, other.sceneObject, m_spawnMode, m_isNextTransition, m_isMultiBoss, m_isWaveFirst));
        }).AddTo(this);
    }

    public void SetMultiBoss(bool isMulti) => m_isMultiBoss = isMulti;
    public void SetWaveFirst(bool isFirst) => m_isWaveFirst = isFirst;

    protected override void OnUpdate()
    {
        if (isWatching)
            transform.position = m_owner.transform.position;
    }

    /// <param name="boss">Or the place where the wave begins.</param>
    /// <param name="member">Who has come near.</param>
    /// <param name="isNextTransition">Another group follows the boss.</param>
    /// <param name="isMultiBoss">It is not the only boss of the stage.</param>
    /// <param name="isWaveFirst">Its wave begins with it.</param>
    public sealed record Notify(
        SceneObject boss, SceneObject member, EnemySpawnObject.SpawnMode spawnMode, bool isNextTransition, bool isMultiBoss, bool isWaveFirst);
}
