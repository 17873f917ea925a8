namespace Kelvo.Save;

using System.Collections;
using System.Reflection;

/// <summary>A record: the values of its keys, found through a table of their offsets. An offset of 0 stands for no value.</summary>
internal sealed class ObjectFormatter<T> : Formatter<T?> where T : class, new()
{
    // Makes a record what it is in a new game; null for records that need nothing for it.
    private static readonly Action<T>? s_format = typeof(T).GetMethod("Format", Type.EmptyTypes)?.CreateDelegate<Action<T>>();

    private readonly Field[] m_fields; // by key, null for a gap

    public ObjectFormatter()
    {
        var nullability = new NullabilityInfoContext();
        var fields = new SortedList<int, Field>();
        foreach (var property in typeof(T).GetProperties(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic))
            if (property.GetCustomAttribute<KeyAttribute>() is { } key && !fields.TryAdd(key.key, CreateField(property, key, nullability.Create(property))))
                throw new InvalidOperationException($"{typeof(T)}: key {key.key} is given twice, the second time to {property.Name}. Give it a key of its own.");
        m_fields = new Field[fields.Count == 0 ? 0 : fields.Keys[^1] + 1];
        foreach (var (key, field) in fields)
            m_fields[key] = field;
    }

    public override void Write(RecordWriter writer, T? value)
    {
        if (value == null)
        {
            writer.Write(-1);
            return;
        }
        var start = writer.ReserveOffsets(2 + m_fields.Length);
        for (var key = 0; key < m_fields.Length; key++)
        {
            if (m_fields[key] is not { } field)
                continue;
            writer.WriteAt(start + 8 + key * 4, writer.position - start);
            field.Write(writer, value);
        }
        writer.WriteAt(start, writer.position - start);
        writer.WriteAt(start + 4, m_fields.Length - 1);
    }

    public override T? Read(ref RecordReader reader)
    {
        if (reader.EnterPart() is not { } part)
            return null;
        var lastKey = reader.Read<int>();
        if (lastKey < -1 || lastKey >= (part.end - reader.position) / 4)
            throw reader.Damaged($"{lastKey} cannot be the last key of a {typeof(T).Name}");
        var offsets = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, int>(reader.Take((lastKey + 1) * 4));
        reader.isUnusual |= lastKey != m_fields.Length - 1;

        var value = new T();
        T? newGame = null;
        for (var key = 0; key < m_fields.Length; key++)
        {
            if (m_fields[key] is not { } field)
                continue;
            if (key < offsets.Length && offsets[key] != 0)
            {
                reader.GoTo(part, offsets[key]);
                field.Read(ref reader, value);
            }
            else
            {
                reader.isUnusual = true;
                field.Reset(value);
                // An older version of the game did not know it yet, and the game relies on having it.
                if (reader.mustBeComplete)
                    field.Take(newGame ??= CreateNew(), value);
            }
            if (reader.mustBeComplete && field.FindFault(value) is { } fault)
                throw reader.Damaged(fault);
        }
        reader.LeavePart(part);
        if (reader.mustBeComplete && (value as ICheckedRecord)?.FindFault() is { } broken)
            throw reader.Damaged(broken);
        return value;
    }

    private static T CreateNew()
    {
        var record = new T();
        s_format?.Invoke(record);
        return record;
    }

    // PERF: enums are stored as their numbers, so all of them share the code for those: each form of it is compiled while the game starts.
    private static Field CreateField(PropertyInfo property, KeyAttribute key, NullabilityInfo nullability) =>
        (Field)Activator.CreateInstance(typeof(Field<>).MakeGenericType(typeof(T), property.PropertyType.IsEnum ? Enum.GetUnderlyingType(property.PropertyType) : property.PropertyType), property, key, nullability)!;

    private abstract class Field
    {
        public abstract void Write(RecordWriter writer, T record);
        public abstract void Read(ref RecordReader reader, T record);

        /// <summary>For a record that lacks the key: numbers become 0, everything else stays as a new record has it.</summary>
        public abstract void Reset(T record);

        /// <summary>Records, lists and texts only: a number that is missing is 0.</summary>
        public abstract void Take(T source, T record);

        public abstract string? FindFault(T record);
    }

    private sealed class Field<TValue>(PropertyInfo property, KeyAttribute key, NullabilityInfo nullability) : Field
    {
        private readonly Formatter<TValue> m_formatter = Formatter.Create<TValue>(nullability);
        private readonly Func<T, TValue> m_get = property.GetGetMethod(true)!.CreateDelegate<Func<T, TValue>>();
        private readonly Action<T, TValue> m_set = property.GetSetMethod(true)!.CreateDelegate<Action<T, TValue>>();
        private readonly bool m_mayBeNull = nullability.ReadState != NullabilityState.NotNull;

        public override void Write(RecordWriter writer, T record) => m_formatter.Write(writer, m_get(record));
        public override void Read(ref RecordReader reader, T record) => m_set(record, m_formatter.Read(ref reader));

        public override void Reset(T record)
        {
            if (typeof(TValue).IsValueType)
                m_set(record, default!);
        }

        public override void Take(T source, T record)
        {
            if (!typeof(TValue).IsValueType)
                m_set(record, m_get(source));
        }

        public override string? FindFault(T record)
        {
            if (typeof(TValue).IsValueType)
                return null;
            return m_get(record) switch
            {
                null => m_mayBeNull ? null : $"{typeof(T).Name}.{property.Name} is missing",
                ICollection list when key.length != 0 && list.Count != key.length =>
                    $"{typeof(T).Name}.{property.Name} has {list.Count} entries instead of {key.length}",
                _ => null,
            };
        }
    }
}
