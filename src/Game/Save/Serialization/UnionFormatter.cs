/*
 * Stores a value of an abstract type so that reading can tell which concrete type to build. The
 * constructor scans the type's assembly once and maps each kind number to a case that wraps the
 * formatter of one concrete type. Write and Read then only look up that map: Write by the number
 * the value itself reports, Read by the number found in the bytes. Both frame the data as a part
 * that starts with its own size, or with -1 for null.
 */
namespace Kelvo.Save;

using System.Reflection;
using System.Runtime.CompilerServices;

/// <summary>A record of one of several kinds: the kind, then the record.</summary>
internal sealed class UnionFormatter<T> : Formatter<T?> where T : class
{
    private readonly Dictionary<int, Case> m_cases = [];
    private readonly Func<T, int> m_kind;

    public UnionFormatter()
    {
        var name = typeof(T).GetCustomAttribute<UnionAttribute>()!.kind;
        var kind = typeof(T).GetProperty(name) ?? throw new InvalidOperationException($"{typeof(T)} has no property {name} that tells its kinds apart.");
        // The property's enum type is known only at run time, so ReadKind is closed over it by
        // reflection once; later calls go through the delegate it returns.
        m_kind = (Func<T, int>)typeof(UnionFormatter<T>).GetMethod(nameof(ReadKind), BindingFlags.Static | BindingFlags.NonPublic)!
            .MakeGenericMethod(kind.PropertyType).Invoke(null, [kind])!;
        foreach (var type in typeof(T).Assembly.GetTypes())
        {
            if (type.IsAbstract || !type.IsAssignableTo(typeof(T)) || type.GetConstructor([]) == null)
                continue;
            // A throwaway instance is asked for its kind, so the property must give the right
            // value straight after the parameterless constructor.
            var key = m_kind((T)Activator.CreateInstance(type)!);
            // Case is nested in a generic type, so its open form takes two arguments: the outer T
            // first, then the record.
            if (!m_cases.TryAdd(key, (Case)Activator.CreateInstance(typeof(Case<>).MakeGenericType(typeof(T), type))!))
                throw new InvalidOperationException($"{type} has the same {name} as another kind of {typeof(T)}: {key}. Give it one of its own.");
        }
    }

    public override void Write(RecordWriter writer, T? value)
    {
        if (value == null)
        {
            writer.Write(-1);
            return;
        }
        var kind = m_kind(value);
        if (!m_cases.TryGetValue(kind, out var record))
            throw new InvalidOperationException($"{value.GetType()} cannot be stored: {kind} is no kind of {typeof(T)}.");
        // The size is known only after the record is written, so a 0 holds its place and is
        // overwritten at the end. It counts itself and the kind: a record of 20 bytes gives 4 + 4
        // + 20 = 28, which is how EnterPart measures a part.
        var start = writer.position;
        writer.Write(0);
        writer.Write(kind);
        record.Write(writer, value);
        writer.WriteAt(start, writer.position - start);
    }

    public override T? Read(ref RecordReader reader)
    {
        if (reader.EnterPart() is not { } part)
            return null;
        var kind = reader.Read<int>();
        if (!m_cases.TryGetValue(kind, out var record))
            throw reader.Damaged($"{kind} is no kind of {typeof(T).Name}");
        var value = record.Read(ref reader);
        // Moves to the announced end even if the record's formatter stopped earlier, and restores
        // the outer limit for whatever follows.
        reader.LeavePart(part);
        return value;
    }

    private static Func<T, int> ReadKind<TKind>(PropertyInfo kind) where TKind : unmanaged, Enum
    {
        var get = kind.GetMethod!.CreateDelegate<Func<T, TKind>>();
        return value =>
        {
            var kind = get(value);
            return Unsafe.As<TKind, int>(ref kind);
        };
    }

    /// <summary>
    /// Hides the concrete record type, so that cases of different types fit into one dictionary.
    /// </summary>
    private abstract class Case
    {
        public abstract void Write(RecordWriter writer, T value);
        public abstract T? Read(ref RecordReader reader);
    }

    private sealed class Case<TRecord> : Case where TRecord : class, T, new()
    {
        private readonly ObjectFormatter<TRecord> m_record = new();

        public override void Write(RecordWriter writer, T value) => m_record.Write(writer, (TRecord)value);
        public override T? Read(ref RecordReader reader) => m_record.Read(ref reader);
    }
}
