namespace Kelvo.Battle.Skill.Command;

/// <summary>What all commands share: their header and their record. A record of another kind counts as none, and the command as done.</summary>
public abstract class SkillCommandExecutor<TData> : ISkillCommand where TData : class, ISkillCommandData
{
    public SkillCommandDataHeader header { get; private set; } = new();
    public TData? data { get; private set; }

    public virtual bool isLinkAdditionalEffectCommand => false;

    public void Initialize(SkillCommandDataHeader header, ISkillCommandData? data)
    {
        this.header = header;
        this.data = data as TData;
    }

    public bool Execute(ExecuteArgs args) => data == null || Execute(data, args);

    protected abstract bool Execute(TData data, ExecuteArgs args);
}

/// <summary>The same for the additional effects of a skill.</summary>
/// <typeparam name="TData">The record.</typeparam>
/// <typeparam name="TEffect">What is made of it.</typeparam>
public abstract class AdditionalEffectCommandExecutor<TData, TEffect> : IAdditionalEffectCommand
    where TData : class, IAdditionalEffectCommandData where TEffect : ISkillAdditionalEffect, new()
{
    public AdditionalEffectCommandDataHeader? header { get; private set; }
    public TData? data { get; private set; }

    public void Initialize(AdditionalEffectCommandDataHeader header, IAdditionalEffectCommandData? data)
    {
        this.header = header;
        this.data = data as TData;
    }

    public ISkillAdditionalEffect Execute(PotentialCalculator.Result potentialResult, int skillIndex, Parameter parameter)
    {
        var effect = new TEffect();
        effect.Initialize(new(data, potentialResult, skillIndex, parameter));
        return effect;
    }
}
