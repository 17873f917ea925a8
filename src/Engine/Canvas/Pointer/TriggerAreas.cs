namespace Engine;

/// <summary>Compares the trigger areas of all canvases once a frame.</summary>
internal sealed class TriggerAreas
{
    private readonly List<TriggerArea> m_areas = [];
    private readonly List<Rect> m_rects = [];
    private readonly List<Contact> m_contacts = [];
    private readonly List<Contact> m_found = [];

    public IReadOnlyList<TriggerArea> all => m_areas;

    public void Add(TriggerArea area) => m_areas.Add(area);
    public void Remove(TriggerArea area) => m_areas.Remove(area);

    /// <summary>Areas that nobody listens to only take part as the other one.</summary>
    public void Compare()
    {
        m_found.Clear();
        if (m_contacts.Count == 0 && !m_areas.Exists(static area => area.hasListeners))
            return;
        m_rects.Clear();
        foreach (var area in m_areas)
            m_rects.Add(area.screenRect);
        for (var i = 0; i < m_areas.Count; i++)
            if (m_areas[i].hasListeners)
                Find(i);
        m_found.Sort(static (a, b) => a.covered.CompareTo(b.covered));

        // Listeners may switch areas on and off, so nothing below reads the list of areas.
        for (var i = 0; i < m_contacts.Count; i++)
            if (!Contains(m_found, m_contacts[i]))
                m_contacts[i].area.SendExit(m_contacts[i].other);
        for (var i = 0; i < m_found.Count; i++)
            if (m_found[i].isStill && !Contains(m_contacts, m_found[i]))
                m_found[i].area.SendEnter(m_found[i].other);
        for (var i = 0; i < m_found.Count; i++)
            if (m_found[i].isStill)
                m_found[i].area.SendStay(m_found[i].other);

        m_contacts.Clear();
        m_contacts.AddRange(m_found);
    }

    private void Find(int index)
    {
        for (var i = 0; i < m_areas.Count; i++)
            if (i != index && m_rects[i].Overlaps(m_rects[index]))
                m_found.Add(new(m_areas[index], m_areas[i], m_rects[i].Cut(m_rects[index]).area));
    }

    private static bool Contains(List<Contact> contacts, Contact wanted)
    {
        foreach (var contact in contacts)
            if (contact.area == wanted.area && contact.other == wanted.other)
                return true;
        return false;
    }

    private readonly record struct Contact(TriggerArea area, TriggerArea other, float covered)
    {
        /// <summary>A listener before may have switched one of them off.</summary>
        public bool isStill => area.isActiveAndEnabled && other.isActiveAndEnabled;
    }
}
