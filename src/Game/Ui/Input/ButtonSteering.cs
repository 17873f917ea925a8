namespace Kelvo.Input;

/// <summary>Finds what comes next in a direction, for players without a pointer.</summary>
/// <param name="start">The button that is left.</param>
internal sealed class ButtonSteering(Vector2 from, Vector2 direction, Rect start)
{
    /// <summary>What lies aside counts as farther away; less so in the same row or column, whose middles may lie apart.</summary>
    private const float ASIDE = 2.5f, ASIDE_IN_ROW = 0.5f;

    /// <summary>What lies this far aside, compared with how far ahead, is in another direction: it counts if nothing else is there.</summary>
    private const float WIDEST = 2;

    /// <summary>And this far it never counts: the end of a row must not lead to the way out above it.</summary>
    private const float TOO_WIDE = 3;

    /// <summary>Creatures walk about behind the buttons: a row of buttons is not left for one that happens to pass.</summary>
    private const float IN_SCENE = 2;

    /// <summary>Buttons so far above each other stand at opposite edges of the screen: what is in the scene between them comes first.</summary>
    private const float APART = 300, BEYOND = 3;

    /// <summary>What has a lower rank comes first, however far it is.</summary>
    private const int IN_ROW = 0, AHEAD = 1, ELSEWHERE = 2, LAST = 3;

    /// <param name="carried">Something on its way to a place where it can be dropped.</param>
    public static PadTarget? FindNext(Vector2 from, Vector2 direction, SceneObject? carried = null)
    {
        var point = new Rect(from, default);
        if (carried != null && Nearest(new ButtonSteering(from, direction, point).WaysToDrop(carried)) is { } drop)
            return drop; // nothing can be dropped on a button
        var steering = new ButtonSteering(from, direction, Pressables.FindAt(from)?.screenRect ?? point);
        return Nearest(steering.WaysToButtons().Concat(steering.WaysToThings()), steering.FindEnd());
    }

    /// <param name="end">What lies aside counts only nearer than this.</param>
    private static PadTarget? Nearest(IEnumerable<(PadTarget target, int rank, float length)> ways, float end = float.PositiveInfinity) =>
        ways.Where(way => way.rank == IN_ROW || way.length < end).OrderBy(static way => way.rank).ThenBy(static way => way.length).Select(static way => (PadTarget?)way.target).FirstOrDefault();

    /// <summary>Places that would refuse what is carried come after all that wait for it.</summary>
    private IEnumerable<(PadTarget, int, float)> WaysToDrop(SceneObject carried)
    {
        var isAnyWaiting = TriggerArea.all.Any(static place => place.isWaiting);
        foreach (var place in TriggerArea.all)
            if (!Pressables.IsVeil(place.screenRect) && Measure(place.screenRect, place.isWaiting) is var (rank, length))
                yield return (PadTarget.Of(place), rank + (place.isWaiting || !isAnyWaiting && IsPlace(place) ? 0 : LAST), length);

        // Nothing changes places with what lies in the same list, nor with icons that don't say what they are.
        bool IsPlace(TriggerArea area) => area.tag == "" ? area.Find<IconController>() == null : area.tag != carried.tag || area.sceneObject.FindInParents<IPointerScroll>() == null;
    }

    /// <summary>Where a row goes on with what can't be pressed: whoever wants to go there doesn't mean what lies above or below.</summary>
    private float FindEnd()
    {
        var end = float.PositiveInfinity;
        foreach (var button in direction.X != 0 ? Pressables.FindSilent() : [])
            if (Measure(button.screenRect) is (IN_ROW, var length) && length < end && IsInSight(button))
                end = length;
        return end;
    }

    /// <summary>In the list in which it starts it also finds what has to be scrolled into view, and what turns its pages, however far aside.</summary>
    private IEnumerable<(PadTarget, int, float)> WaysToButtons()
    {
        var touched = UIUtility.RaycastAll(from) is [var nearest, ..] ? nearest.sceneObject : null;
        var (list, pages) = (touched?.FindInParents<ScrollRect>()?.content, touched?.FindInParents<UIPageScroll>()?.transform);
        foreach (var button in Pressables.FindButtons())
            if (Measure(button.screenRect, isWanted: pages != null && button.IsWithin(pages)) is var (rank, length) && (list != null && button.IsWithin(list) || IsInSight(button)))
                yield return (PadTarget.Of(button.sceneObject), rank, length);
    }

    private static bool IsInSight(RectTransform button) => Screen.area.Contains(button.screenRect.center) && Pressables.IsFree(button, button.screenRect.center);

    /// <summary>
    /// What waits outside the picture comes into it when nothing in the picture is left that way. What lies behind a button comes
    /// out, too.
    /// </summary>
    private IEnumerable<(PadTarget, int, float)> WaysToThings()
    {
        foreach (var thing in Controls.IsHeld(Held.Field) ? [] : Pressables.things)
            if (((Component)thing).Find<Collider>() is { } body && (Pressables.FindPlace(body) ?? FindHidden(thing, body)) is { } place && Measure(new(place, default), thing: thing) is var (rank, length))
                yield return (PadTarget.Of(body, place), rank + (Screen.area.Contains(place) ? 0 : LAST), length);

        static Vector2? FindHidden(ITappable thing, Collider body) =>
            thing.show == null || Pressables.SeenAt(body) is not { } place ? null : !Screen.area.Contains(place) ? place : body.isActiveAndEnabled ? PeepOut(place) : null;

        // Whoever leaves the button that hides it, towards the middle, comes upon it. Lists are not left for what lies behind them.
        static Vector2? PeepOut(Vector2 place) => Pressables.FindAt(place) is not { screenRect: var cover } button || button.sceneObject.FindInParents<IPointerScroll>() != null ? null :
            new(cover.center.X, cover.center.Y > Screen.height / 2 ? cover.min.Y - 1 : cover.max.Y + 1);
    }

    private (int rank, float length)? Measure(Rect area, bool isWanted = false, ITappable? thing = null)
    {
        var way = area.center - from;
        var ahead = Vector2.Dot(way, direction);
        var aside = (way - direction * ahead).Length();
        var (length, widths) = direction.X != 0 ? (start.width, new Vector2(start.height, area.height)) : (start.height, new Vector2(start.width, area.width));
        if (ahead <= MathF.Max(1, length / 2))
            return null; // beside the button, however wide that is
        if (thing == null && aside < MathF.Max(widths.X, widths.Y) / 2)
            return (IN_ROW, (ahead + aside * ASIDE_IN_ROW) * (direction.Y != 0 && ahead - length / 2 > APART ? BEYOND : 1));
        if (!isWanted && aside >= ahead * TOO_WIDE)
            return null;
        var rank = thing is { isPassing: false } && aside < ahead ? IN_ROW : aside > ahead * WIDEST ? ELSEWHERE : AHEAD;
        return (rank, (ahead + aside * ASIDE) * (thing != null ? IN_SCENE : 1));
    }
}
