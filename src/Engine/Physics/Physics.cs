namespace Engine;

using System.Numerics;

public readonly record struct RayHit(Collider collider, Vector3 point, float distance);

/// <summary>Contacts between volumes, once per fixed step, and rays.</summary>
public static class Physics
{
    public const int ALL_LAYERS = -1;

    private static readonly List<Collider> s_colliders = [];
    private static readonly List<Body> s_bodies = [];
    private static readonly Dictionary<(Collider, Collider), int> s_contacts = [];
    private static readonly List<(Collider one, Collider other, bool isNew)> s_touching = [];
    private static readonly List<(Collider, Collider)> s_ended = [];
    private static readonly List<(Collider, Collider)> s_left = [];
    private static readonly int[] s_meetings = new int[32];
    private static int s_step;
    private static float s_rest;

    /// <summary>Has volumes on two layers report each other. At the start no layer meets another.</summary>
    public static void SetMeets(int layer, int otherLayer, bool meets = true)
    {
        Set(layer, otherLayer);
        Set(otherLayer, layer);

        void Set(int one, int other) => s_meetings[one] = meets ? s_meetings[one] | 1 << other : s_meetings[one] & ~(1 << other);
    }

    /// <summary>The nearest volume on the way. Rays hit all volumes that are switched on, on the layers of the mask.</summary>
    public static bool Raycast(Vector3 origin, Vector3 direction, float maxDistance, int layerMask, out RayHit hit)
    {
        hit = default;
        if (direction == Vector3.Zero)
            return false;
        direction = Vector3.Normalize(direction);
        var nearest = maxDistance;
        foreach (var collider in s_colliders)
        {
            if ((layerMask & 1 << collider.sceneObject.layer) == 0 || !collider.TryHit(origin, direction, out var distance) || distance > nearest)
                continue;
            nearest = distance;
            hit = new(collider, origin + direction * distance, distance);
        }
        return hit.collider != null;
    }

    internal static void Add(Collider collider) => s_colliders.Add(collider);

    internal static void Remove(Collider collider)
    {
        s_colliders.Remove(collider);
        foreach (var pair in s_contacts.Keys)
            if (pair.Item1 == collider || pair.Item2 == collider)
                s_ended.Add(pair);
        foreach (var pair in s_ended)
            s_contacts.Remove(pair);
        s_ended.Clear();
    }

    internal static void Add(Body body) => s_bodies.Add(body);
    internal static void Remove(Body body) => s_bodies.Remove(body);

    /// <summary>As many fixed steps as fit into the game time that has passed.</summary>
    internal static void Advance()
    {
        for (s_rest += Time.delta; s_rest >= Time.FIXED_DELTA - 1e-6f; s_rest -= Time.FIXED_DELTA)
        {
            for (var i = 0; i < s_bodies.Count; i++)
                s_bodies[i].Move();
            FindContacts();
            ReportContacts();
        }
    }

    private static void FindContacts()
    {
        s_step++;
        s_touching.Clear();
        for (var i = 0; i < s_colliders.Count; i++)
        {
            var one = s_colliders[i];
            var meetings = s_meetings[one.sceneObject.layer];
            if (meetings == 0)
                continue;
            for (var j = i + 1; j < s_colliders.Count; j++)
            {
                var other = s_colliders[j];
                if ((meetings & 1 << other.sceneObject.layer) == 0 || one.sceneObject == other.sceneObject || !one.Touches(other))
                    continue;
                ref var step = ref System.Runtime.InteropServices.CollectionsMarshal.GetValueRefOrAddDefault(s_contacts, (one, other), out var wasThere);
                step = s_step;
                s_touching.Add((one, other, !wasThere));
            }
        }
    }

    /// <summary>Ends first, then beginnings and goings-on. Who is switched off by a report gets no more.</summary>
    private static void ReportContacts()
    {
        foreach (var (pair, step) in s_contacts)
            if (step != s_step)
                s_ended.Add(pair);
        // A report can switch volumes off, which uses the first list.
        s_left.AddRange(s_ended);
        s_ended.Clear();
        foreach (var pair in s_left)
            s_contacts.Remove(pair);
        foreach (var (one, other) in s_left)
            Report(one, other, static (a, b) => a.ReportLeft(b));
        s_left.Clear();
        for (var i = 0; i < s_touching.Count; i++)
        {
            var (one, other, isNew) = s_touching[i];
            if (isNew)
                Report(one, other, static (a, b) => a.ReportEntered(b));
            Report(one, other, static (a, b) => a.ReportStayed(b));
        }
    }

    private static void Report(Collider one, Collider other, Action<Collider, Collider> report)
    {
        if (one.isActiveAndEnabled && other.isActiveAndEnabled)
            report(one, other);
        if (one.isActiveAndEnabled && other.isActiveAndEnabled)
            report(other, one);
    }

    internal static void Reset()
    {
        s_colliders.Clear();
        s_bodies.Clear();
        s_contacts.Clear();
        s_touching.Clear();
        s_left.Clear();
        Array.Clear(s_meetings);
        s_rest = 0;
    }
}
