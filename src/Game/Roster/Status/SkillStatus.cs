namespace Kelvo.UI;

using Engine;
using Kelvo.Battle.Skill;
using Kelvo.Potential;

/// <summary>Describes a skill beside its cell, until the next touch anywhere.</summary>
public sealed class SkillStatus : Component
{
    public void Setup(PotentialConnectMap potentialConnectMap, int index, SkillID skillID) => throw new NotImplementedException();
    public void Show(float x, float y, float z) => throw new NotImplementedException();
    public void Hide() => throw new NotImplementedException();
    public bool IsActive() => throw new NotImplementedException();
}
