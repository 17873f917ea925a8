/*
 * Creates stone headers and properties in two ways: from stored bytes, through Read, or from
 * values that the caller has worked out. For a new property, CreateCommand looks up a creator by
 * id, makes an empty object and has Initialize fill it. For a stored one the serializer picks the
 * class from the id in the data, so the table of creators plays no part.
 */
namespace Kelvo.Potential;

using System.Collections.Frozen;

/// <summary>Makes stone properties and stone headers.</summary>
public static class CommandFactory
{
    /// <summary>
    /// Each creator runs once here just to learn its id, so the constructors must work without a
    /// description, and the id can't drift from the class. The dictionary keeps the creators, not
    /// those first objects, so each later call gives a property of its own. A class left out of
    /// this list is not found by CreateCommand, which then gives an attack value in its place.
    /// </summary>
    private static readonly FrozenDictionary<CommandID, Func<ICommand>> s_creators = new Func<ICommand>[]
    {
        () => new ParameterCommand_AttackValue(),
        () => new ParameterCommand_AttackPercent(),
        () => new ParameterCommand_HpValue(),
        () => new ParameterCommand_HpPercent(),
        () => new ParameterCommand_ChargeSecondValue(),
        () => new ParameterCommand_ChargeSecondPercent(),
        () => new ParameterCommand_SkillLoopNum(),
        () => new ParameterCommand_DistanceValue(),
        () => new ParameterCommand_DistancePercent(),
        () => new ParameterCommand_ExtendNum(),
        () => new ParameterCommand_SkillAttackValue(),
        () => new ParameterCommand_SkillAttackPercent(),
        () => new ParameterCommand_NwayValue(),
        () => new ParameterCommand_RegenerationValue(),
        () => new ParameterCommand_RegenerationPercent(),
        () => new ParameterCommand_AttackValueType(),
        () => new ParameterCommand_AttackPercentType(),
        () => new ParameterCommand_HpValueType(),
        () => new ParameterCommand_HpPercentType(),
        () => new ParameterCommand_ChargeSecondValueType(),
        () => new ParameterCommand_ChargeSecondPercentType(),
        () => new ParameterCommand_LifeGainOnHitValue(),
        () => new ParameterCommand_LifeGainOnKillValue(),
        () => new ParameterCommand_MoveSpeedPercent(),
        () => new ParameterCommand_HomingValue(),
        () => new ParameterCommand_CriticalChanceValue(),
        () => new ParameterCommand_CriticalDamagePercent(),
        () => new ParameterCommand_RevivalTimePercent(),
        () => new ParameterCommand_RevivalRecoverPercent(),
        () => new ParameterCommand_ModelScalePercent(),
        () => new ParameterCommand_ConditionProbPercent(),
        () => new ParameterCommand_BuffProbPercent(),
        () => new ParameterCommand_BuffTimePercent(),
        () => new ParameterCommand_DebuffProbPercent(),
        () => new ParameterCommand_DebuffTimePercent(),
        () => new ParameterCommand_KnockBackDistancePercent(),
        () => new ParameterCommand_KnockBackOtherDistancePercent(),
        () => new ParameterCommand_HealPercent(),
        () => new ParameterCommand_BuffSharePercent(),
        () => new ParameterCommand_LifeGainOnHitPercent(),
        () => new ParameterCommand_LifeGainOnKillPercent(),
        () => new ParameterCommand_SkillAttackPercentSkillType(),
        () => new ParameterCommand_ChargeSecondPercentSkillType(),
        () => new ParameterCommand_DamageBlockPercentSkillType(),
        () => new ParameterCommand_CriticalChanceBlockPercent(),
        () => new ParameterCommand_WaveRecoverPercent(),
        () => new ParameterCommand_ChargeSecondPercentNormalSkill(),
        () => new ParameterCommand_ConditionDebuffProbPercent(),
        () => new ParameterCommand_ConditionBadStatusProbPercent(),
        () => new AdditionalEffectCommand_Knockback_Distance(),
        () => new AdditionalEffectCommand_Knockback_Second(),
    }.ToFrozenDictionary(create => create().id);

    public static void CreateHeader(out CommandHeader header, byte[] data, int offset) => header = Read<CommandHeader>(data, offset);

    /// <summary>
    /// Reading as ParameterCommand lets its union choose the subclass by id. The knockback
    /// properties don't derive from it, so they can't be read back this way.
    /// </summary>
    public static void CreateCommand(out ICommand command, byte[] data, int offset) => command = Read<ParameterCommand>(data, offset);

    /// <summary>
    /// Copies the values as given. The rank and rarity are sums over the properties, or the highest
    /// of them, which the caller must work out first.
    /// </summary>
    public static void CreateHeader(
        out CommandHeader header, PotentialType type, int rank, StoneGraphicType graphicType, int groupIndex, int stageRank,
        int rarity)
    {
        header = new();
        header.Initialize(type, rank, graphicType, groupIndex, stageRank, rarity);
    }

    /// <summary>An id without a property of its own gives an attack value.</summary>
    public static void CreateCommand(out ICommand command, CommandID id, ICommandDescription desc)
    {
        // The fallback carries the id of the attack value, not the one asked for: an unknown id
        // with the value 12.7 becomes an attack value of 12.
        command = s_creators.TryGetValue(id, out var create) ? create() : new ParameterCommand_AttackValue();
        command.Initialize(desc);
    }

    /// <summary>
    /// The offset comes by value and isn't moved, so a caller that reads on must advance its own. A
    /// null result becomes an exception here, which keeps null out of the header and the list of
    /// properties.
    /// </summary>
    private static T Read<T>(byte[] data, int offset) where T : class =>
        Serializer.Deserialize<T>(data, offset) ?? throw new InvalidDataException($"A stone has no {typeof(T).Name} at byte {offset}.");
}
