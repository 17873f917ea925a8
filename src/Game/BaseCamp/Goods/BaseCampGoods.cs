namespace Kelvo.BaseCamp;

using static Kelvo.BaseCamp.CampStaff;

/// <summary>A place for goods at the camp: one that the player fills, or that of a facility.</summary>
public sealed class BaseCampGoods : Component, ITappable
{
    private const int QUARTER_ANGLE = 90;
    private const int HALF_ANGLE = 180;
    private const float TURN_SECONDS = 0.5f;
    private const float PAUSE = 0.3f;
    private const float SIGN_HEIGHT = 4.5f;

    private static readonly int s_idle = Crc32.Of("goods_idle");
    private static readonly int s_in = Crc32.Of("goods_in");
    private static readonly int s_out = Crc32.Of("goods_out");
    private static readonly int s_turnStart = Crc32.Of("goods_turn_start");
    private static readonly int s_turnEnd = Crc32.Of("goods_turn_end");

    [Authored] private int m_placementID; // saves remember it
    [Authored] private Category m_category;

    private Animator? m_animator;
    private Direction m_currentDirection;

    /// <summary>Above a bench at which the player has never been.</summary>
    private SceneObject? m_sign;

    public int PlacementID => m_placementID;
    public Category Category => m_category;

    /// <summary>What stands here now.</summary>
    public GoodsData? GoodsData { get; private set; }

    /// <summary>The chosen goods could go here, or it is a bench that is free.</summary>
    public bool isAnswering => bench != null ? GoodsData != null && CampStaff.field.fieldStateType == BaseCampFieldManager.FieldStateType.Free && TutorialProgress.IsFinished()
        : goods.CurrentGoodsStateType == BaseCampGoodsManager.GoodsStateType.SelectMark && goods.SelectGoodsData?.category == m_category;

    public RectTransform? sign => m_sign?.transform.Child(0) as RectTransform;
    public Action? show => () => CampStaff.field.LookAt(transform.position);

    /// <summary>Where patches or stones are reworked, if this is a bench, and the guide that is read there first.</summary>
    private (string scene, HowToType guide)? bench => m_category switch
    {
        Category.PCharmCustom => (ScenePath.CUSTOMCHARM_CUSTOMCHARM, HowToType.CustomPCharm),
        Category.PStoneCustom => (ScenePath.CUSTOMSTONE_CUSTOMSTONE, HowToType.CustomPStone),
        _ => null,
    };

    /// <summary>The player chooses what stands here.</summary>
    public bool isForPlayer => m_category <= Category.SizeS;

    /// <param name="isPlayInAnim">The caller goes on with <see cref="PlayInAnimation"/>.</param>
    public void Initialize(GoodsData goodsData, Direction direction, bool isPlayInAnim)
    {
        (GoodsData, m_currentDirection) = (goodsData, direction);
        var model = SceneObject.Copy(resources.GetAsset<Template>("fbx_goods", goodsData.modelPath), transform);
        model.transform.localRotation *= Rotations.Euler(0, (int)direction * QUARTER_ANGLE, 0);
        m_animator = model.Find<Animator>() ?? model.Add<Animator>();
        m_animator.controller ??= new Asset<AnimatorController>("prefabs_basecamp/GoodsMotions").Load();
        if (!isPlayInAnim)
            PlayIdleAnimation();
        if (bench is { } work && !HowToManager.IsKnown(work.guide))
        {
            m_sign = SceneObject.Copy(new Asset<Template>("prefabs_basecamp/BenchSign").Load(), transform.parent); // not turned with the bench
            Observable.EveryUpdate(Frames.lateUpdate).Subscribe(_ => Invite()).AddTo(this);
        }
    }

    /// <summary>Who can pay for the first work is shown where.</summary>
    private void Invite()
    {
        m_sign!.SetActive(isAnswering && save.itemStorage.GetNum(Ingredient.Rare) > 0);
        if (EngineCamera.main is { } camera)
            sign!.position = camera.WorldToScreen(transform.position + SIGN_HEIGHT * Vector3.UnitY) with { Z = 0 };
    }

    public async Flow PlayInAnimation()
    {
        await Play(s_in);
        PlayIdleAnimation();
    }

    public async Flow PlayOutAnimation()
    {
        GoodsData = null;
        var leaving = m_animator;
        await Play(s_out);
        if (leaving.IsAlive())
            Destroy(leaving.sceneObject);
        m_animator = null;
    }

    /// <summary>Turns what stands here in the mind only: small goods by a quarter, others by a half.</summary>
    public Direction GetNextDirection(bool isRightRotate)
    {
        var steps = (m_category == Category.SizeS ? 1 : 2) * (isRightRotate ? -1 : 1);
        return m_currentDirection = (Direction)(((int)m_currentDirection + steps + (int)Direction.Max) % (int)Direction.Max);
    }

    public Flow PlayRotate(bool isRightRotate) =>
        PlayRotateAnimation((m_category == Category.SizeS ? QUARTER_ANGLE : HALF_ANGLE) * (isRightRotate ? -1 : 1), TURN_SECONDS);

    public async Flow PlayRotateAnimation(float angle, float time)
    {
        await Step.nextFrame;
        await Play(s_turnStart);
        if (m_animator is { } turning)
            using (var turn = Tweens.Turn(turning.transform, Vector3.UnitY, angle, time))
                await Step.While(() => turn.isRunning);
        await Play(s_turnEnd);
        PlayIdleAnimation();
    }

    public void PlayIdleAnimation() => m_animator?.Play(s_idle);

    private async Flow Play(int state)
    {
        m_animator?.Play(state, 0, 0);
        await Step.Seconds(PAUSE);
        await Step.Until(() => m_animator.IsFinished(0));
    }

    /// <summary>A bench can be tapped at any time.</summary>
    public void ChangeColliderEnabled(bool isActive)
    {
        if (Find<BoxCollider>() is { } collider)
            collider.isEnabled = isActive || bench != null;
    }

    public void GoToBench()
    {
        EventID.Play_SE_SYS_DECIDE.Post();
        scenes.Next(bench!.Value.scene, FadeType.Wipe_Glimble);
    }
}
