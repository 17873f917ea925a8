/*
 * Joins an enemy's body, its AI state and its drops. Initialize must come first: it builds the
 * body, fills the numbers for the mind, creates the behaviour tree and leaves the body inactive;
 * Spawn plays a hop and wakes it. Subclasses choose in Subscribe which death event publishes
 * OnDead, and when Drop is called: Enemy does both on onDead, while EnemyBoss publishes on
 * onDeadReserve and drops on request.
 */
namespace Kelvo.Battle.Character;

using static AI.EnemyAIConstants;

/// <summary>What all kinds of enemies have in common: a body, a mind and what they leave behind.</summary>
public abstract class EnemyBase : Component, IEnemy
{
    private const float HOP_HEIGHT = 2;
    private const float HOP_SECOND = 0.5f;

    private readonly Subject<SceneObject> m_onDead = new();
    private EnemyDescription m_desc;

    public Observable<SceneObject> OnDead => m_onDead;
    public Observable<Target> OnTargetting => m_characterComponent.onTargetting;
    public Observable<Blow> OnDamage => m_characterComponent.onDamage;
    public virtual bool isBoss => false;
    public bool isTargetting => m_AIStatus.IsTargetting();
    public SceneObject gameObject => sceneObject;
    /// <summary>
    /// Read once, when the hop lands: if set by then, the body stays inactive and other code has to
    /// wake it.
    /// </summary>
    public bool isLockSpawnActive { get; set; }
    public int dropSeedForEnemy { get; set; }
    /// <summary>
    /// Seeds the draws in DropManager, so it must be set before Drop; the same seed repeats the
    /// same sequence.
    /// </summary>
    public int dropSeedForDropManager { get; set; }

    protected AIStatus m_AIStatus { get; } = new();
    protected CharacterComponent m_characterComponent { get; private set; }

    public void Initialize(EnemyDescription desc)
    {
        m_desc = desc;
        m_characterComponent = sceneObject.Add<CharacterComponent>();
        m_characterComponent.Initialize(CreateBodyDescription(desc));
        var self = m_characterComponent.entry;
        // The mind's numbers are in place before the tree that works with them is created.
        SetupAIUserData(self.userData);
        m_characterComponent.SetupBehaviourTree(desc.AIFactory.Create(desc.AIType, m_characterComponent));
        // A target counts only while this enemy lives, no binding skill runs and the target is not
        // on the enemy layer.
        m_characterComponent.onTargetingCondition += target =>
            m_AIStatus.IsAlive() && !m_characterComponent.skill.isSkillRunningBind && target.target!.layer != LayerIndex.Enemy;
        m_characterComponent.skill.onSkillFinished.Subscribe(index =>
        {
            // Other skills leave the flag alone; only the end of the normal attack clears it.
            if (index == (int)SkillIndex.Normal)
                self.userData[UserDataKey_IsNormalAttack] = False;
        }).AddTo(this);
        Subscribe();
        m_characterComponent.isActive = false;
    }

    public void Spawn()
    {
        var agent = m_characterComponent.navMeshAgent;
        // The agent must not write the position during the hop, or it would fight the tween.
        agent.updatePosition = false;
        // Two units up in half a second, then two down from wherever the rise ended, so the enemy
        // wakes after about one second.
        Tweens.Move(transform, transform.position + HOP_HEIGHT * Vector3.UnitY, HOP_SECOND, EasingType.easeOutBack, () =>
            Tweens.Move(transform, transform.position - HOP_HEIGHT * Vector3.UnitY, HOP_SECOND, EasingType.easeInSine, () =>
            {
                agent.updatePosition = true;
                // Brings the agent to where the tween left the body before it steers again.
                agent.Warp(transform.position);
                if (!isLockSpawnActive)
                    m_characterComponent.isActive = true;
            }));
    }

    protected virtual CharacterComponent.Description CreateBodyDescription(EnemyDescription desc) => new()
    {
        common = desc.common,
        parameter = desc.parameter,
        aiStatus = m_AIStatus,
        characterSettingParameter = desc.characterSettingParameter,
    };

    /// <summary>The numbers that its mind reads.</summary>
    protected virtual void SetupAIUserData(Dictionary<string, float> userData)
    {
        userData[UserDataKey_IsFriendAlive] = True;
        userData[UserDataKey_IsNormalAttack] = False;
        userData[UserDataKey_IsIkaku] = False;
        userData[UserDataKey_IsLeave] = False;
        userData[UserDataKey_LeaveDistance] = 0;
        userData[UserDataKey_SpawnPointX] = 0;
        userData[UserDataKey_SpawnPointZ] = 0;
        userData[UserDataKey_IsMove] = True;
    }

    /// <summary>Listens to how the body dies.</summary>
    protected abstract void Subscribe();

    /// <summary>Tells that it is gone.</summary>
    protected void Publish() => m_onDead.OnNext(sceneObject);

    protected void PlayDeathVoice() => m_characterComponent.PlayVoice(SoundManager.VoiceType.EnemyDead);

    protected void Drop(bool isForceDropStone = false, bool isLastDrop = false)
    {
        // The groups are drawn here, and DropManager later turns each into an ingredient or a
        // stone. An empty list ends there without effect, and a valid fixDropItem replaces the
        // drawn ingredients but not the stones.
        var drops = this.LotteryDrops(m_desc.common.input, m_desc.dropType, m_desc.isFixDrop, m_desc.fixDropGroup, isForceDropStone, isLastDrop);
        if (DropManager.instance.IsAlive())
            DropManager.instance.StartDropCoroutine(drops, transform.position, dropSeedForDropManager, m_desc.fixDropItem, isLastDrop);
    }
}
