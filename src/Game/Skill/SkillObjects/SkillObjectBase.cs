namespace Kelvo.Battle.Skill;

/// <summary>
/// The volume in the field with which a skill hits. It carries the copies of its effect and lives until it has hit, its time is
/// over or a command ends it; then its copies come to their end, it shrinks away and goes back to <see cref="SkillObjectManager"/>.
/// </summary>
public abstract class SkillObjectBase : KvMonoBehaviour
{
    /// <summary>Room at the start, not a limit.</summary>
    private const int EFFECT_MAX = 8;

    public const int TWEEN_UNUSE_ID = -1;

    private readonly List<EffectBase> m_effects = new(EFFECT_MAX);
    private readonly List<int> m_effectTweenIDs = new(EFFECT_MAX);
    private readonly SkillObjectVolume m_volume;
    private StepSequence? m_createCoroutine;
    private StepSequence? m_endEffectCoroutine;
    private int m_scaleTweenID = TWEEN_UNUSE_ID;
    private float m_lifeSecond;

    protected SkillObjectBase() => m_volume = new(this, OnVolumeEntered, OnVolumeStayed, OnVolumeLeft);

    /// <summary>Where on the user's body, or at which other objects of the skill, an object appears.</summary>
    public enum CreatePointType { Node, Root, SkillObject, GameObject, StaticNode, Center }

    /// <summary>Where an object's copies stand: in a row ahead, side by side, or on rings.</summary>
    public enum ExtendType { Depth, Width, Radius }

    public enum ColliderType { Box, Sphere }

    protected enum State
    {
        Running,

        /// <summary>Hits no more and comes to its end.</summary>
        Terminate,

        /// <summary>Waits to be taken back.</summary>
        End,
    }

    public CommonDescription description { get; private set; }

    /// <summary>Handed out at present.</summary>
    public bool isUse { get; private set; }

    public List<EffectBase> controlEffects => m_effects;

    // Whoever starts a tween on the object or its copies leaves its id here, so that it ends with them.
    public List<int> controlEffectsTweenIDs => m_effectTweenIDs;
    public int tweenID { get; set; } = TWEEN_UNUSE_ID;
    public int effectSpeedTweenID { get; set; } = TWEEN_UNUSE_ID;

    /// <summary>The speed at which it rises, for movements in an arc.</summary>
    public float gravity { get; set; }

    protected State state { get; private set; } = State.End;

    public static int ConvertOwnerLayerToSkillObjectLayer(int ownerLayer, bool underFlag) => ownerLayer switch
    {
        LayerIndex.Self => underFlag ? LayerIndex.SelfWeaponUnder : LayerIndex.SelfWeapon,
        LayerIndex.Enemy => underFlag ? LayerIndex.EnemyWeaponUnder : LayerIndex.EnemyWeapon,
        _ => 0,
    };

    public bool IsFinished() => state == State.End;

    /// <summary>Takes over what the object shall be. The kind's own set-up follows and brings it to life.</summary>
    public void Initialize(CommonDescription desc)
    {
        description = desc;
        sceneObject.layer = desc.layer;
        isUse = true;
        m_lifeSecond = 0;
        gravity = 0;
    }

    /// <summary>Ends the object: at once, or as it is meant to end.</summary>
    public void OnFinish(bool immediately)
    {
        if (immediately)
        {
            Terminate();
            OnScaleDownComplete();
        }
        else if (state == State.Running)
        {
            state = State.Terminate;
            m_createCoroutine?.Dispose(); // in slow frames more copies would come while the others end
            m_endEffectCoroutine = Run(PlayEndEffect());
        }
    }

    /// <summary>Nothing is left to be seen of it.</summary>
    public virtual void OnScaleDownComplete()
    {
        if (SoundManager.instance.IsAlive())
        {
            EventID.Stop_All_SE.Post(sceneObject);
            foreach (var effect in m_effects)
                EventID.Stop_All_SE.Post(effect.sceneObject);
        }
        state = State.End;
    }

    /// <summary>Gives back what it holds and stops what runs on it.</summary>
    public virtual void Terminate()
    {
        state = State.End;
        isUse = false;
        sceneObject.layer = 0;
        m_createCoroutine?.Dispose();
        m_endEffectCoroutine?.Dispose();
        Tweens.Cancel(tweenID);
        Tweens.Cancel(effectSpeedTweenID);
        Tweens.Cancel(m_scaleTweenID);
        tweenID = effectSpeedTweenID = m_scaleTweenID = TWEEN_UNUSE_ID;
        CancelEffectTweens();
        foreach (var effect in m_effects)
            effects.Delete(effect);
        m_effects.Clear();
    }

    public void CancelEffectTweens()
    {
        foreach (var id in m_effectTweenIDs)
            Tweens.Cancel(id);
        m_effectTweenIDs.Clear();
    }

    /// <summary>The size of one copy in the direction in which further ones stand.</summary>
    public float GetColliderVolumeSize() => description.size * description.colliderVolume switch
    {
        SphereColliderVolume sphere => sphere.radius,
        BoxColliderVolume box => description.sizeExtendType == ExtendType.Width ? box.sizeX : box.sizeZ,
        _ => 1,
    };

    /// <summary>Shows the copies, sizes the volume and goes to work.</summary>
    protected void Begin()
    {
        state = State.Running;
        if (description.delaySecond > 0)
            m_createCoroutine = Run(CreateEffectsOneByOne());
        else
        {
            for (var i = 0; i < description.effectMax; i++)
                CreateEffect(i);
            m_volume.Resize(description, description.effectMax);
        }
        if (description.effectID_Start != Types.Unknown && effects.Create(description.effectID_Start, transform.position, transform.rotation) is { } start)
            start.transform.localScale *= description.size * description.growth;
    }

    // What the kinds do while they run.
    protected virtual void OnRunning() { }
    protected virtual void OnEntered(Collider other) { }
    protected virtual void OnStayed(Collider other) { }
    protected virtual void OnLeft(Collider other) { }

    protected override void OnUpdate()
    {
        if (state != State.Running)
            return;
        if (UpdateLife())
            OnFinish(immediately: false);
        else
            OnRunning();
    }

    /// <summary>Whether bodies on a layer may be hit: those of the own side only if the skill does not care.</summary>
    protected bool IsHitEnableLayer(int hitObjectLayer)
    {
        var isOwnSide = hitObjectLayer switch
        {
            LayerIndex.Self => sceneObject.layer is LayerIndex.SelfWeapon or LayerIndex.SelfWeaponUnder,
            LayerIndex.Enemy => sceneObject.layer is LayerIndex.EnemyWeapon or LayerIndex.EnemyWeaponUnder,
            _ => false,
        };
        return !isOwnSide || description.isFriendryFire;
    }

    /// <summary>Hits an object with all that the skill does, but never its user. True when the hit ends this one.</summary>
    protected bool Hit(SceneObject target, IDamageable? damageable, IAdditionalEffectable? additionalEffectable)
    {
        if (target == description.owner || !Blackboard.instance.IsAliveObject(target.id))
            return false;

        // Kept here: a hit may rebound on the user, and its death ends what it carries.
        var desc = description;
        var (position, away) = (transform.position, target.transform.position - transform.position);
        if (damageable != null)
        {
            desc.damage.positon = position;
            desc.damage.direction = transform.forward;
            damageable.ApplyDamage(desc.damage);
        }
        if (additionalEffectable != null)
            foreach (var effect in desc.additionalEffects)
                additionalEffectable.ApplyAdditionalEffect(new()
                {
                    kicker = desc.owner,
                    effect = effect.CloneShallow(),
                    positon = position,
                    direction = away == Vector3.Zero ? Vector3.Zero : Vector3.Normalize(away) with { Y = 0 },
                    skillIndex = desc.skillIndex,
                    attackValue = desc.attackable.GetAttackValue(),
                });
        if (desc.isHitCollisionOff)
            m_volume.SwitchOff();
        return desc.isHitOff;
    }

    protected void CreateHitEffect()
    {
        if (description.damage.effectTypeHit != Types.Unknown)
            effects.Create(description.damage.effectTypeHit, transform.position, transform.rotation);
    }

    private bool UpdateLife() => description.lifeSecond >= 0 && (m_lifeSecond += Time.delta) > description.lifeSecond;

    private async Flow CreateEffectsOneByOne()
    {
        for (var i = 0; i < description.effectMax; i++)
        {
            CreateEffect(i);
            m_volume.Resize(description, i + 1);
            await Step.Seconds(description.delaySecond);
        }
    }

    private void CreateEffect(int index)
    {
        if (description.effectID_Loop == Types.Unknown)
            return;
        var offset = SkillObjectLayout.GetOffset(description.sizeExtendType, index, description.effectMax, GetColliderVolumeSize(), transform);
        var effect = effects.Create(
            description.effectID_Loop, transform.position + offset, transform.rotation, transform, isAutoDelete: false);
        if (effect == null)
            return;
        effect.transform.localScale *= description.size * description.growth;
        m_effects.Add(effect);
        if (effect.actionType == ActionType.Loop || description.effectStartSecond <= 0)
            return;
        var size = effect.transform.localScale;
        effect.transform.localScale = Vector3.Zero;
        m_effectTweenIDs.Add(Tweens.Scale(effect.transform, size, description.effectStartSecond).id);
    }

    private async Flow PlayEndEffect()
    {
        foreach (var effect in m_effects)
        {
            if (effect.actionType == ActionType.Loop)
                effect.PlayEndEffect();
            if (description.delaySecond > 0)
                await Step.Seconds(description.delaySecond);
        }
        if (m_effects is [{ actionType: ActionType.Loop } first, ..])
            await Step.Until(first.IsFinished);
        m_scaleTweenID = Tweens.Scale(transform, Vector3.Zero, description.effectEndSecond, completed: OnScaleDownComplete).id;
    }

    private void OnVolumeEntered(Collider other)
    {
        if (state == State.Running && !IsObstacle(other))
            OnEntered(other);
    }

    private void OnVolumeStayed(Collider other)
    {
        if (IsObstacle(other))
            StopOver(other);
        else if (state == State.Running)
            OnStayed(other);
    }

    private void OnVolumeLeft(Collider other)
    {
        if (state == State.Running)
            OnLeft(other);
    }

    private static bool IsObstacle(Collider other) => other.sceneObject.layer is LayerIndex.Wall or LayerIndex.Hole;

    /// <summary>Ends where the middle of the object is over a wall or hole; its edges may be.</summary>
    private void StopOver(Collider obstacle)
    {
        if (state == State.End)
            return;
        var (min, max) = obstacle.bounds;
        var position = transform.position;
        if (position.X < min.X || position.X > max.X || position.Z < min.Z || position.Z > max.Z)
            return;
        CreateHitEffect();
        OnFinish(immediately: true);
    }

    /// <summary>What a command wants its objects to be. All objects of one execution share it.</summary>
    public sealed class CommonDescription
    {
        public required SceneObject owner;
        public required IAttackable attackable;

        /// <summary>The user's own: whoever is larger than others of its kind hits as much farther. Otherwise its reach, which begins
        /// at its edge, would be longer than its arms.</summary>
        public float size = 1;

        // These name the object, so that later commands of the skill find it.
        public int ownerID = -1;
        public int rootID = -1;
        public int linkID = -1;
        public int startTime;
        public int skillIndex = -1;

        public required Blow damage;
        public List<ISkillAdditionalEffect> additionalEffects = [];

        /// <summary>The object ends with its first hit.</summary>
        public bool isHitOff;

        public bool isHitCollisionOff;
        public bool isFriendryFire;
        public Types effectID_Start = Types.Unknown;
        public Types effectID_Loop = Types.Unknown;

        /// <summary>Below 0: without limit.</summary>
        public float lifeSecond = -1;

        public int layer;
        public ColliderVolume? colliderVolume;

        /// <summary>The object follows the node at which it was created.</summary>
        public bool isAttach;

        public ExtendType sizeExtendType;

        /// <summary>All copies of the effect, those that stones add included.</summary>
        public int effectMax;

        /// <summary>The only copy in the middle of a ball is as large as the ball: wide stones enlarge both. Elsewhere they add copies.</summary>
        public float growth = 1;

        /// <summary>Above 0: the copies appear, and later end, one after another.</summary>
        public float delaySecond = -1;

        public float effectStartSecond = -1;
        public float effectEndSecond = -1;
    }
}
