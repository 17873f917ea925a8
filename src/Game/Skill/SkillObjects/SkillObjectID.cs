/*
 * Selects which component SkillObjectFactory adds; Max falls through to Onetime there.
 */
namespace Kelvo.Battle.Skill;

public enum SkillObjectID { Onetime, Continue, Decoy, Max }
