/*
 * Derives the table entries of one skill from its row and its sequences, so that nobody has to
 * keep them by hand. The constructor flattens the sequences into lists once; CreateDepend and
 * CreateResource only read these and can be called in either order. CreateDepend collects the
 * conditions and visual effects that the skill refers to. CreateResource copies the row's numbers
 * and decides which stones the skill takes, each through Takes, which also heeds the refused ones.
 */
namespace Content.Skills;

using Kelvo.Battle.Skill;
using Kelvo.Battle.Skill.Command;
using Kelvo.Effect;
using Kelvo.Glimble.Condition;
using Kelvo.Potential.Command;

/// <summary>What the tables say about a skill, read off its file.</summary>
internal sealed class SkillSummary
{
    private readonly SkillRow m_row;
    /// <summary>
    /// The caller's list itself, not a copy; it is looked at when CreateResource runs.
    /// </summary>
    private readonly List<EffectType> m_refused;
    private readonly List<ISkillCommandData> m_commands;
    private readonly List<IAdditionalEffectCommandData> m_effects;
    /// <summary>
    /// Decoys are missing here but remain in m_commands. A skill that only leaves a decoy therefore
    /// takes no Extend or Damage stone, while the decoy's visual effects are still listed by
    /// CreateDepend.
    /// </summary>
    private readonly List<SkillCommandData_CreateSkillObject> m_hits;

    /// <param name="row">The skill's line.</param>
    /// <param name="file">What it does.</param>
    /// <param name="refused">The stones that it does not take although they would change something.</param>
    public SkillSummary(SkillRow row, SkillFile file, List<EffectType> refused)
    {
        m_row = row;
        m_refused = refused;
        // Sequence borders and headers are dropped, so nothing below can tell when a command runs
        // or what it is linked to.
        m_commands = [.. file.sequences.SelectMany(sequence => sequence.commands).Select(command => command.data)];
        m_effects = [.. file.sequences.SelectMany(sequence => sequence.additionalEffects).Select(effect => effect.data)];
        m_hits = [.. m_commands.OfType<SkillCommandData_CreateSkillObject>().Where(hit => hit is not SkillCommandData_CreateSkillObject_Decoy)];
    }

    /// <summary>
    /// First what the user puts on itself, then what the hits cause, each condition once. It is a
    /// query that runs anew at each use.
    /// </summary>
    private IEnumerable<ConditionID> conditions => m_commands.OfType<SkillCommandData_ConditionSelf>().Select(command => command.dataID)
        .Concat(m_effects.OfType<AdditionalEffectCommandData_Condition>().Select(effect => effect.dataID)).Distinct();

    /// <summary>Creatures learn it. All others are everybody's.</summary>
    private bool isUnique => m_row.id >= SkillUtility.NORMAL_SKILL_TABLE.Length &&
        (SkillID)m_row.id is not (SkillID.Panic or SkillID.Paralysis or SkillID.BackStep_0 or SkillID.BackStep_1 or SkillID.BackStep_2);

    /// <summary>
    /// A hit with the same effect at start and loop lists it once, and Types.Unknown, an effect
    /// slot without a use, is dropped.
    /// </summary>
    public SkillDependData CreateDepend() => new()
    {
        conditions = [.. conditions],
        effects = [.. m_commands.SelectMany(EffectsOf).Where(effect => effect != Types.Unknown).Distinct()],
    };

    /// <summary>A skill takes those stones that would change something about it.</summary>
    public SkillDataResource CreateResource()
    {
        // Both are needed: power without a hit deals nothing, and a hit without power only carries
        // its effects.
        var hurts = m_row.power > 0 && m_hits.Count > 0;
        // This rests on the order of ConditionID: what comes before DamageDown counts as raising,
        // DamageDown and all after it as lowering. A new condition must be put on the right side.
        // A skill with both kinds sets both flags.
        var raises = conditions.Any(condition => condition < ConditionID.DamageDown);
        var lowers = conditions.Any(condition => condition >= ConditionID.DamageDown);
        // A heal counts as such only without hits and conditions. The cost adds up all changes of
        // HP that are not heals: 0.1 and 0.2 make 0.3, and a skill without any costs 0. For
        // Continue, even a heal rules the stone out, as it is a ChangeHP too.
        return new()
        {
            m_skillPath = m_row.path,
            m_iconPath = m_row.icon,
            m_damagePercent = m_row.power,
            hits = m_row.hits,
            m_chargeSecond = m_row.rest,
            isHeal = m_hits.Count == 0 && !conditions.Any() && m_commands.Any(command => command is SkillCommandData_ChangeHP { type: SkillCommandData_ChangeHP.Type.Heal }),
            cost = m_commands.OfType<SkillCommandData_ChangeHP>().Where(command => command.type != SkillCommandData_ChangeHP.Type.Heal).Sum(command => command.valueRatio),
            isEnablePotential_Nway = Takes(EffectType.Nway, m_hits.Any(hit => hit.isNWayPotentialEnable)),
            isEnablePotential_Distance = Takes(EffectType.Distance, m_commands.Any(command => command is SkillCommandData_Move or SkillCommandData_MoveDirection)),
            isEnablePotential_Extend = Takes(EffectType.Extend, m_hits.Count > 0),
            isEnablePotential_Homing = Takes(EffectType.Homing, m_commands.Any(command => command is SkillCommandData_Move { homingAngularSpeedY: not 0 }
                or SkillCommandData_MoveDirection { homingAngularSpeedY: not 0 } or SkillCommandData_CharaMove { homingAngularSpeedY: not 0 })),
            // Who runs or jumps ends up somewhere else, and who pays with life would pay twice.
            isEnablePotential_Continue = Takes(EffectType.Continue, isUnique && hurts && !m_commands.Any(command => command is SkillCommandData_CharaMove or SkillCommandData_ChangeHP)),
            isEnablePotential_Charge = Takes(EffectType.Charge, isUnique),
            isEnablePotential_ConditionDuration = Takes(EffectType.ConditionDuration, raises || lowers),
            isEnablePotential_BuffProbUp = Takes(EffectType.BuffProbUp, raises),
            isEnablePotential_DebuffProbUp = Takes(EffectType.DebuffProbUp, lowers),
            isEnablePotential_BuffTimeUp = Takes(EffectType.BuffTimeUp, raises),
            isEnablePotential_BuffShare = Takes(EffectType.BuffShare, raises && m_hits.Count == 0),
            isEnablePotential_Knockback = Takes(EffectType.Knockback, hurts),
            isEnablePotential_Damage = Takes(EffectType.Damage, hurts),
        };
    }

    /// <summary>
    /// Refusing can only take a stone away; one that would change nothing stays off in any case.
    /// </summary>
    private bool Takes(EffectType stone, bool changesSomething) => changesSomething && !m_refused.Contains(stone);

    /// <summary>
    /// Decoys come through the first arm as well, being hits by type. Empty slots are left in here
    /// and filtered by CreateDepend.
    /// </summary>
    private static IEnumerable<Types> EffectsOf(ISkillCommandData command) => command switch
    {
        SkillCommandData_CreateSkillObject hit => [hit.effectID_Start, hit.effectID_Loop, hit.effectID_End],
        SkillCommandData_CreateEffect show => [show.effectType],
        _ => [],
    };
}
