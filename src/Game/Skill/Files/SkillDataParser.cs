namespace Kelvo.Battle.Skill;

/// <summary>
/// Reads a skill file piece by piece: the header, then for each of the three sequences the number of commands and of
/// additional effects, then these, each with a header of its own. Every operation moves the offset behind what it read.
/// Anything that does not fit into the file is an <see cref="InvalidDataException"/>.
/// </summary>
public static class SkillDataParser
{
    public const int SEQUENCE_NUM = 3;

    /// <summary>Commands are counted in bytes, and so are additional effects.</summary>
    public const int COMMAND_MAX = byte.MaxValue;

    public static void ParseSkillDataHeader(out SkillDataHeader header, byte[] skillData, ref int dataOffset) =>
        header = ParseRecord<SkillDataHeader>(skillData, ref dataOffset);

    public static void ParseCommandNum(out int skillCommandNum, out int additionalEffectCommandNum, byte[] skillData, ref int dataOffset)
    {
        skillCommandNum = ParseCount(skillData, ref dataOffset);
        additionalEffectCommandNum = ParseCount(skillData, ref dataOffset);
    }

    public static void ParseSkillCommandDataHeader(out SkillCommandDataHeader header, byte[] skillData, ref int dataOffset) =>
        header = ParseRecord<SkillCommandDataHeader>(skillData, ref dataOffset);

    public static void ParseAdditionalEffectCommandDataHeader(out AdditionalEffectCommandDataHeader header, byte[] skillData, ref int dataOffset) =>
        header = ParseRecord<AdditionalEffectCommandDataHeader>(skillData, ref dataOffset);

    public static void ParseSkillCommandData(
        out ISkillCommand command, SkillCommandDataHeader header, SkillID skillID, byte seqIndex, byte commandIndex, byte[] skillData,
        ref int dataOffset, SkillCommandFactory factory)
    {
        var length = ParseLength(skillData, ref dataOffset);
        factory.CreateSkillCommand(header, out command, skillID, seqIndex, commandIndex, skillData, dataOffset);
        dataOffset += length;
    }

    public static void ParseAdditionalEffectCommandData(
        out Command.IAdditionalEffectCommand command, AdditionalEffectCommandDataHeader header, SkillID skillID, byte seqIndex, byte commandIndex,
        byte[] skillData, ref int dataOffset, SkillCommandFactory factory)
    {
        var length = ParseLength(skillData, ref dataOffset);
        factory.CreateAdditionalEffectCommand(header, out command, skillID, seqIndex, commandIndex, skillData, dataOffset);
        dataOffset += length;
    }

    /// <summary>Whether the hit objects of a command carry an additional effect of the same sequence.</summary>
    public static bool IsLinked(SkillCommandDataHeader header, ISkillCommand command, AdditionalEffectCommandDataHeader effect) =>
        command.isLinkAdditionalEffectCommand && header.linkID == effect.linkID && effect.linkID != SkillCommandDataHeader.LINK_NONE;

    /// <summary>Walks through a whole file without decoding its commands, and refuses it if anything lies outside of it.</summary>
    public static void Check(byte[] skillData)
    {
        var offset = 0;
        ParseSkillDataHeader(out _, skillData, ref offset);
        for (var sequence = 0; sequence < SEQUENCE_NUM; sequence++)
        {
            ParseCommandNum(out var commandNum, out var additionalEffectNum, skillData, ref offset);
            for (var record = 0; record < 2 * (commandNum + additionalEffectNum); record++)
            {
                var length = ParseLength(skillData, ref offset);
                offset += length;
            }
        }
    }

    private static T ParseRecord<T>(byte[] skillData, ref int dataOffset) where T : class, new()
    {
        var length = ParseLength(skillData, ref dataOffset);
        var record = Serializer.Deserialize<T>(skillData, dataOffset) ?? throw Broken(dataOffset, $"the {typeof(T).Name} is missing");
        dataOffset += length;
        return record;
    }

    /// <summary>The length of what follows. It counts, whatever the record says about its own size.</summary>
    private static int ParseLength(byte[] skillData, ref int dataOffset)
    {
        var length = ParseInt(skillData, ref dataOffset);
        return length >= 0 && length <= skillData.Length - dataOffset ? length
            : throw Broken(dataOffset, $"{length} bytes are announced, {skillData.Length - dataOffset} are left");
    }

    private static int ParseCount(byte[] skillData, ref int dataOffset)
    {
        var count = ParseInt(skillData, ref dataOffset);
        return count is >= 0 and <= COMMAND_MAX ? count
            : throw Broken(dataOffset, $"a sequence holds 0 to {COMMAND_MAX} commands of a sort, not {count}");
    }

    private static int ParseInt(byte[] skillData, ref int dataOffset) => skillData.Length - dataOffset >= sizeof(int)
        ? ByteParser.ParseInt(skillData, ref dataOffset)
        : throw Broken(dataOffset, "the file ends too early");

    private static InvalidDataException Broken(int offset, string fault) => new($"Broken skill file at byte {offset}: {fault}.");
}
