namespace Kelvo.SpecialTraining;

/// <summary>Shows on a little stage how the supporters run at the creature that trains, one after another, and bounce off.</summary>
public sealed class TrainingDemo : Component
{
    public const Types HIT_EFFECT = Types.E_SP_Hit_Training;

    private const int FIELD = 0;
    private const float LAST_SECONDS = 1.25f;

    /// <summary>Whoever is taller is looked at from farther away and higher up, so much for each unit, to be seen whole.</summary>
    private const float TALL = 4, FARTHER = 2.8f, HIGHER = 0.6f;

    [Authored] private Support m_support;

    /// <summary>Where the creature stands that trains.</summary>
    [Authored] private Transform m_trainingPoint;

    [Authored] private Vector3 m_cameraPosition;
    [Authored] private Vector3 m_cameraRotationEuler;

    private SceneObject m_trainee;
    private readonly List<SceneObject> m_supporters = [];

    /// <summary>How a supporter comes and goes.</summary>
    public sealed class Support
    {
        public required Transform entryPoint;
        public required Transform moveTargetPoint;

        /// <summary>Until the next one begins.</summary>
        public float entrySpanSecond = 0.6f;
        public float moveSecond = 0.5f;
        public EasingType moveTweenType = EasingType.easeInCirc;
        public Motion animeType = Motion.DashStart;
        public KnockBack knockBack = new();
    }

    /// <summary>How it flies off, to the right and to the left by turns.</summary>
    public sealed class KnockBack
    {
        public float second = 0.8f;
        public EasingType tweenType = EasingType.easeOutQuint;
        public float targetPointXRandMin = 9;
        public float targetPointXRandMax = 13;
        public float targetPointY = 6;
        public float targetPointZ = 4;
        public float rotateDeg = 540;
        public float rotateSecond = 0.8f;
    }

    public static RenderTexture? picture => pictures.GetCameraTargetTexture(FIELD);

    public void Initialize()
    {
        effects.PreCreate(HIT_EFFECT);
        pictures.Initialize(hub.glimbleDataManager);
    }

    public void SetTrainee(SaveCharacterData creature)
    {
        m_trainee = CreateModel(creature);
        m_trainee.Find<GlimbleAnimationComponent>()?.ChangeMove(1);
        Place(m_trainee, m_trainingPoint);
        var sight = Rotations.Euler(m_cameraRotationEuler);
        var tall = MathF.Max(0, hub.glimbleDataManager.GetGlimbleVolume((MonsterNo)creature.monsterNo).navMeshAgentHeight - TALL);
        pictures.SetupCameraDirect(FIELD, m_cameraPosition + tall * Vector3.Transform(new(0, HIGHER, -FARTHER), sight), sight);
        pictures.SetActive(FIELD, true); // before its window opens
    }

    public void AddSupporter(SaveCharacterData creature)
    {
        var model = CreateModel(creature);
        model.SetActive(false);
        m_supporters.Add(model);
    }

    public async Flow Play()
    {
        var side = 1;
        foreach (var supporter in m_supporters)
        {
            Charge(supporter, side);
            side = -side;
            await Step.Seconds(m_support.entrySpanSecond);
        }
        await Step.Seconds(LAST_SECONDS);
    }

    public void Clear()
    {
        pictures.SetActive(FIELD, false);
        foreach (var supporter in m_supporters)
            Destroy(supporter);
        m_supporters.Clear();
        Destroy(m_trainee);
    }

    private void Charge(SceneObject supporter, int side)
    {
        Place(supporter, m_support.entryPoint);
        supporter.SetActive(true);
        supporter.Find<GlimbleAnimationComponent>()?.Change(m_support.animeType);
        Tweens.Move(supporter.transform, m_support.moveTargetPoint.position, m_support.moveSecond, m_support.moveTweenType, () => Hit(supporter, side));
    }

    private void Hit(SceneObject supporter, int side)
    {
        EventID.Play_SE_SPARRING_HIT.Post();
        var belly = m_trainee.transform.FindChild("rootJT/effect00") ?? m_trainee.transform;
        effects.Create(HIT_EFFECT, belly.position, belly.rotation)?.sceneObject.SetLayerRecursively(m_trainee.layer);

        var way = m_support.knockBack;
        var goal = new Vector3(Rng.Range(way.targetPointXRandMin, way.targetPointXRandMax) * side, way.targetPointY, way.targetPointZ);
        Tweens.Turn(supporter.transform, Vector3.UnitY, way.rotateDeg, way.rotateSecond);
        Tweens.Move(supporter.transform, goal, way.second, way.tweenType, () => supporter.SetActive(false));
    }

    private static SceneObject CreateModel(SaveCharacterData creature) => pictures.CreateModel(
        FIELD, (MonsterNo)creature.monsterNo, creature.formNo, creature.isRare, addShadow: true, GlimbleObjectFactory.RingType.None);

    private static void Place(SceneObject model, Transform place)
    {
        model.transform.SetPose(place.position, place.rotation);
        model.transform.localScale = place.localScale;
    }

    protected override void OnDestroyed()
    {
        if (pictures.IsAlive())
            pictures.SetActive(FIELD, false);
    }
}
