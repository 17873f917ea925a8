namespace Kelvo.Battle.Skill;

/// <summary>
/// A skill as its author sees it: a header and three sequences, which run one after another. Battles read the file that
/// <see cref="Write"/> makes of it piece by piece, with <see cref="SkillDataParser"/>.
/// </summary>
public sealed class SkillFile
{
    public SkillDataHeader header { get; init; } = new();

    /// <summary>Start, main and end.</summary>
    public IReadOnlyList<Sequence> sequences { get; } = [new(), new(), new()];

    public byte[] Write()
    {
        using var bytes = new MemoryStream();
        using var writer = new BinaryWriter(bytes);
        WriteRecord(writer, Serializer.Serialize(header));
        foreach (var sequence in sequences)
        {
            writer.Write(Count(sequence.commands));
            writer.Write(Count(sequence.additionalEffects));
            foreach (var command in sequence.commands)
            {
                WriteRecord(writer, Serializer.Serialize(command.header));
                WriteRecord(writer, SkillRecords.commands[command.header.id].write(command.data));
            }
            foreach (var effect in sequence.additionalEffects)
            {
                WriteRecord(writer, Serializer.Serialize(effect.header));
                WriteRecord(writer, SkillRecords.additionalEffects[effect.header.id].write(effect.data));
            }
        }
        return bytes.ToArray();
    }

    private static void WriteRecord(BinaryWriter writer, byte[] record)
    {
        writer.Write(record.Length);
        writer.Write(record);
    }

    private int Count<T>(List<T> records) => records.Count <= SkillDataParser.COMMAND_MAX ? records.Count
        : throw new InvalidOperationException($"Skill {(int)header.id} has {records.Count} commands in one sequence. Keep to {SkillDataParser.COMMAND_MAX}.");

    public sealed class Sequence
    {
        public List<(SkillCommandDataHeader header, ISkillCommandData data)> commands { get; } = [];
        public List<(AdditionalEffectCommandDataHeader header, IAdditionalEffectCommandData data)> additionalEffects { get; } = [];
    }
}
