namespace Engine;

/// <summary>Compares the trigger areas of all canvases once a frame.</summary>
internal static class TriggerAreas
{
    private static readonly List<TriggerArea> s_areas = [];
    private static readonly List<Rect> s_rects = [];
    private static readonly List<Contact> s_contacts = [];
    private static readonly List<Contact> s_found = [];

    public static IReadOnlyList<TriggerArea> all => s_areas;

    public static void Add(TriggerArea area) => s_areas.Add(area);
    public static void Remove(TriggerArea area) => s_areas.Remove(area);

    /// <summary>Areas that nobody listens to only take part as the other one.</summary>
    public static void Compare()
    {
        s_found.Clear();
        if (s_contacts.Count == 0 && !s_areas.Exists(static area => area.hasListeners))
            return;
        s_rects.Clear();
        foreach (var area in s_areas)
            s_rects.Add(area.screenRect);
        for (var i = 0; i < s_areas.Count; i++)
            if (s_areas[i].hasListeners)
                Find(i);
        s_found.Sort(static (a, b) => a.covered.CompareTo(b.covered));

        // Listeners may switch areas on and off, so nothing below reads the list of areas.
        for (var i = 0; i < s_contacts.Count; i++)
            if (!Contains(s_found, s_contacts[i]))
                s_contacts[i].area.SendExit(s_contacts[i].other);
        for (var i = 0; i < s_found.Count; i++)
            if (s_found[i].isStill && !Contains(s_contacts, s_found[i]))
                s_found[i].area.SendEnter(s_found[i].other);
        for (var i = 0; i < s_found.Count; i++)
            if (s_found[i].isStill)
                s_found[i].area.SendStay(s_found[i].other);

        s_contacts.Clear();
        s_contacts.AddRange(s_found);
    }

    public static void Reset()
    {
        s_areas.Clear();
        s_contacts.Clear();
    }

    private static void Find(int index)
    {
        for (var i = 0; i < s_areas.Count; i++)
            if (i != index && s_rects[i].Overlaps(s_rects[index]))
                s_found.Add(new(s_areas[index], s_areas[i], s_rects[i].Cut(s_rects[index]).area));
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
