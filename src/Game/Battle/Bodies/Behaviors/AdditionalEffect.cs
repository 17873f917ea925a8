namespace Kelvo.Battle.ObjectBehavior;

/// <summary>What a hit does to a body beside the damage, and who did it from where.</summary>
public sealed class AdditionalEffect
{
    public required ISkillAdditionalEffect effect;
    public SceneObject? kicker;
    public Vector3 direction = Vector3.UnitZ;
    public Vector3 positon;
    public int skillIndex = -1;
    public int attackValue;
}
