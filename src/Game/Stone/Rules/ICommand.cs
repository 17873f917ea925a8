namespace Kelvo.Potential;

/// <summary>One property of a stone.</summary>
public interface ICommand
{
    CommandID id { get; }
    CommandType type { get; }
    StoneEffect effectType { get; }
    ValueUnit valueType { get; }

    /// <summary>The element that the property is for; None when it is for all.</summary>
    Element glimType { get; }

    /// <summary>The condition that the property is about; Max when it is about none in particular.</summary>
    ConditionType conditionType { get; }

    int rank { get; }

    void Initialize(ICommandDescription desc);

    float GetValue();
}

/// <summary>A property that adds to a creature's bonus totals.</summary>
public interface IParameterCommand : ICommand
{
    void Execute(PotentialParameter parameter);
}
