namespace Kelvo.Battle.Skill;

/// <summary>Hits a body each time it comes into touch with it: projectiles, blasts, blows.</summary>
public sealed class SkillObject_Onetime : SkillObjectBase
{
    public void Initialize() => Begin();

    protected override void OnEntered(Collider other)
    {
        if (IsHitEnableLayer(other.sceneObject.layer) && Hit(other.sceneObject, other.Find<IDamageable>(), other.Find<IAdditionalEffectable>()))
            OnFinish(immediately: false);
    }
}
