namespace Kelvo.Battle.Character;

/// <summary>A rare enemy that flees when it is hurt. After a while it is out of reach for good, with all that it carries.</summary>
public sealed class EnemyRunaway : EnemyBase
{
    /// <summary>Seconds until it has escaped. It flees while they run.</summary>
    public const string UserDataKey_RunawayCount = "RunawayCount";

    /// <summary>Seconds until it may change its direction.</summary>
    public const string UserDataKey_ChangePathCount = "ChangePathCount";

    public const float RunawayTime = 10;
    public const float RunawayCountDefault = 0;
    public const float RunawayDistance = 7;
    public const float RunawayHpPercent = 0.5f;
    public const float ChangePathTime = 1;
    public const float ChangePathCountDefault = 0;

    private Dictionary<string, float> m_userData;
    private StepSequence m_runawayEffectCreateInstruction;

    /// <summary>It has escaped, or is just doing so. Nobody has defeated it.</summary>
    public bool isRunawaySuccess { get; private set; }

    protected override void SetupAIUserData(Dictionary<string, float> userData)
    {
        base.SetupAIUserData(userData);
        userData[UserDataKey_RunawayCount] = RunawayCountDefault;
        userData[UserDataKey_ChangePathCount] = ChangePathCountDefault;
        m_userData = userData;
    }

    protected override void Subscribe()
    {
        m_characterComponent.onDeadReserve.Subscribe(_ => PlayDeathVoice()).AddTo(this);
        m_characterComponent.onDead.Subscribe(_ =>
        {
            try
            {
                if (!isRunawaySuccess)
                    Drop();
            }
            finally
            {
                Publish(); // its group would wait for it
            }
        }).AddTo(this);
        m_runawayEffectCreateInstruction = StepRunner.Start(effects.PreCreateAsync(Types.E_SP_Escape));
    }

    protected override void OnUpdate()
    {
        // It does not get away in its sleep, and nobody can catch it while everything stands still.
        if (!m_characterComponent.isAwake)
            return;
        if (m_userData[UserDataKey_RunawayCount] is > 0 and var left)
        {
            m_userData[UserDataKey_RunawayCount] = MathF.Max(left - Time.delta, 0);
            if (left < Time.delta)
                Run(RunawayCoroutine());
        }
        if (m_userData[UserDataKey_ChangePathCount] is > 0 and var wait)
            m_userData[UserDataKey_ChangePathCount] = MathF.Max(wait - Time.delta, 0);
    }

    /// <summary>Vanishes. Its group takes it away when its motion or the effect is over, whichever comes first.</summary>
    private async Flow RunawayCoroutine()
    {
        isRunawaySuccess = true;
        await Step.For(m_runawayEffectCreateInstruction);
        var effect = effects.Create(Types.E_SP_Escape, transform.position, transform.rotation);
        m_characterComponent.ApplyDeathForParameter(isCallDeadReserveOnNext: false, isCallConditionChangeOnNext: false, isOutHpGauge: true);
        await Step.Until(() => !effect.IsAlive() || effect.IsFinished());
        Publish();
    }
}
