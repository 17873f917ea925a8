namespace Kelvo.Battle.Skill;

/// <summary>The volume in the field with which a skill hits.</summary>
public abstract class SkillObjectBase
{
    /// <summary>Where on the user's body, or at which other objects of the skill, an object appears.</summary>
    public enum CreatePointType { Node, Root, SkillObject, GameObject, StaticNode, Center }

    /// <summary>Where an object's copies stand: in a row ahead, side by side, or on rings.</summary>
    public enum ExtendType { Depth, Width, Radius }

    public enum ColliderType { Box, Sphere }
}
