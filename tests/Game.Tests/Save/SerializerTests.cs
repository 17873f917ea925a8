/*
 * Checks the binary form of a save: the words that are written, what reading gives back, and that
 * broken bytes are refused. The small records at the end share key 0, so the bytes of one can be
 * read as another, as happens between an older and a newer version of the game; Holder puts a
 * value of any type under that key. Some tests damage bytes at fixed offsets, which can be looked
 * up in layouts: whoever changes the format has to move them too.
 */
namespace Kelvo.Save;

using System.Buffers.Binary;
using Xunit;

public sealed class SerializerTests
{
    /// <summary>
    /// A record starts with its size in bytes, its highest key and an offset for each key from 0
    /// on, counted from the record's start; 0 marks a key it lacks. Gap takes 36 bytes, its highest
    /// key is 3, key 0 lies at 24 and key 1 is missing. A null record is -1. Arrays and strings
    /// start with a count, which for "ab€" is 5 bytes of UTF-8. Lists have a size, a count and
    /// offsets from their own start; a union has its size and kind before the record. An empty
    /// table still holds 3 buckets and 3 unused slots.
    /// </summary>
    public static TheoryData<object, int[]> layouts => new()
    {
        { new Gap { first = 5, third = 7, forth = 8 }, [36, 3, 24, 0, 28, 32, 5, 7, 8] },
        { new Holder<Toy?>(), [16, 0, 12, -1] },
        { new Holder<int[]> { value = [3, 4] }, [24, 0, 12, 2, 3, 4] },
        { new Holder<char[]> { value = ['a', 'b'] }, [20, 0, 12, 2, 'a' | 'b' << 16] },
        { new Holder<string?> { value = "ab€" }, [21, 0, 12, 5, 'a' | 'b' << 8 | 0xE2 << 16 | 0x82 << 24, 0xAC] },
        { new Holder<List<Toy?>> { value = [new() { size = 6 }, null] }, [48, 0, 12, 36, 2, 16, 32, 16, 0, 12, 6, -1] },
        { new Holder<List<Toy?>> { value = [] }, [20, 0, 12, 8, 0] },
        { new Holder<Shape> { value = new Square { side = 9 } }, [36, 0, 12, 24, (int)Shape.Kind.Square, 16, 0, 12, 9] },
        {
            new Holder<RecordDictionary<Toy>> { value = new() { { 4, new() { size = 1 } }, { 6, new() { size = 2 } } } },
            [
                104, 0, 12, 92, 2, // the record; the table's size and slots in use
                2, 1, -1, // buckets: 4 and 6 are both even, the newer one comes first
                72, 2, 16, 44, // slots, each: hash, next, key, record
                4, -1, 4, 16, 0, 12, 1,
                6, 0, 6, 16, 0, 12, 2,
            ]
        },
        {
            new Holder<RecordDictionary<Toy>> { value = [] },
            [104, 0, 12, 92, 0, 3, -1, -1, -1, 68, 3, 20, 36, 52, 0, 0, 0, -1, 0, 0, 0, -1, 0, 0, 0, -1]
        },
    };

    [Theory, MemberData(nameof(layouts))]
    public void ValuesAreLaidOutAsFilesHoldThem(object record, int[] expected)
    {
        // The type is known only at run time, so the generic method is closed by reflection. The
        // lookup goes by name alone and would throw if Serialize got a public overload.
        var bytes = (byte[])typeof(Serializer).GetMethod(nameof(Serializer.Serialize))!.MakeGenericMethod(record.GetType()).Invoke(null, [record])!;
        // A string may end in the middle of a word: the 21 bytes of "ab€" are filled up with zeros
        // to 24, as Ints needs whole words.
        Array.Resize(ref bytes, expected.Length * 4);
        Assert.Equal(expected, Ints(bytes));
    }

    [Fact] // Finds a key that is given twice, a kind of a union that has none of its own, a type that cannot be stored.
    public void EveryStoredTypeOfTheGameCanBeWritten()
    {
        // Unions count even though they are abstract; other types count if they can be created and
        // have at least one property with a key.
        foreach (var type in typeof(Serializer).Assembly.GetTypes())
            if (type.IsDefined(typeof(UnionAttribute), inherit: false) || !type.IsAbstract && type.GetProperties().Any(static property => property.IsDefined(typeof(KeyAttribute), inherit: false)))
                Serializer.Prepare(type);
    }

    [Fact]
    public void RecordOfAnotherVersionIsReadAndWrittenBackAsItWas()
    {
        var newer = Serializer.Serialize(new Gap { first = 5, third = 7, forth = 8 });
        var toy = Serializer.Deserialize<Toy>(newer)!;
        Assert.Equal(5, toy.size);
        // Toy knows nothing of keys 2 and 3, yet they come back: a record that nobody has changed
        // is written with the bytes it was read from.
        Assert.Equal(newer, Serializer.Serialize(toy));
        toy.size = 6;
        // One change, and the record is written anew with its own keys only: 16 bytes instead of
        // 36, without the 7 and the 8.
        Assert.Equal([16, 0, 12, 6], Ints(Serializer.Serialize(toy)));

        var older = Serializer.Serialize(new Toy { size = 5 });
        var gap = Serializer.Deserialize<Gap>(older)!;
        Assert.Equal((5, 0), (gap.first, gap.forth)); // not the 40 that a new record has
        // The same in the other direction: the 16 bytes don't grow to the 36 of a Gap as long as
        // nothing is set.
        Assert.Equal(older, Serializer.Serialize(gap));
    }

    [Fact]
    public void WhatAnOlderSaveLacksIsThatOfANewGame()
    {
        using var session = Session.Begin();
        var (old, fresh) = (SaveFixture.Used(), SaveFixture.New());
        // Only keys 0 and 8 of the root are there, and in misc only the tickets.
        var bytes = Serializer.Serialize(new OldRoot { characterStorage = old.characterStorage, misc = new() { fsGiftTicketNum = 30 } });

        // With mustBeComplete, gaps are filled as in a new game on both levels: battleData is
        // missing from the root and useSkillIDFlags from misc, while the 30 tickets stay.
        var root = Serializer.Deserialize<SerializeData>(bytes, mustBeComplete: true)!;
        Assert.Equal("Toy 1", root.characterStorage.GetData(1)!.GetName());
        Assert.Equal(30, root.misc.fsGiftTicketNum);
        Assert.Equal(fresh.misc.useSkillIDFlags, root.misc.useSkillIDFlags);
        Assert.Equal(Serializer.Serialize(fresh.battleData), Serializer.Serialize(root.battleData));

        // The completed root is written and read once more, to see that filling the gaps didn't
        // cost the stored values.
        root = Serializer.Deserialize<SerializeData>(Serializer.Serialize(root), mustBeComplete: true)!;
        Assert.Equal(30, root.misc.fsGiftTicketNum);
    }

    [Fact]
    public void SaveThatIsReadGivesBackItsBytes()
    {
        using var session = Session.Begin();
        var bytes = Serializer.Serialize(SaveFixture.Used());
        var root = Serializer.Deserialize<SerializeData>(bytes, mustBeComplete: true)!;
        Assert.Equal(bytes, Serializer.Serialize(root));

        root.characterStorage.Remove(1);
        // The new creature gets the place that was freed. Reading it back as "Toy 9" shows that a
        // change deep in the root isn't hidden by the bytes it was read from.
        Assert.Equal(1, root.characterStorage.Add(SaveFixture.Creature(9)));
        root = Serializer.Deserialize<SerializeData>(Serializer.Serialize(root), mustBeComplete: true)!;
        Assert.Equal("Toy 9", root.characterStorage.GetData(1)!.GetName());
    }

    [Fact]
    public void StoredTableKeepsItsOrderAndGrowsLikeTheFormat()
    {
        // Begins with a table that has been read, so it starts out with the 3 buckets that an
        // empty one is stored with.
        var table = Reload(new RecordDictionary<Toy>());
        // The table grows when an entry finds no free slot: the 4th makes it 7 buckets, the 8th 17
        // and the 18th 37.
        int[] expected = [3, 3, 3, 7, 7, 7, 7, 17, 17, 17, 17, 17, 17, 17, 17, 17, 17, 37];
        for (var i = 0; i < expected.Length; i++)
        {
            table.Add(i * 3, new() { size = i });
            Assert.Equal(expected[i], table.ToTable().buckets.Length);
        }

        table.Remove(6);
        table.Remove(3);
        table = Reload(table);
        Assert.Equal(expected.Length, table.ToTable().buckets.Length); // as many as slots are in use, the removed ones included
        Assert.Equal(16, table.Count);
        Assert.False(table.ContainsKey(3));

        table = Reload(table);
        table.Add(3, new());
        Assert.Equal(3, table.Keys.Last()); // the places of removed entries are lost by reading
        // Keys 0 to 51 in steps of 3, without 6, which was removed and not added again. They are
        // sorted because 3 now stands at the end.
        Assert.Equal(Enumerable.Range(0, 18).Where(i => i != 2).Select(i => i * 3), table.Keys.Order());
    }

    [Fact]
    public void DamagedBytesAreRefusedByName()
    {
        using var session = Session.Begin();
        var bytes = Serializer.Serialize(SaveFixture.Used());
        // Every length up to 300 is tried, where a cut hits the offsets of the root, then every
        // 97th to save time. No beginning of a save may pass for a whole one.
        for (var length = 0; length < bytes.Length; length += length < 300 ? 1 : 97)
            Assert.Throws<InvalidDataException>(() => Serializer.Deserialize<SerializeData>(bytes.AsSpan(0, length)));

        // The fixed seed makes a failure repeatable.
        Rng.Seed(1);
        for (var i = 0; i < 3000; i++)
        {
            var damaged = (byte[])bytes.Clone();
            // Every other round aims at the first 200 bytes, where a wrong byte is likelier to hit
            // a size or an offset than a plain value.
            damaged[Rng.Range(0, i % 2 == 0 ? 200 : bytes.Length)] = (byte)Rng.Range(0, 256);
            try
            {
                // Both ends are fine: a changed number may still be readable, and anything else
                // has to be refused with InvalidDataException. Another exception fails the test.
                Serializer.Deserialize<SerializeData>(damaged, mustBeComplete: true);
            }
            catch (InvalidDataException)
            {
            }
        }
    }

    [Fact]
    public void EntriesThatOverlapAreRefused()
    {
        var bytes = Serializer.Serialize(new Holder<List<Toy?>> { value = [new(), new()] });
        // The untouched bytes are read first, so the refusal below can only come from the offset,
        // which changes from 32 to 16.
        Serializer.Deserialize<Holder<List<Toy?>>>(bytes);
        BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(24), 16); // the second entry lies where the first does
        Assert.Throws<InvalidDataException>(() => Serializer.Deserialize<Holder<List<Toy?>>>(bytes));
    }

    [Fact]
    public void TableWithALoopIsRefused()
    {
        var bytes = Serializer.Serialize(new Holder<RecordDictionary<Toy>> { value = new() { { 4, new() }, { 6, new() } } });
        // Byte 52 is the link of slot 0, -1 until now. The bucket leads to slot 1, that one to
        // slot 0, and now back to 1: a search for an even key that isn't there would never end.
        BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(52), 1); // from the older slot back to the newer
        Assert.Throws<InvalidDataException>(() => Serializer.Deserialize<Holder<RecordDictionary<Toy>>>(bytes));
    }

    /// <summary>
    /// Gives back a new table made from the bytes of the given one, and checks on the way that
    /// reading and writing again changes none of them.
    /// </summary>
    private static RecordDictionary<Toy> Reload(RecordDictionary<Toy> table)
    {
        var bytes = Serializer.Serialize(new Holder<RecordDictionary<Toy>> { value = table });
        var holder = Serializer.Deserialize<Holder<RecordDictionary<Toy>>>(bytes)!;
        Assert.Equal(bytes, Serializer.Serialize(holder));
        return holder.value;
    }

    /// <summary>
    /// The length must be a multiple of 4; a shorter last chunk would make BitConverter throw.
    /// </summary>
    private static int[] Ints(byte[] bytes) => [.. bytes.Chunk(4).Select(four => BitConverter.ToInt32(four))];

    /// <summary>
    /// Its keys have to match those of SerializeData, since the bytes carry keys and no names.
    /// </summary>
    public sealed class OldRoot
    {
        [Key(0)] public required CharacterStorage characterStorage { get; init; }
        [Key(8)] public required OldMisc misc { get; init; }
    }

    public sealed class OldMisc
    {
        [Key(1)] public int fsGiftTicketNum { get; set; }
    }

    public sealed class Toy
    {
        [Key(0)] public int size { get; set; }
    }

    /// <summary>
    /// Key 1 is left out on purpose, to get a 0 among the offsets. The 40 tells a value that a new
    /// record starts with from one that was missing in the bytes.
    /// </summary>
    public sealed class Gap
    {
        [Key(0)] public int first { get; init; }
        [Key(2)] public int third { get; init; }
        [Key(3)] public int forth { get; init; } = 40;
    }

    public sealed class Holder<T>
    {
        [Key(0)] public T value { get; set; } = default!;
    }

    /// <summary>
    /// The kind is written in front of the record and tells the reader which class to create.
    /// </summary>
    [Union(nameof(kind))]
    public abstract class Shape
    {
        public enum Kind { Circle, Square }

        public abstract Kind kind { get; }
    }

    public sealed class Circle : Shape
    {
        public override Kind kind => Kind.Circle;
    }

    public sealed class Square : Shape
    {
        public override Kind kind => Kind.Square;
        [Key(0)] public int side { get; set; }
    }
}
