namespace Kelvo.Battle.ObjectBehavior;

/// <summary>A body to which hits can do more than damage.</summary>
public interface IAdditionalEffectable
{
    void ApplyAdditionalEffect(AdditionalEffect additionalEffect);
}
