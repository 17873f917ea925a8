namespace Engine;

using System.Numerics;

public readonly record struct RayHit(Collider collider, Vector3 point, float distance);

/// <summary>Contacts between volumes, once per fixed step, and rays.</summary>
public static class Physics
{
    public const int ALL_LAYERS = -1;

    private sealed class State
    {
        public readonly List<Collider> colliders = [];
        public readonly List<Body> bodies = [];
        public readonly Dictionary<(Collider, Collider), int> contacts = [];
        public readonly List<(Collider one, Collider other, bool isNew)> touching = [];
        public readonly List<(Collider, Collider)> ended = [];
        public readonly List<(Collider, Collider)> left = [];
        public readonly int[] meetings = new int[32];
        public int step;
        public float rest;
    }

    private static State state => Session.Get<State>();

    /// <summary>Has volumes on two layers report each other. At the start no layer meets another.</summary>
    public static void SetMeets(int layer, int otherLayer, bool meets = true)
    {
        var meetings = state.meetings;
        Set(layer, otherLayer);
        Set(otherLayer, layer);

        void Set(int one, int other) => meetings[one] = meets ? meetings[one] | 1 << other : meetings[one] & ~(1 << other);
    }

    /// <summary>The nearest volume on the way. Rays hit all volumes that are switched on, on the layers of the mask.</summary>
    public static bool Raycast(Vector3 origin, Vector3 direction, float maxDistance, int layerMask, out RayHit hit)
    {
        hit = default;
        if (direction == Vector3.Zero)
            return false;
        direction = Vector3.Normalize(direction);
        var nearest = maxDistance;
        foreach (var collider in state.colliders)
        {
            if ((layerMask & 1 << collider.sceneObject.layer) == 0 || !collider.TryHit(origin, direction, out var distance) || distance > nearest)
                continue;
            nearest = distance;
            hit = new(collider, origin + direction * distance, distance);
        }
        return hit.collider != null;
    }

    internal static void Add(Collider collider) => state.colliders.Add(collider);

    internal static void Remove(Collider collider)
    {
        var state = Physics.state;
        state.colliders.Remove(collider);
        foreach (var pair in state.contacts.Keys)
            if (pair.Item1 == collider || pair.Item2 == collider)
                state.ended.Add(pair);
        foreach (var pair in state.ended)
            state.contacts.Remove(pair);
        state.ended.Clear();
    }

    internal static void Add(Body body) => state.bodies.Add(body);
    internal static void Remove(Body body) => state.bodies.Remove(body);

    /// <summary>As many fixed steps as fit into the game time that has passed.</summary>
    internal static void Advance()
    {
        var state = Physics.state;
        state.rest += Time.delta;
        var steps = (int)((state.rest + 1e-6f) / Time.FIXED_DELTA);
        state.rest -= steps * Time.FIXED_DELTA;
        for (var step = 1; step <= steps; step++)
        {
            for (var i = 0; i < state.bodies.Count; i++)
                state.bodies[i].Move();
            foreach (var collider in state.colliders)
                if (collider.isSwept)
                    collider.Sweep((float)step / steps);
            FindContacts(state);
            ReportContacts(state);
        }
    }

    private static void FindContacts(State state)
    {
        var colliders = state.colliders;
        state.step++;
        state.touching.Clear();
        for (var i = 0; i < colliders.Count; i++)
        {
            var one = colliders[i];
            var meetings = state.meetings[one.sceneObject.layer];
            if (meetings == 0)
                continue;
            for (var j = i + 1; j < colliders.Count; j++)
            {
                var other = colliders[j];
                if ((meetings & 1 << other.sceneObject.layer) == 0 || one.sceneObject == other.sceneObject || !one.Touches(other))
                    continue;
                ref var step = ref System.Runtime.InteropServices.CollectionsMarshal.GetValueRefOrAddDefault(state.contacts, (one, other), out var wasThere);
                step = state.step;
                state.touching.Add((one, other, !wasThere));
            }
        }
    }

    /// <summary>Ends first, then beginnings and goings-on. Who is switched off by a report gets no more.</summary>
    private static void ReportContacts(State state)
    {
        foreach (var (pair, step) in state.contacts)
            if (step != state.step)
                state.ended.Add(pair);
        // A report can switch volumes off, which uses the first list.
        state.left.AddRange(state.ended);
        state.ended.Clear();
        foreach (var pair in state.left)
            state.contacts.Remove(pair);
        foreach (var (one, other) in state.left)
            Report(one, other, static (a, b) => a.ReportLeft(b));
        state.left.Clear();
        for (var i = 0; i < state.touching.Count; i++)
        {
            var (one, other, isNew) = state.touching[i];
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
}
