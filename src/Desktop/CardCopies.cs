namespace Desktop;

using System.Runtime.CompilerServices;
using Engine;

/// <summary>
/// What the graphics card keeps for things of the game, for as long as these live and are not destroyed. It keeps none of them
/// alive itself.
/// </summary>
internal sealed class CardCopies<TThing, TCopy>(Func<TThing, TCopy> create, Action<TCopy> free) where TThing : class where TCopy : class
{
    private const int SWEEP_FRAMES = 60;

    private readonly ConditionalWeakTable<TThing, TCopy> m_byThing = [];
    private readonly List<Entry> m_entries = [];
    private int m_frame;

    private readonly record struct Entry(WeakReference<TThing> thing, WeakReference<Asset> owner, TCopy copy)
    {
        public bool isNeeded => thing.TryGetTarget(out _) && owner.TryGetTarget(out var asset) && !asset.isDestroyed;
    }

    public int count => m_entries.Count;

    /// <param name="owner">The asset that the thing belongs to, or is.</param>
    public TCopy Get(TThing thing, Asset owner)
    {
        if (m_byThing.TryGetValue(thing, out var known))
            return known;
        var copy = create(thing);
        m_byThing.Add(thing, copy);
        m_entries.Add(new(new(thing), new(owner), copy));
        return copy;
    }

    /// <summary>All are made anew when they are needed next.</summary>
    public void Clear()
    {
        m_entries.ForEach(entry => free(entry.copy));
        m_entries.Clear();
        m_byThing.Clear();
    }

    /// <summary>To be called in each frame; every now and then it frees what nobody needs any more.</summary>
    public void Sweep()
    {
        if (++m_frame % SWEEP_FRAMES != 0)
            return;
        for (var i = m_entries.Count - 1; i >= 0; i--)
        {
            var entry = m_entries[i];
            if (entry.isNeeded)
                continue;
            m_entries.RemoveAt(i);
            if (entry.thing.TryGetTarget(out var thing))
                m_byThing.Remove(thing);
            free(entry.copy);
        }
    }
}
