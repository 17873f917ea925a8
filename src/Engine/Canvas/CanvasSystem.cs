namespace Engine;

using System.Numerics;
using System.Runtime.InteropServices;

/// <summary>Knows all that the canvases show, from back to front: for drawing, and to find what lies under a touch.</summary>
public static class CanvasSystem
{
    private static readonly List<Canvas> s_canvases = [];
    private static readonly List<Element> s_elements = [];
    private static readonly Comparison<Element> s_order = static (a, b) => a.order != b.order ? a.order.CompareTo(b.order) : a.index.CompareTo(b.index);
    private static bool s_isOrdered;
    private static long s_looks;
    private static DrawList? s_filled;
    private static (long, long) s_filledState;
    private static int s_filledItems;

    /// <summary>
    /// Fills the list with everything that is to be seen. While nothing changes it stays as it is.
    /// </summary>
    public static void Draw(DrawList list)
    {
        var now = state;
        if (s_filled == list && s_filledState == now && s_filledItems == list.items.Length)
            return;
        (s_filled, s_filledState) = (list, now);
        list.Clear();
        foreach (ref readonly var element in CollectionsMarshal.AsSpan(s_elements))
        {
            var color = element.graphic.color;
            if (element.group != null)
                color = color.WithAlpha(color.a * element.group.totalAlpha);
            if (color.a <= 0)
                continue;
            list.clip = element.mask?.clip;
            if (list.clip is not { area: <= 0 })
                element.graphic.Draw(list, color);
        }
        list.clip = null;
        s_filledItems = list.items.Length;
    }

    /// <summary>Another value whenever anything on the canvases has changed its look or its place.</summary>
    internal static (long, long) state
    {
        get
        {
            Order();
            var moves = 0L;
            foreach (ref readonly var element in CollectionsMarshal.AsSpan(s_elements))
                moves += element.transform.version;
            return (s_looks, moves);
        }
    }

    /// <summary>Adds what lies under a point of the screen, the nearest first.</summary>
    public static void Raycast(Vector2 position, List<CanvasHit> hits, bool onlyNearest = false)
    {
        Order();
        var elements = CollectionsMarshal.AsSpan(s_elements);
        for (var i = elements.Length - 1; i >= 0; i--)
        {
            ref readonly var element = ref elements[i];
            if (element.isTouchable && (element.mask == null || element.mask.clip.Contains(position)) && element.graphic.IsHit(position))
            {
                hits.Add(new(element.graphic, element.order));
                if (onlyNearest)
                    return;
            }
        }
    }

    /// <summary>All that touches can reach if nothing lies over it.</summary>
    internal static IEnumerable<SceneObject> FindTouchable()
    {
        Order();
        return s_elements.Where(static element => element.isTouchable).Select(static element => element.graphic.sceneObject);
    }

    internal static void Add(Canvas canvas)
    {
        s_canvases.Add(canvas);
        OnTreeChanged();
    }

    internal static void Remove(Canvas canvas)
    {
        s_canvases.Remove(canvas);
        OnTreeChanged();
    }

    /// <summary>Elements have come, gone or changed places.</summary>
    internal static void OnTreeChanged()
    {
        s_isOrdered = false;
        OnLookChanged();
    }

    internal static void OnLookChanged() => s_looks++;

    internal static void OnScreenChanged()
    {
        foreach (var canvas in s_canvases)
            canvas.transform.MarkStale();
        OnLookChanged();
    }

    internal static void Reset()
    {
        s_canvases.Clear();
        s_elements.Clear();
        s_isOrdered = false;
        s_filled = null;
    }

    private static void Order()
    {
        if (s_isOrdered)
            return;
        s_isOrdered = true;
        s_elements.Clear();
        s_canvases.Sort(static (a, b) => a.sceneObject.id.CompareTo(b.sceneObject.id));
        foreach (var canvas in s_canvases)
            if (canvas.isRoot)
                Collect(canvas.transform, canvas.sortingOrder, null, null);
        s_elements.Sort(s_order);
    }

    private static void Collect(Transform transform, int order, CanvasGroup? group, RectMask? mask)
    {
        if (!transform.sceneObject.isActiveInHierarchy)
            return;
        var components = transform.sceneObject.componentList;
        foreach (var component in components)
        {
            if (!component.isActiveAndEnabled)
            {
                if (component is Canvas { isDestroyed: false })
                    return;
                continue;
            }
            switch (component)
            {
                case Canvas { overridesSorting: true } canvas:
                    order = canvas.sortingOrder;
                    break;
                case CanvasGroup own:
                    own.above = group;
                    group = own;
                    break;
                case RectMask own:
                    own.above = mask;
                    mask = own;
                    break;
            }
        }
        foreach (var component in components)
            if (component is Graphic { isActiveAndEnabled: true } graphic)
                s_elements.Add(new(graphic, transform, order, s_elements.Count, group, mask));
        for (var i = 0; i < transform.childCount; i++)
            Collect(transform.Child(i), order, group, mask);
    }

    private readonly record struct Element(Graphic graphic, Transform transform, int order, int index, CanvasGroup? group, RectMask? mask)
    {
        public bool isTouchable => graphic.takesTouches && group is null or { letsTouchesIn: true };
    }
}

/// <summary>An element that lies under a touch.</summary>
public readonly record struct CanvasHit(Graphic graphic, int sortingOrder)
{
    public SceneObject sceneObject => graphic.sceneObject;
}
