namespace Kelvo.Battle.ObjectBehavior;

using Kelvo.Battle.AI;
using Kelvo.Glimble;

public interface IParameterChangeable
{
    void ApplyChangeParameter(ParameterVariable percents);

    /// <summary>Takes over how another one is and whom it targets.</summary>
    void ApplyChangeAIStatus(AIStatus status);
}
