/*
 * Carries an on-hit effect from a skill's pattern to a finished copy. Initialize stores the
 * record, CloneShallow copies the pattern, and the public Start checks record and body before it
 * hands over to the subclass's Start. Update only reports m_isFinished, so a subclass has to set
 * that itself, at once or later.
 */
namespace Kelvo.Battle.Skill;

/// <summary>What all on-hit effects share: their record, the body on which they act, and whether they are through.</summary>
public abstract class SkillAdditionalEffect<TData> : ISkillAdditionalEffect where TData : class, IAdditionalEffectCommandData
{
    protected TData? m_data;
    protected SceneObject? m_owner;
    protected bool m_isFinished;

    public virtual EffectTarget effectTarget => EffectTarget.Self;
    public virtual bool isDuplicate => false;
    public abstract AdditionalEffectID id { get; }

    /// <summary>
    /// A record of another type becomes null here, and Start then finishes the effect without
    /// acting.
    /// </summary>
    public virtual void Initialize(AdditionalEffect.Description desc) => m_data = desc.data as TData;
    public ISkillAdditionalEffect CloneShallow() => (ISkillAdditionalEffect)MemberwiseClone();
    public void Terminate() { }
    public bool Update() => m_isFinished;
    public bool IsFinished() => m_isFinished;

    public void Start(SceneObject? owner, ObjectBehavior.AdditionalEffect additionalEffect)
    {
        m_owner = owner;
        if (m_data == null || !owner.IsAlive())
            m_isFinished = true;
        else
            Start(m_data, owner, additionalEffect);
    }

    protected abstract void Start(TData data, SceneObject owner, ObjectBehavior.AdditionalEffect additionalEffect);
}
