/*
 * Makes hit objects and tells their kind again, so that SkillObjectManager reuses a resting one
 * only for a matching id.
 */
namespace Kelvo.Battle.Skill;

public static class SkillObjectFactory
{
    public static SkillObjectBase Create(SkillObjectID id)
    {
        var sceneObject = new SceneObject("SkillObject");
        return id switch
        {
            SkillObjectID.Decoy => sceneObject.Add<SkillObject_Decoy>(),
            SkillObjectID.Continue => sceneObject.Add<SkillObject_Continue>(),
            _ => sceneObject.Add<SkillObject_Onetime>(),
        };
    }

    /// <summary>
    /// Must mirror Create: an id with no arm here counts as Onetime, so a resting Onetime would be
    /// reused for it.
    /// </summary>
    public static bool IsKind(SkillObjectBase skillObject, SkillObjectID id) => id switch
    {
        SkillObjectID.Decoy => skillObject is SkillObject_Decoy,
        SkillObjectID.Continue => skillObject is SkillObject_Continue,
        _ => skillObject is SkillObject_Onetime,
    };
}
