namespace Kelvo.Battle.Character;

/// <summary>A sphere that reports whatever is inside of it, again in every physics step.</summary>
public sealed class CharacterEye : KvMonoBehaviour
{
    private readonly Subject<Collider> m_targetingSubject = new();
    private SphereCollider? m_collider;

    public Observable<Collider> onTargetingObservable => m_targetingSubject;

    public float radius
    {
        get;
        set
        {
            field = value;
            if (m_collider != null)
                m_collider.radius = value;
        }
    }

    protected override void OnStart()
    {
        m_collider = sceneObject.Add<SphereCollider>();
        m_collider.radius = radius;
        m_collider.stayed.Subscribe(m_targetingSubject.OnNext).AddTo(this);
    }
}
