/*
 * Ties each kind of command or additional effect to a Format, which holds the record's type and
 * the functions that read and write it. Both tables are filled once, when the class is first used,
 * through the helpers Command and Effect, and are frozen after that. SkillFile.Write looks up the
 * entry by the id in a header and writes the bytes it returns behind that header, so id and data
 * must belong together.
 */
namespace Kelvo.Battle.Skill.Command;

using System.Collections.Frozen;

/// <summary>Which record belongs to which kind of command or additional effect, and how it is read and written.</summary>
public static class SkillRecords
{
    /// <summary>
    /// An id without an entry, such as Max, makes the indexer in SkillFile.Write throw, so a new
    /// kind of command needs a line here too.
    /// </summary>
    public static readonly FrozenDictionary<SkillCommandID, Format<ISkillCommandData>> commands = new Dictionary<SkillCommandID, Format<ISkillCommandData>>
    {
        [SkillCommandID.Move] = Command<SkillCommandData_Move>(),
        [SkillCommandID.MoveDirection] = Command<SkillCommandData_MoveDirection>(),
        [SkillCommandID.CreateSkillObjectOnetime] = Command<SkillCommandData_CreateSkillObject_Onetime>(),
        [SkillCommandID.CreateSkillObjectContinue] = Command<SkillCommandData_CreateSkillObject_Continue>(),
        [SkillCommandID.CreateEffect] = Command<SkillCommandData_CreateEffect>(),
        [SkillCommandID.ChangeAnimation] = Command<SkillCommandData_ChangeAnimation>(),
        [SkillCommandID.Wait] = Command<SkillCommandData_Wait>(),
        [SkillCommandID.GroundSkillObject] = Command<SkillCommandData_GroundSkillObject>(),
        [SkillCommandID.CharaMove] = Command<SkillCommandData_CharaMove>(),
        [SkillCommandID.Delete] = Command<SkillCommandData_Delete>(),
        [SkillCommandID.EffectScale] = Command<SkillCommandData_EffectScale>(),
        [SkillCommandID.EffectSpeed] = Command<SkillCommandData_EffectSpeed>(),
        [SkillCommandID.ConditionSelf] = Command<SkillCommandData_ConditionSelf>(),
        [SkillCommandID.ChangeHP] = Command<SkillCommandData_ChangeHP>(),
        [SkillCommandID.VoicePlay] = Command<SkillCommandData_VoicePlay>(),
        [SkillCommandID.CreateSKillObjectDecoy] = Command<SkillCommandData_CreateSkillObject_Decoy>(),
        [SkillCommandID.NotifyMoveEnable] = Command<SkillCommandData_NotifyMoveEnable>(),
    }.ToFrozenDictionary();

    /// <summary>
    /// Kept apart from the commands because the ids overlap: Knockback and Move are both 0.
    /// </summary>
    public static readonly FrozenDictionary<AdditionalEffectCommandID, Format<IAdditionalEffectCommandData>> additionalEffects =
        new Dictionary<AdditionalEffectCommandID, Format<IAdditionalEffectCommandData>>
        {
            [AdditionalEffectCommandID.Knockback] = Effect<AdditionalEffectCommandData_Knockback>(),
            [AdditionalEffectCommandID.Attention] = Effect<AdditionalEffectCommandData_Attention>(),
            [AdditionalEffectCommandID.Condition] = Effect<AdditionalEffectCommandData_Condition>(),
        }.ToFrozenDictionary();

    /// <summary>The kinds of commands that put hit objects into the field. Only these carry additional effects.</summary>
    public static bool CreatesHitObjects(SkillCommandID id) =>
        id is SkillCommandID.CreateSkillObjectOnetime or SkillCommandID.CreateSkillObjectContinue or SkillCommandID.CreateSKillObjectDecoy;

    /// <summary>
    /// T is fixed here, so the serializer works with the concrete class although callers see only
    /// the interface. The cast throws if the data is of another class, for example a Move record
    /// under the id Wait.
    /// </summary>
    private static Format<ISkillCommandData> Command<T>() where T : class, ISkillCommandData, new() =>
        new(typeof(T), (bytes, offset) => Serializer.Deserialize<T>(bytes, offset), record => Serializer.Serialize((T)record));

    private static Format<IAdditionalEffectCommandData> Effect<T>() where T : class, IAdditionalEffectCommandData, new() =>
        new(typeof(T), (bytes, offset) => Serializer.Deserialize<T>(bytes, offset), record => Serializer.Serialize((T)record));

    /// <summary>
    /// The function read takes the whole array and an offset, may return null, and does not report
    /// how many bytes it used.
    /// </summary>
    public sealed record Format<T>(Type type, Func<byte[], int, T?> read, Func<T, byte[]> write);
}
