/*
 * Keeps a flat list of the graphics below the enabled canvases, sorted from back to front, which
 * Draw walks forwards and Raycast backwards. Changes don't touch the list: OnTreeChanged marks it
 * as out of order, and the next one to read it has Order rebuild it, so many changes cost one
 * rebuild. OnLookChanged raises a counter that, with the versions of the transforms, tells Draw
 * whether its last result still holds.
 */
namespace Engine;

using System.Numerics;
using System.Runtime.InteropServices;

/// <summary>Knows all that the canvases show, from back to front: for drawing, and to find what lies under a touch.</summary>
public static class CanvasSystem
{
    private sealed class State
    {
        public readonly List<Canvas> canvases = [];
        public readonly List<Element> elements = [];
        public bool isOrdered;
        public long looks;
        public DrawList? filled;
        public (long, long) filledVersion;
        /// <summary>
        /// How long the list was after the last Draw; another length shows that someone else has
        /// changed it since.
        /// </summary>
        public int filledItems;
    }

    private static State state => Session.Get<State>();

    /// <summary>
    /// List.Sort may swap equals, so the index from the walk through the tree settles ties and
    /// keeps later elements in front.
    /// </summary>
    private static readonly Comparison<Element> s_order = static (a, b) => a.order != b.order ? a.order.CompareTo(b.order) : a.index.CompareTo(b.index);

    /// <summary>
    /// Fills the list with everything that is to be seen. While nothing changes it stays as it is.
    /// </summary>
    public static void Draw(DrawList list)
    {
        // Reading the version also runs Order, which the loop below relies on.
        var (now, state) = (version, CanvasSystem.state);
        if (state.filled == list && state.filledVersion == now && state.filledItems == list.items.Length)
            return;
        (state.filled, state.filledVersion) = (list, now);
        list.Clear();
        foreach (ref readonly var element in CollectionsMarshal.AsSpan(state.elements))
        {
            var color = element.graphic.color;
            if (element.group != null)
                color = color.WithAlpha(color.a * element.group.totalAlpha);
            if (color.a <= 0)
                continue;
            list.clip = element.mask?.clip;
            // A missing clip doesn't match the pattern, so unmasked elements are drawn; a clip
            // without area skips them.
            if (list.clip is not { area: <= 0 })
                element.graphic.Draw(list, color);
        }
        list.clip = null;
        state.filledItems = list.items.Length;
    }

    /// <summary>Another value whenever anything on the canvases has changed its look or its place.</summary>
    internal static (long, long) version
    {
        get
        {
            Order();
            var moves = 0L;
            foreach (ref readonly var element in CollectionsMarshal.AsSpan(state.elements))
                moves += element.transform.version;
            return (state.looks, moves);
        }
    }

    /// <summary>Adds what lies under a point of the screen, the nearest first.</summary>
    public static void Raycast(Vector2 position, List<CanvasHit> hits, bool onlyNearest = false)
    {
        Order();
        var elements = CollectionsMarshal.AsSpan(state.elements);
        for (var i = elements.Length - 1; i >= 0; i--)
        {
            ref readonly var element = ref elements[i];
            // The graphic's own alpha isn't asked: a fully clear one still catches touches, unless
            // a group above has faded out.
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
        // The query is lazy and runs over the live list, so use it up before the canvases are put
        // in order again.
        return state.elements.Where(static element => element.isTouchable).Select(static element => element.graphic.sceneObject);
    }

    internal static void Add(Canvas canvas)
    {
        state.canvases.Add(canvas);
        OnTreeChanged();
    }

    internal static void Remove(Canvas canvas)
    {
        state.canvases.Remove(canvas);
        OnTreeChanged();
    }

    /// <summary>Elements have come, gone or changed places.</summary>
    internal static void OnTreeChanged()
    {
        state.isOrdered = false;
        // Needed besides the flag: two elements that swap places can leave the sum of their
        // versions as it was.
        OnLookChanged();
    }

    internal static void OnLookChanged() => state.looks++;

    internal static void OnScreenChanged()
    {
        foreach (var canvas in state.canvases)
            canvas.transform.MarkStale();
        OnLookChanged();
    }

    private static void Order()
    {
        var state = CanvasSystem.state;
        if (state.isOrdered)
            return;
        state.isOrdered = true;
        state.elements.Clear();
        state.canvases.Sort(static (a, b) => a.sceneObject.id.CompareTo(b.sceneObject.id));
        // Canvases inside others are reached through their root, so starting from them as well
        // would add their elements twice.
        foreach (var canvas in state.canvases)
            if (canvas.isRoot)
                Collect(canvas.transform, canvas.sortingOrder, null, null, state.elements);
        state.elements.Sort(s_order);
    }

    private static void Collect(Transform transform, int order, CanvasGroup? group, RectMask? mask, List<Element> elements)
    {
        if (!transform.sceneObject.isActiveInHierarchy)
            return;
        var components = transform.sceneObject.componentList;
        foreach (var component in components)
        {
            if (!component.isActiveAndEnabled)
            {
                // A canvas that is switched off hides all below it, while a group or mask that is
                // off merely has no effect.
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
        // A second pass, so that a group, mask or canvas counts for graphics of its own object
        // wherever it stands among the components.
        foreach (var component in components)
            if (component is Graphic { isActiveAndEnabled: true } graphic)
                elements.Add(new(graphic, transform, order, elements.Count, group, mask));
        for (var i = 0; i < transform.childCount; i++)
            Collect(transform.Child(i), order, group, mask, elements);
    }

    private readonly record struct Element(Graphic graphic, Transform transform, int order, int index, CanvasGroup? group, RectMask? mask)
    {
        /// <summary>
        /// The pattern binds tighter than the &amp;&amp;: the graphic must take touches, and the
        /// group be absent or let them in.
        /// </summary>
        public bool isTouchable => graphic.takesTouches && group is null or { letsTouchesIn: true };
    }
}

/// <summary>An element that lies under a touch.</summary>
public readonly record struct CanvasHit(Graphic graphic, int sortingOrder)
{
    public SceneObject sceneObject => graphic.sceneObject;
}
