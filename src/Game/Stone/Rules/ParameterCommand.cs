/*
 * The base classes that take a property from its description to the bonus totals. Initialize
 * copies value and rank, GetValue gives the value back as a float, and Execute adds it to the
 * totals passed in. The subclasses differ in whether they keep fractions and whether they add to
 * the creature as a whole or to one element. Id, effect, unit and the adding itself come from the
 * constructor of the concrete property, so the keyed members hold just what varies from stone to
 * stone.
 */
namespace Kelvo.Potential;

/// <summary>A property that adds its value to the bonus totals. Stones store it under its id.</summary>
[Union(nameof(id))]
public abstract class ParameterCommand(CommandID id, StoneEffect effectType, ValueUnit valueType) : IParameterCommand
{
    public CommandID id { get; } = id;
    public CommandType type => CommandType.Parameter;
    public StoneEffect effectType { get; } = effectType;
    public ValueUnit valueType { get; } = valueType;
    public virtual Element glimType => Element.None;
    public virtual ConditionType conditionType => ConditionType.Max;
    /// <summary>
    /// Abstract so that each subclass can give it its own key: 1 after a lone value, 2 where the
    /// element comes between.
    /// </summary>
    public abstract int rank { get; set; }

    public abstract void Initialize(ICommandDescription desc);
    public abstract float GetValue();
    public abstract void Execute(PotentialParameter parameter);
}

/// <summary>A property that stores a whole number.</summary>
public abstract class IntegerCommand(
    CommandID id, StoneEffect effectType, ValueUnit valueType, Action<PotentialParameter, int> add)
    : ParameterCommand(id, effectType, valueType)
{
    [Key(0)] public int value { get; set; }
    [Key(1)] public override int rank { get; set; }

    public override float GetValue() => value;
    public override void Execute(PotentialParameter parameter) => add(parameter, value);

    public override void Initialize(ICommandDescription desc)
    {
        // The cast cuts toward zero and doesn't round: 7.9 is stored as 7, and 0.9 as 0, which
        // adds nothing.
        value = (int)desc.values[0];
        rank = desc.rank;
    }
}

/// <summary>A property that stores a number with a fraction.</summary>
public abstract class FloatCommand(
    CommandID id, StoneEffect effectType, ValueUnit valueType, Action<PotentialParameter, float> add)
    : ParameterCommand(id, effectType, valueType)
{
    [Key(0)] public float value { get; set; }
    [Key(1)] public override int rank { get; set; }

    public override float GetValue() => value;
    public override void Execute(PotentialParameter parameter) => add(parameter, value);

    public override void Initialize(ICommandDescription desc)
    {
        value = desc.values[0];
        rank = desc.rank;
    }
}

/// <summary>A property for one element. An element that no creature can have makes it worthless, not harmful.</summary>
public abstract class TypeCommand(CommandID id, StoneEffect effectType, ValueUnit valueType)
    : ParameterCommand(id, effectType, valueType)
{
    /// <summary>
    /// The stored element, which subclasses override to give it a key; glimType is the read-only
    /// view of it for the interface.
    /// </summary>
    public abstract Element _glimType { get; set; }
    public override Element glimType => _glimType;

    public override void Execute(PotentialParameter parameter)
    {
        // The element is used as an index, so None and numbers outside the range must be stopped
        // here. The totals need an entry for each element below None.
        if (_glimType is >= 0 and < Element.None)
            Add(parameter.glimTypeValues[(int)_glimType]);
    }

    public override void Initialize(ICommandDescription desc)
    {
        SetValue(desc.values[0]);
        // The element is settled when the property is made. New values for an existing one change
        // its value and rank, whatever second value they bring.
        if (desc.isFirst)
            _glimType = ChooseType(desc.values[1]);
        rank = desc.rank;
    }

    /// <summary>
    /// A given -1 draws an element, while 2 gives the element numbered 2. The number isn't checked
    /// here; Execute skips one out of range.
    /// </summary>
    protected virtual Element ChooseType(float given) =>
        given < 0 ? StoneElements.LotteryGlimbleType() : (Element)(int)given;

    protected abstract void SetValue(float value);
    protected abstract void Add(PotentialParameter.GlimTypeValues values);
}

/// <summary>A whole number for one element.</summary>
public abstract class IntegerTypeCommand(
    CommandID id, StoneEffect effectType, ValueUnit valueType, Action<PotentialParameter.GlimTypeValues, int> add)
    : TypeCommand(id, effectType, valueType)
{
    [Key(0)] public int value { get; set; }
    [Key(1)] public override Element _glimType { get; set; }
    [Key(2)] public override int rank { get; set; }

    public override float GetValue() => value;
    /// <summary>
    /// Cuts the fraction off, as in IntegerCommand.
    /// </summary>
    protected override void SetValue(float value) => this.value = (int)value;
    protected override void Add(PotentialParameter.GlimTypeValues values) => add(values, value);
}

/// <summary>A number with a fraction for one element.</summary>
public abstract class FloatTypeCommand(
    CommandID id, StoneEffect effectType, ValueUnit valueType, Action<PotentialParameter.GlimTypeValues, float> add)
    : TypeCommand(id, effectType, valueType)
{
    [Key(0)] public float value { get; set; }
    [Key(1)] public override Element _glimType { get; set; }
    [Key(2)] public override int rank { get; set; }

    public override float GetValue() => value;
    protected override void SetValue(float value) => this.value = value;
    protected override void Add(PotentialParameter.GlimTypeValues values) => add(values, value);
}
