namespace Engine;

using System.Numerics;

/// <summary>Knows all that the canvases show, from back to front: for drawing, and to find what lies under a touch.</summary>
public static class CanvasSystem
{
    private static readonly List<Canvas> s_canvases = [];
    private static readonly List<Element> s_elements = [];
    private static readonly Comparison<Element> s_order = static (a, b) => a.order != b.order ? a.order.CompareTo(b.order) : a.index.CompareTo(b.index);
    private static bool s_isOrdered;
    private static int s_looks;

    /// <summary>Fills the list with everything that is to be seen.</summary>
    public static void Draw(DrawList list)
    {
        Order();
        list.Clear();
        foreach (var element in s_elements)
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
    }

    /// <summary>Adds what lies under a point of the screen, the nearest first.</summary>
    public static void Raycast(Vector2 position, List<CanvasHit> hits, bool onlyNearest = false)
    {
        Order();
        for (var i = s_elements.Count - 1; i >= 0; i--)
        {
            var element = s_elements[i];
            if (element.graphic.takesTouches && element.group is null or { letsTouchesIn: true }
                && (element.mask == null || element.mask.clip.Contains(position)) && element.graphic.IsHit(position))
            {
                hits.Add(new(element.graphic, element.order));
                if (onlyNearest)
                    return;
            }
        }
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
                s_elements.Add(new(graphic, order, s_elements.Count, group, mask));
        for (var i = 0; i < transform.childCount; i++)
            Collect(transform.Child(i), order, group, mask);
    }

    private readonly record struct Element(Graphic graphic, int order, int index, CanvasGroup? group, RectMask? mask);
}

/// <summary>An element that lies under a touch.</summary>
public readonly record struct CanvasHit(Graphic graphic, int sortingOrder)
{
    public SceneObject sceneObject => graphic.sceneObject;
}
