namespace Kelvo.Save;

using System.Collections;
using System.Diagnostics.CodeAnalysis;

/// <summary>
/// Records under whole numbers. It is the hash table of the file format: a map that was read keeps its buckets and the
/// order of its slots, so that it is written back as it was.
/// </summary>
public sealed class RecordDictionary<T> : IReadOnlyDictionary<int, T> where T : class
{
    private const int NONE = -1;

    // The sizes to which a full table grows. They decide the bytes that are written.
    private static readonly int[] s_sizes =
    [
        3, 7, 11, 17, 23, 29, 37, 47, 59, 71, 89, 107, 131, 163, 197, 239, 293, 353, 431, 521, 631, 761, 919, 1103, 1327, 1597, 1931, 2333,
        2801, 3371, 4049, 4861, 5839, 7013, 8419, 10103, 12143, 14591, 17519, 21023, 25229, 30293, 36353, 43627, 52361, 62851, 75431, 90523,
        108631, 130363, 156437, 187751, 225307, 270371, 324449, 389357, 467237, 560689, 672827, 807403, 968897, 1162687, 1395263, 1674319,
        2009191, 2411033, 2893249, 3471899, 4166287, 4999559, 5999471, 7199369,
    ];

    private int[] m_buckets;
    private Slot[] m_slots;
    private int m_used; // slots in use, removed ones included
    private int m_live;
    private int m_free = NONE; // the slot removed last; its next is the one removed before
    private bool m_isStored; // came from a file, so its table goes on in the next one
    private bool m_isChanged; // since it came from there

    public RecordDictionary(int capacity = 0)
    {
        var size = capacity > 0 ? capacity : s_sizes[0];
        m_buckets = new int[size];
        m_slots = new Slot[size];
        Array.Fill(m_buckets, NONE);
    }

    private RecordDictionary(Table table)
    {
        (m_buckets, m_slots, m_used) = table;
        m_live = m_slots.Take(m_used).Count(slot => slot.hash != NONE);
        m_isStored = true;
    }

    internal readonly record struct Table(int[] buckets, Slot[] slots, int used);

    internal struct Slot
    {
        public int hash; // -1: removed
        public int next;
        public int key;
        public T? value;
    }

    public int Count => m_live;
    public IEnumerable<int> Keys => this.Select(entry => entry.Key);
    public IEnumerable<T> Values => this.Select(entry => entry.Value);

    public T this[int key]
    {
        get => TryGetValue(key, out var value) ? value : throw new KeyNotFoundException($"No {typeof(T).Name} is stored under {key}.");
        set
        {
            var slot = IndexOf(key);
            if (slot == NONE)
                Add(key, value);
            else
                m_slots[slot].value = value;
        }
    }

    public bool ContainsKey(int key) => IndexOf(key) != NONE;

    public bool TryGetValue(int key, [MaybeNullWhen(false)] out T value)
    {
        var slot = IndexOf(key);
        value = slot == NONE ? null : m_slots[slot].value;
        return slot != NONE;
    }

    public T? Find(int key) => TryGetValue(key, out var value) ? value : null;

    /// <summary>An error if something is stored under the key already.</summary>
    public void Add(int key, T value)
    {
        if (ContainsKey(key))
            throw new ArgumentException($"A {typeof(T).Name} is already stored under {key}. Remove or replace it.", nameof(key));

        int slot;
        if (m_free != NONE)
        {
            slot = m_free;
            m_free = m_slots[slot].next;
        }
        else
        {
            if (m_used == m_slots.Length)
                Resize(s_sizes.First(size => size >= m_used * 2L));
            slot = m_used++;
        }

        m_slots[slot] = new() { hash = key & int.MaxValue, key = key, value = value };
        Link(slot);
        m_live++;
        m_isChanged = true;
    }

    public bool Remove(int key)
    {
        var slot = IndexOf(key);
        if (slot == NONE)
            return false;

        ref var from = ref m_buckets[m_slots[slot].hash % m_buckets.Length];
        while (from != slot)
            from = ref m_slots[from].next;
        from = m_slots[slot].next;
        m_slots[slot] = new() { hash = NONE, next = m_free };
        m_free = slot;
        m_live--;
        m_isChanged = true;
        return true;
    }

    /// <summary>A new map of the other entries, in their order and under the same keys.</summary>
    public RecordDictionary<T> Without(int key) => Copy(this.Where(entry => entry.Key != key), Count);

    public Enumerator GetEnumerator() => new(this);
    IEnumerator<KeyValuePair<int, T>> IEnumerable<KeyValuePair<int, T>>.GetEnumerator() => GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>The table to write: of a map that came from a file the same one, otherwise one as small as it can be.</summary>
    internal Table ToTable()
    {
        if (!m_isStored)
        {
            var copy = Copy(this, Count);
            return new(copy.m_buckets, copy.m_slots, copy.m_used);
        }
        if (m_isChanged && m_live < m_used)
            Resize(m_used);
        return new(m_buckets, m_slots, m_used);
    }

    /// <summary>Null if the table is damaged.</summary>
    internal static RecordDictionary<T>? FromTable(Table table)
    {
        var (buckets, slots, used) = table;
        if (slots.Length == 0 || buckets.Length != slots.Length || used < 0 || used > slots.Length)
            return null;

        var keys = new HashSet<int>();
        foreach (var slot in slots.AsSpan(0, used))
            if (slot.hash != NONE && (slot.hash != (slot.key & int.MaxValue) || slot.value == null || !keys.Add(slot.key)))
                return null;

        // Every entry has to be found exactly once on the way through all chains.
        var found = 0;
        for (var bucket = 0; bucket < buckets.Length; bucket++)
            for (var i = buckets[bucket]; i != NONE; i = slots[i].next)
                if (i < 0 || i >= used || slots[i].hash == NONE || slots[i].hash % buckets.Length != bucket || ++found > keys.Count)
                    return null;
        return found == keys.Count ? new(table) : null;
    }

    private static RecordDictionary<T> Copy(IEnumerable<KeyValuePair<int, T>> entries, int capacity)
    {
        var copy = new RecordDictionary<T>(capacity);
        foreach (var (key, value) in entries)
            copy.Add(key, value);
        return copy;
    }

    private int IndexOf(int key)
    {
        var hash = key & int.MaxValue;
        for (var slot = m_buckets[hash % m_buckets.Length]; slot != NONE; slot = m_slots[slot].next)
            if (m_slots[slot].key == key)
                return slot;
        return NONE;
    }

    private void Link(int slot)
    {
        ref var bucket = ref m_buckets[m_slots[slot].hash % m_buckets.Length];
        m_slots[slot].next = bucket;
        bucket = slot;
    }

    private void Resize(int size)
    {
        Array.Resize(ref m_slots, size);
        m_buckets = new int[size];
        Array.Fill(m_buckets, NONE);
        for (var slot = 0; slot < m_used; slot++)
            if (m_slots[slot].hash != NONE)
                Link(slot);
    }

    /// <summary>Goes through the slots in their order. Changing the map meanwhile is allowed; removed entries are passed over.</summary>
    public struct Enumerator(RecordDictionary<T> map) : IEnumerator<KeyValuePair<int, T>>
    {
        private int m_slot = -1;

        public readonly KeyValuePair<int, T> Current => new(map.m_slots[m_slot].key, map.m_slots[m_slot].value!);
        readonly object IEnumerator.Current => Current;

        public bool MoveNext()
        {
            while (++m_slot < map.m_used)
                if (map.m_slots[m_slot].hash != NONE)
                    return true;
            return false;
        }

        public void Reset() => m_slot = -1;
        public readonly void Dispose() { }
    }
}
