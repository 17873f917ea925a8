/*
 * Knockback properties, which change the push a hit carries instead of the bonus totals.
 * CreateAdditionalEffectCommandData gives a starting push, and Execute adds the property's stored
 * amount to that same object, so several properties run on one push add up. The shared base
 * answers what is the same for both and does the cast; each sealed class stores its number and
 * picks the field that grows.
 */
namespace Kelvo.Potential;

/// <summary>A property that strengthens what a hit does beside its damage. Stones don't carry any.</summary>
public interface IAdditionalEffectCommand : ICommand
{
    EffectTarget effectTarget { get; }
    AdditionalEffectID additionalEffectID { get; }

    IAdditionalEffectCommandData CreateAdditionalEffectCommandData();
    ISkillAdditionalEffect CreateAdditionalEffect();
    void Execute(IAdditionalEffectCommandData data);
}

/// <summary>What the two properties for pushing share.</summary>
public abstract class AdditionalEffectCommand_Knockback_Common(CommandID id, ValueUnit valueType) : IAdditionalEffectCommand
{
    public CommandID id { get; } = id;
    public CommandType type => CommandType.AdditionalEffect;
    public StoneEffect effectType => StoneEffect.None;
    public ValueUnit valueType { get; } = valueType;
    public Element glimType => Element.None;
    public ConditionType conditionType => ConditionType.Max;
    public EffectTarget effectTarget => EffectTarget.Other;
    public AdditionalEffectID additionalEffectID => AdditionalEffectID.Knockback;

    /// <summary>
    /// The subclasses store their number under key 0, so rank has to keep a different key.
    /// </summary>
    [Key(1)] public int rank { get; set; }

    public void Initialize(ICommandDescription desc)
    {
        // The second value of the description is not read: a push has no element or condition.
        SetValue(desc.values[0]);
        rank = desc.rank;
    }

    /// <summary>
    /// Each call makes a new object, so adding to one push leaves others alone. A distance property
    /// of 1.5 turns 2 into 3.5 and leaves the second at 1.
    /// </summary>
    public IAdditionalEffectCommandData CreateAdditionalEffectCommandData() => new AdditionalEffectCommandData_Knockback { distance = 2, second = 1 };
    public ISkillAdditionalEffect CreateAdditionalEffect() => new SkillAdditionalEffect_Knockback();
    /// <summary>
    /// Data of another kind makes the cast throw InvalidCastException.
    /// </summary>
    public void Execute(IAdditionalEffectCommandData data) => Execute((AdditionalEffectCommandData_Knockback)data);

    public abstract float GetValue();
    protected abstract void SetValue(float value);
    protected abstract void Execute(AdditionalEffectCommandData_Knockback push);
}

/// <summary>Pushes farther.</summary>
public sealed class AdditionalEffectCommand_Knockback_Distance()
    : AdditionalEffectCommand_Knockback_Common(CommandID.AdditionalEffect_Knockback_Distance, ValueUnit.Integer)
{
    [Key(0)] public float distance { get; set; }

    public override float GetValue() => distance;
    protected override void SetValue(float value) => distance = value;
    protected override void Execute(AdditionalEffectCommandData_Knockback push) => push.distance += distance;
}

/// <summary>Pushes for longer.</summary>
public sealed class AdditionalEffectCommand_Knockback_Second()
    : AdditionalEffectCommand_Knockback_Common(CommandID.AdditionalEffect_Knockback_Second, ValueUnit.Second)
{
    [Key(0)] public float second { get; set; }

    public override float GetValue() => second;
    protected override void SetValue(float value) => second = value;
    protected override void Execute(AdditionalEffectCommandData_Knockback push) => push.second += second;
}
