namespace Kelvo.Battle.ObjectBehavior;

public interface IParameterChangeable
{
    void ApplyChangeParameter(ParameterVariable percents);

    /// <summary>Takes over how another one is and whom it targets.</summary>
    void ApplyChangeAIStatus(AIStatus status);
}
