namespace Kelvo.Battle.Skill.Command;

/// <summary>Keeps every record of the battle's skills, decoded when it was first asked for. All bodies share them.</summary>
public sealed class SkillCommandDataManager
{
    private const int CAPACITY = 256;

    private readonly Dictionary<ulong, ISkillCommandData> m_commandDatas = new(CAPACITY);
    private readonly Dictionary<ulong, IAdditionalEffectCommandData?> m_additionalEffectDatas = new(CAPACITY);

    /// <summary>Names one record of all skills. A command and an additional effect may have the same.</summary>
    public static ulong GetUniqueID(SkillID skillID, int commandID, byte seqIndex, byte commandIndex) =>
        (ulong)(ushort)skillID << 40 | (ulong)(ushort)commandID << 24 | (ulong)seqIndex << 8 | commandIndex;

    /// <summary>An unknown kind of command has nothing to decode and only waits.</summary>
    public void CreateSkillCommandData(
        out ISkillCommandData data, SkillID skillID, SkillCommandID commandID, byte seqIndex, byte commandIndex, byte[] skillData, int dataOffset)
    {
        var id = GetUniqueID(skillID, (int)commandID, seqIndex, commandIndex);
        if (m_commandDatas.TryGetValue(id, out data!))
            return;
        data = SkillRecords.commands.TryGetValue(commandID, out var format) && format.read(skillData, dataOffset) is { } record
            ? record : new SkillCommandData_Wait();
        m_commandDatas.Add(id, data);
    }

    /// <summary>An unknown kind of additional effect has no record.</summary>
    public void CreateAdditionalEffectCommandData(
        out IAdditionalEffectCommandData? data, SkillID skillID, AdditionalEffectCommandID commandID, byte seqIndex, byte commandIndex,
        byte[] skillData, int dataOffset)
    {
        var id = GetUniqueID(skillID, (int)commandID, seqIndex, commandIndex);
        if (m_additionalEffectDatas.TryGetValue(id, out data))
            return;
        data = SkillRecords.additionalEffects.TryGetValue(commandID, out var format) ? format.read(skillData, dataOffset) : null;
        m_additionalEffectDatas.Add(id, data);
    }
}
