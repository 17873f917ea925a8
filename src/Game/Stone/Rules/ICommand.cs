namespace Kelvo.Potential;

using Kelvo.Potential.Command;

/// <summary>One property of a stone.</summary>
public interface ICommand
{
    CommandID id { get; }
    CommandType type { get; }
    EffectType effectType { get; }
    ValueType valueType { get; }

    /// <summary>The element that the property is for; None when it is for all.</summary>
    Glimble.Type glimType { get; }

    /// <summary>The condition that the property is about; Max when it is about none in particular.</summary>
    Glimble.Condition.Type conditionType { get; }

    int rank { get; }

    void Initialize(ICommandDescription desc);

    float GetValue();
}

/// <summary>A property that adds to a creature's bonus totals.</summary>
public interface IParameterCommand : ICommand
{
    void Execute(PotentialParameter parameter);
}
