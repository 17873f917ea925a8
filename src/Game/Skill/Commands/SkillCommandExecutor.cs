namespace Kelvo.Battle.Skill.Command;

/// <summary>What all commands share: their header and their record. A record of another kind counts as none.</summary>
public abstract class SkillCommandExecutor<TData> : ISkillCommand where TData : class, ISkillCommandData
{
    public SkillCommandDataHeader? header { get; private set; }
    public TData? data { get; private set; }

    public virtual bool isLinkAdditionalEffectCommand => false;

    public void Initialize(SkillCommandDataHeader header, ISkillCommandData? data)
    {
        this.header = header;
        this.data = data as TData;
    }
}

/// <summary>The same for the additional effects of a skill.</summary>
public abstract class AdditionalEffectCommandExecutor<TData> : IAdditionalEffectCommand where TData : class, IAdditionalEffectCommandData
{
    public AdditionalEffectCommandDataHeader? header { get; private set; }
    public TData? data { get; private set; }

    public void Initialize(AdditionalEffectCommandDataHeader header, IAdditionalEffectCommandData? data)
    {
        this.header = header;
        this.data = data as TData;
    }
}
