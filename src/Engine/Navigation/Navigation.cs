namespace Engine;

using System.Numerics;

/// <summary>The ground that agents walk on, put together from all areas that are switched on.</summary>
public static class Navigation
{
    private sealed class State
    {
        public readonly List<NavigationArea> areas = [];
        public readonly List<NavigationAgent?> agents = [];
        public NavigationField? field;
    }

    private static State state => Session.Get<State>();

    /// <summary>Joined anew when somebody asks after areas have come or gone.</summary>
    internal static NavigationField field => state.field ??= new(state.areas);

    /// <summary>The nearest walkable point within a distance.</summary>
    public static bool TrySample(Vector3 position, float maxDistance, out Vector3 nearest) => field.TryFindNearest(position, maxDistance, 0, out nearest);

    public static bool IsWalkable(Vector3 position) => field.IsWalkable(position);

    /// <summary>Whether all ground within a distance can be walked on.</summary>
    public static bool HasRoom(Vector3 position, float radius) => field.HasRoom(position, radius);

    /// <summary>The way between two points; both move to the nearest walkable ground first.</summary>
    public static bool FindPath(Vector3 from, Vector3 to, NavigationPath path)
    {
        field.FindPath(from, to, path);
        return path.status != NavigationPathStatus.Invalid;
    }

    /// <summary>Whether something unwalkable lies on the straight line; the point tells how far one comes.</summary>
    public static bool IsBlocked(Vector3 from, Vector3 to, out Vector3 lastFree) => !field.IsFree(from, to, out lastFree);

    /// <summary>How far somebody comes who is carried straight on: up to where the ground ends. Who is off the ground meets no border.</summary>
    public static Vector3 Carry(Vector3 from, Vector3 to)
    {
        if (!IsWalkable(from))
            return to;
        IsBlocked(from, to, out var last);
        return IsWalkable(last) ? last : from; // one on the border itself lies outside
    }

    /// <summary>An area has moved or changed its outlines.</summary>
    public static void Refresh() => state.field = null;

    internal static List<NavigationAgent?> agents => state.agents;

    internal static void Add(NavigationArea area)
    {
        state.areas.Add(area);
        state.field = null;
    }

    internal static void Remove(NavigationArea area)
    {
        state.areas.Remove(area);
        state.field = null;
    }

    internal static void Add(NavigationAgent agent) => state.agents.Add(agent);

    internal static void Remove(NavigationAgent agent)
    {
        var index = state.agents.IndexOf(agent);
        if (index >= 0)
            state.agents[index] = null;
    }

    internal static void Advance()
    {
        var agents = state.agents;
        var count = agents.Count;
        var hasLeft = false;
        for (var i = 0; i < count; i++)
        {
            if (agents[i] is { } agent)
                agent.Advance();
            else
                hasLeft = true;
        }
        for (var i = 0; i < count; i++)
            for (var j = i + 1; j < count && agents[i] is { } one; j++)
                if (agents[j] is { } other)
                    one.PushApart(other);
        if (hasLeft)
            agents.RemoveAll(static agent => agent == null);
    }
}
