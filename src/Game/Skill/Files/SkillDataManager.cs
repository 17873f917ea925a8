/*
 * Serves skill files as raw bytes from a dictionary keyed by skill ID. On a miss, Load takes the
 * path from the row at the ID's index, reads the bundle and has SkillDataParser check the
 * structure before it stores the bytes.
 */
namespace Kelvo.Battle.Skill;

/// <summary>The files of a battle's skills. Each is read once and stays.</summary>
public sealed class SkillDataManager(SkillDataResourceSet resources)
{
    private const string BUNDLE = "bytes_skills";
    private const int CAPACITY = 256;

    private readonly Dictionary<ushort, byte[]> m_skillDatas = new(CAPACITY);

    public SkillDataResourceSet resources { get; } = resources;

    public byte[] Load(SkillID skillID)
    {
        if (m_skillDatas.TryGetValue((ushort)skillID, out var skillData))
            return skillData;

        var name = resources.datas[(int)skillID].skillPath;
        skillData = ResourceManager.instance.LoadAssetBundle<TextAsset>(BUNDLE, name)?.bytes
            ?? throw new InvalidDataException($"The bundle {BUNDLE} has no '{name}', the file of skill {(int)skillID}. Build the content again.");
        try
        {
            SkillDataParser.Check(skillData);
        }
        catch (InvalidDataException error)
        {
            throw new InvalidDataException($"The file '{name}' of skill {(int)skillID} cannot be used. {error.Message}", error);
        }
        // Stored only after the check, so a refused file is read again on the next call. Callers
        // share this one array and must not write to it.
        m_skillDatas.Add((ushort)skillID, skillData);
        return skillData;
    }
}
