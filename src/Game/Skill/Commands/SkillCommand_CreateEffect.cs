namespace Kelvo.Battle.Skill.Command;

/// <summary>Shows an effect at the user's body and is done when the effect has had its time.</summary>
public sealed class SkillCommand_CreateEffect : SkillCommandExecutor<SkillCommandData_CreateEffect>
{
    private EffectBase? m_effect;
    private float m_startSecond;
    private (int, int)? m_pass;

    protected override bool Execute(SkillCommandData_CreateEffect data, ExecuteArgs args)
    {
        // The last use may have been broken off in the midst of it.
        if (m_pass != (args.startTime, args.rootID))
        {
            if (data.createPointType == SkillObjectBase.CreatePointType.SkillObject)
                return true;
            m_pass = (args.startTime, args.rootID);
            m_startSecond = args.currentSecond;
            m_effect = Create(data, args);
            return false;
        }
        if (!IsOver(args.currentSecond))
            return false;
        m_effect = null;
        m_pass = null;
        return true;
    }

    /// <summary>With a life below 0 the effect's own animation decides.</summary>
    private bool IsOver(float currentSecond) =>
        header.life >= 0 ? currentSecond - m_startSecond >= header.life : !m_effect.IsAlive() || m_effect.IsFinished();

    private EffectBase? Create(SkillCommandData_CreateEffect data, ExecuteArgs args)
    {
        var (place, parent) = CreatePoint.GetNodes(data.createPointType, args.attackable);
        var effect = effects.Create(
            data.effectType, place.position, parent.rotation, data.isAttach ? parent : null, isAutoDelete: true, header.life);
        if (effect != null)
            effect.transform.position += CreatePoint.GetOffset(
                effect.transform.forward, data.createOffsetDistance, data.createOffsetAngle, data.createRandomRangeMin, data.createRandomRangeMax) +
                new Vector3(0, data.createOffsetY, 0);
        data.soundEventID.Post();
        return effect;
    }
}
