namespace Kelvo.Intro;

/// <summary>A creature that could become the first friend. It strolls about its place and tells when it is tapped.</summary>
public sealed class IntroCharacter : KvMonoBehaviour, ITappable
{
    private readonly Subject<SaveCharacterData> m_onTapSubject = new();
    private Vector3 m_defaultPosition;
    private bool m_isTapEnable;
    private bool m_isRandomMoveEnable = true;

    public sealed class RandomMoveData
    {
        /// <summary>Seconds of rest between two walks.</summary>
        public float m_intervalMin, m_intervalMax;

        /// <summary>How far from home a walk leads.</summary>
        public float m_distanceMin, m_distanceMax;

        /// <summary>How early a walk counts as done.</summary>
        public float m_remainingRatio;
    }

    public SaveCharacterData characterData { get; private set; }
    public NavigationAgent navMeshAgent { get; private set; }
    public GlimbleAnimationComponent glimbleAnimation { get; private set; }
    public Observable<SaveCharacterData> onTap => m_onTapSubject;
    public bool isAnswering => m_isTapEnable;

    protected override void OnCreated()
    {
        m_defaultPosition = transform.position;
        sceneObject.Add<TapGesture>().tapped.Subscribe(_ =>
        {
            if (m_isTapEnable && isActiveAndEnabled)
                m_onTapSubject.OnNext(characterData);
        }).AddTo(this);
    }

    public void Initialize(SaveCharacterData characterData, RandomMoveData randomMoveData)
    {
        this.characterData = characterData;
        navMeshAgent = Get<NavigationAgent>();
        glimbleAnimation = Get<GlimbleAnimationComponent>();
        Run(UpdateNavMeshPath(randomMoveData));
    }

    public void SetTapEnable(bool isEnable) => m_isTapEnable = isEnable;

    /// <summary>Without it, the creature ends its walk and stays.</summary>
    public void SetRandomMoveEnable(bool isEnable) => m_isRandomMoveEnable = isEnable;

    private async Flow UpdateNavMeshPath(RandomMoveData data)
    {
        var margin = 0f;
        await Step.nextFrame;
        while (true)
        {
            await Step.Until(() => !navMeshAgent.hasPath || navMeshAgent.remainingDistance <= margin);
            glimbleAnimation.ChangeMove(0);
            await Step.Seconds(Rng.Range(data.m_intervalMin, data.m_intervalMax));
            await Step.Until(() => m_isRandomMoveEnable);

            var way = new Vector3(Rng.Range(-1f, 1f), 0, Rng.Range(-1f, 1f));
            var distance = Rng.Range(data.m_distanceMin, data.m_distanceMax);
            var direction = way == Vector3.Zero ? way : Vector3.Normalize(way);
            navMeshAgent.destination = m_defaultPosition + distance * direction;
            margin = way.Length() * data.m_remainingRatio;
            glimbleAnimation.ChangeMove(1);
            await Step.nextFrame;
        }
    }
}
