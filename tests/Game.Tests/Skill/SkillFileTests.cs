/*
 * Pins down the byte layout of skill files, from the whole file down to single records. A record
 * begins with its size, its highest key and one offset for each key up to that; the values follow.
 * Ints makes this visible as a row of numbers, and RecordOf writes a record with default values
 * for the tests that need one. The later tests turn to reading: damaged files, links between
 * effects and hit objects, and what the factory shares between commands.
 */
namespace Kelvo.Tests.Skill;

using Xunit;

/// <summary>The bytes of skill files are a format: files that were built once have to stay readable.</summary>
public sealed class SkillFileTests
{
    /// <summary>
    /// Shared by the tests and only read. It has no commands, so its bytes are the header and the
    /// counts of the sequences.
    /// </summary>
    private static readonly SkillFile s_smallest = new() { header = new() { id = (SkillID)5, distance = 2, type = (Element)3, homingRange = 7 } };

    [Fact]
    public void SmallestFileIsAHeaderAndThreeEmptySequences()
    {
        var bytes = s_smallest.Write();
        // 4 bytes before the header record, 60 for the record and 8 for the two counts of each of
        // three sequences: 4 + 60 + 24 = 88.
        Assert.Equal(88, bytes.Length);
        // The second 60 begins the record, 7 is its highest key, and eight offsets follow, 0 for a
        // key without a value. Offsets count from the start of the record, which is byte 4: key 0
        // has 40, so its value lies at byte 44, the twelfth number, and is the id 5.
        Assert.Equal([60, 60, 7, 40, 0, 44, 48, 0, 0, 52, 56, 5], Ints(bytes)[..12]);

        var offset = 0;
        SkillDataParser.ParseSkillDataHeader(out var header, bytes, ref offset);
        Assert.Equal((5, 2f, 3, 7f), ((int)header.id, header.distance, (int)header.type, header.homingRange));
        SkillDataParser.ParseCommandNum(out var commands, out var effects, bytes, ref offset);
        // The header ends at byte 64, and the two counts of the first sequence take 8 more.
        Assert.Equal((0, 0, 72), (commands, effects, offset));
    }

    [Fact]
    public void KeyBeyondTheLastStoredOneIsZeroNotTheDefault()
    {
        var bytes = Serializer.Serialize(new SkillDataHeader());
        // A record alone has no length in front, so byte 4 is the low byte of its highest key.
        // Lowered from 7 to 6, it hides homingRange, which has key 7, as if the file had been
        // built before that field was there.
        bytes[4] = 6; // last key
        Assert.Equal(0, Serializer.Deserialize<SkillDataHeader>(bytes)!.homingRange);
    }

    [Theory] // the highest key, and those that stay empty
    [InlineData(SkillCommandID.Move, 7, 1)]
    [InlineData(SkillCommandID.MoveDirection, 10, 1)]
    [InlineData(SkillCommandID.CreateSkillObjectOnetime, 29, 0)]
    [InlineData(SkillCommandID.CreateSkillObjectContinue, 30, 0)]
    [InlineData(SkillCommandID.CreateEffect, 8)]
    [InlineData(SkillCommandID.ChangeAnimation, 0)]
    [InlineData(SkillCommandID.Wait, 0)]
    [InlineData(SkillCommandID.GroundSkillObject, 0)]
    [InlineData(SkillCommandID.CharaMove, 6)]
    [InlineData(SkillCommandID.Delete, 0)]
    [InlineData(SkillCommandID.EffectScale, 3)]
    [InlineData(SkillCommandID.EffectSpeed, 1)]
    [InlineData(SkillCommandID.ConditionSelf, 2)]
    [InlineData(SkillCommandID.ChangeHP, 1)]
    [InlineData(SkillCommandID.VoicePlay, 0)]
    [InlineData(SkillCommandID.CreateSKillObjectDecoy, 33)]
    [InlineData(SkillCommandID.NotifyMoveEnable, 0)]
    public void EachCommandHasItsKeys(SkillCommandID id, int lastKey, params int[] emptyKeys)
    {
        var format = SkillRecords.commands[id];
        // Writes an object as its constructor leaves it, so a changed key shows here without any
        // skill file.
        var ints = Ints(format.write((ISkillCommandData)Activator.CreateInstance(format.type)!));
        Assert.Equal(lastKey, ints[1]);
        // The offsets begin at the third number, so key 1 is found at ints[3]. Keys that hold
        // nothing have offset 0 and must be just the listed ones, in rising order.
        Assert.Equal(emptyKeys, Enumerable.Range(0, lastKey + 1).Where(key => ints[2 + key] == 0));
    }

    [Fact]
    public void HitObjectsComeBackAsTheyWereWritten()
    {
        var written = new SkillCommandData_CreateSkillObject_Continue
        {
            damagePercent = 0.5f,
            damageInterval = 0.4f,
            effectNum = 3,
            colliderVolume = new SphereColliderVolume { radius = 2 },
            overwriteCriticalChancePercent = 70,
        };
        var bytes = Serializer.Serialize(written);
        var read = Serializer.Deserialize<SkillCommandData_CreateSkillObject_Continue>(bytes)!;
        Assert.Equivalent(written, read, strict: true);
        // The collider is declared by a general type, so the kind of volume has to be stored along
        // with its values.
        Assert.Equal(2, Assert.IsType<SphereColliderVolume>(read.colliderVolume).radius);
        // Key 9 is the interval. Its offset is the number at index 11, and as the record stands
        // alone, it counts from the first byte of the array.
        Assert.Equal(0.4f, BitConverter.ToSingle(bytes, Ints(bytes)[2 + 9]));
    }

    [Fact]
    public void DamagedFilesAreRefused()
    {
        var file = new SkillFile();
        // The command stands in the second sequence, so the check has to go past the header and an
        // empty sequence to reach it.
        file.sequences[1].commands.Add((new() { id = SkillCommandID.Wait }, new SkillCommandData_Wait()));
        var bytes = file.Write();
        SkillDataParser.Check(bytes);

        // Tries all shorter lengths, from no bytes at all to one byte less than the file. The
        // whole file was accepted just before, so the missing end is the only reason for refusal.
        for (var length = 0; length < bytes.Length; length++)
            Assert.Throws<InvalidDataException>(() => SkillDataParser.Check(bytes[..length]));

        const int COMMAND_NUM = 72; // of sequence 1
        // The nearest values outside 0 to 255. Commands are counted with a byte, so a larger
        // number could never be reached by the loops that read them.
        foreach (var count in new[] { -1, 256 })
        {
            BitConverter.TryWriteBytes(bytes.AsSpan(COMMAND_NUM), count);
            Assert.Throws<InvalidDataException>(() => SkillDataParser.Check(bytes));
        }
    }

    [Theory]
    [InlineData(SkillCommandID.CreateSkillObjectOnetime, 1, 1, true)]
    [InlineData(SkillCommandID.CreateSKillObjectDecoy, 1, 1, true)]
    [InlineData(SkillCommandID.CreateSkillObjectOnetime, 1, 2, false)]
    [InlineData(SkillCommandID.CreateSkillObjectOnetime, 255, 255, false)] // 255 is no link
    [InlineData(SkillCommandID.Move, 1, 1, false)] // hits nobody
    public void EffectsAreCarriedByHitObjectsOfTheirLink(SkillCommandID id, byte commandLink, byte effectLink, bool isLinked)
    {
        var header = new SkillCommandDataHeader { id = id, linkID = commandLink };
        // A link also depends on the kind of command, so a real one is created from a default
        // record.
        new SkillCommandFactory().CreateSkillCommand(header, out var command, 0, 0, 0, RecordOf(id), 0);
        Assert.Equal(isLinked, SkillDataParser.IsLinked(header, command, new() { linkID = effectLink }));
    }

    [Fact]
    public void BodiesShareRecordsButNotCommands()
    {
        var factory = new SkillCommandFactory();
        var header = new SkillCommandDataHeader { id = SkillCommandID.Move };
        // Skill, sequence and index name the place of the command, and its data is kept under it.
        // The second call names the same place and gets that data, but a command of its own, so
        // two bodies can run it at the same time.
        factory.CreateSkillCommand(header, out var first, (SkillID)5, 1, 3, RecordOf(header.id), 0);
        factory.CreateSkillCommand(header, out var second, (SkillID)5, 1, 3, [], 0); // the bytes are not looked at again
        Assert.NotSame(first, second);
        Assert.Same(Assert.IsType<SkillCommand_Move>(first).data, Assert.IsType<SkillCommand_Move>(second).data);
        // The parts lie in separate bits: 3 from bit 0, 1 from bit 8, 2 from bit 24 and the skill
        // from bit 40. Swapped parts therefore give a different number.
        Assert.Equal((5ul << 40) + (2ul << 24) + (1ul << 8) + 3, SkillCommandDataManager.GetUniqueID((SkillID)5, 2, 1, 3));
    }

    [Fact]
    public void UnknownCommandOnlyWaits()
    {
        // There are no bytes to read, so the data of the waiting command has to come from the
        // factory itself.
        new SkillCommandFactory().CreateSkillCommand(new() { id = (SkillCommandID)17 }, out var command, 0, 0, 0, [], 0);
        Assert.NotNull(Assert.IsType<SkillCommand_Wait>(command).data);
    }

    private static byte[] RecordOf(SkillCommandID id) =>
        SkillRecords.commands[id].write((ISkillCommandData)Activator.CreateInstance(SkillRecords.commands[id].type)!);

    /// <summary>
    /// Up to three bytes at the end that do not fill a number are left out.
    /// </summary>
    private static int[] Ints(byte[] bytes) => [.. Enumerable.Range(0, bytes.Length / 4).Select(index => BitConverter.ToInt32(bytes, index * 4))];
}
