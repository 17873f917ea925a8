namespace Kelvo.Input;

/// <summary>Finds what can be pressed next in a direction, for players without a pointer.</summary>
internal static class ButtonSteering
{
    /// <summary>What lies aside counts as farther away.</summary>
    private const float ASIDE = 2.5f;

    /// <summary>Less so in the same row or column, whose middles may lie apart.</summary>
    private const float IN_ROW = 0.5f;

    /// <summary>What lies this far aside, compared with how far ahead, is in another direction: it counts if nothing else is there.</summary>
    private const float WIDEST = 2;

    /// <summary>And this far it never counts: the end of a row must not lead to the way out above it.</summary>
    private const float TOO_WIDE = 3;

    /// <summary>Farther than anything on the screen: what is in the same row or column comes first, then what lies ahead, then the rest.</summary>
    private const float ELSEWHERE = 10000;

    /// <summary>Places that would refuse what is carried come after all that wait for it.</summary>
    private const float REFUSED = 4 * ELSEWHERE;

    /// <summary>What waits outside the picture comes into it when nothing in the picture is left that way.</summary>
    private const float OUTSIDE = 3 * ELSEWHERE;

    /// <summary>Creatures walk about behind the buttons: a row of buttons is not left for one that happens to pass.</summary>
    private const float IN_SCENE = 2;

    /// <summary>Buttons so far above each other stand at opposite edges of the screen: what is in the scene between them comes first.</summary>
    private const float APART = 300, BEYOND = 3;

    /// <summary>How high what is carried is, about: whole lists take it, too.</summary>
    private const float CARRIED = 80;

    /// <summary>What fills the screen catches taps beside windows; nobody means it.</summary>
    private const float LARGEST_SHARE = 0.4f;

    /// <summary>Where the hand goes, and the thing of the scene that it points at there, if it is one.</summary>
    /// <param name="low">So much lower it is shown, or it would cover what it points at.</param>
    /// <param name="guide">The hand of a lesson that lies there, too.</param>
    /// <param name="button">What can be pressed there, if it belongs to the interface.</param>
    public readonly record struct Target(Vector2 place, Collider? thing, float low = 0, Component? guide = null, SceneObject? button = null)
    {
        /// <summary>It has not gone since the hand was led to it.</summary>
        public bool isThere => (button == null || button.IsAlive() && button.isActiveInHierarchy) && (thing == null || thing.IsAlive() && thing.isActiveAndEnabled);
    }

    /// <summary>A button of the interface as it lies now.</summary>
    public static Target TargetOf(SceneObject button)
    {
        var area = ((RectTransform)button.transform).screenRect;
        var shown = button.Find<UIAnimator>()?.words?.screenRect ?? area;
        return new(area.center, null, area.center.Y - shown.center.Y + LowFor(shown.height), button: button);
    }

    /// <summary>A thing of the scene where it can be tapped now.</summary>
    public static Target? TargetOf(Collider thing) => FindPlace(thing) is { } place ? new(place, thing, LowFor(0)) : null;

    /// <summary>The finger just reaches a button so high from below; a creature has no height here.</summary>
    private static float LowFor(float height) => MathF.Max(24, height / 2 - 2);

    /// <summary>What can be tapped in the scene.</summary>
    public static IEnumerable<ITappable> things => Scenes.AllRoots().SelectMany(static root => root.sceneObject.FindAll<ITappable>()).Where(static thing => thing.isAnswering);

    /// <summary>The first one as one reads, in a part of the screen.</summary>
    public static SceneObject? FindFirst(Component part) => part.IsAlive() ?
        FindButtons().Where(button => button.IsWithin(part.transform) && !IsVeil(button.screenRect) && UIUtility.IsGUIHit(button.screenRect.center, button.sceneObject))
            .OrderBy(static button => -button.screenRect.center.Y).ThenBy(static button => button.screenRect.center.X).FirstOrDefault()?.sceneObject : null;

    /// <summary>Whether a tap there would reach neither a button nor a scene in which something can be tapped.</summary>
    public static bool IsAstray(Vector2 place) => UIUtility.Can3DTap(place) ? Controls.IsHeld(Held.Field) || !things.Any()
        : FindAt(FindButtons(), place) == null;

    private static RectTransform? FindAt(List<RectTransform> buttons, Vector2 place) =>
        buttons.Find(button => !IsVeil(button.screenRect) && button.screenRect.Contains(place) && UIUtility.IsGUIHit(place, button.sceneObject));

    private static bool IsVeil(Rect area) => area.area > Screen.width * Screen.height * LARGEST_SHARE;

    /// <summary>In the list in which it starts it also finds what has to be scrolled into view.</summary>
    /// <param name="carried">Something on its way to a place where it can be dropped.</param>
    public static Target? FindNext(Vector2 from, Vector2 direction, SceneObject? carried = null)
    {
        var (nearest, least) = (default(Target?), float.MaxValue);
        var start = new Rect(from, default);
        if (carried != null)
        {
            var isAnyWaiting = TriggerArea.all.Any(static place => place.isWaiting);
            foreach (var place in TriggerArea.all)
                if (Measure(place.screenRect, place.isWaiting) is { } distance)
                    Compare(new(place.screenRect.center, null, LowFor(MathF.Min(place.screenRect.height, CARRIED))),
                        distance + (place.isWaiting || !isAnyWaiting && IsPlace(place, carried) ? 0 : REFUSED));
        }
        if (nearest != null)
            return nearest; // nothing can be dropped on a button
        var buttons = FindButtons();
        var list = UIUtility.RaycastAll(from) is [var touched, ..] ? touched.sceneObject.FindInParents<ScrollRect>()?.content : null;
        start = FindAt(buttons, from)?.screenRect ?? start;
        foreach (var button in buttons)
            if (Measure(button.screenRect) is { } distance && distance < least && (list != null && button.IsWithin(list) || IsInSight(button)))
                Compare(TargetOf(button.sceneObject), distance);
        if (!Controls.IsHeld(Held.Field))
            foreach (var thing in things)
                if (((Component)thing).Find<Collider>() is { } body && (FindPlace(body) ?? FindOutside(thing, body)) is { } place && Measure(new(place, default), thing: thing) is { } distance)
                    Compare(new(place, body, LowFor(0)), distance + (Screen.area.Contains(place) ? 0 : OUTSIDE));
        return nearest;

        // Nothing changes places with what lies in the same list, nor with icons that don't say what they are.
        static bool IsPlace(TriggerArea area, SceneObject carried) => area.tag != "" ? area.tag != carried.tag : area.Find<IconController>() == null;

        void Compare(Target target, float distance)
        {
            if (distance < least)
                (nearest, least) = (target, distance);
        }

        float? Measure(Rect area, bool isWanted = false, ITappable? thing = null)
        {
            var way = area.center - from;
            var ahead = Vector2.Dot(way, direction);
            var aside = (way - direction * ahead).Length();
            var (length, widths) = direction.X != 0 ? (start.width, new Vector2(start.height, area.height)) : (start.height, new Vector2(start.width, area.width));
            if (ahead <= MathF.Max(1, length / 2) || IsVeil(area))
                return null; // beside the button, however wide that is
            var isInRow = thing == null && aside < MathF.Max(widths.X, widths.Y) / 2;
            if (!isInRow && !isWanted && aside >= ahead * TOO_WIDE)
                return null;
            if (isInRow)
                return (ahead + aside * IN_ROW) * (direction.Y != 0 && ahead - length / 2 > APART ? BEYOND : 1);
            return (ahead + aside * ASIDE) * (thing != null ? IN_SCENE : 1) + (thing is { isPassing: false } && aside < ahead ? 0 : aside > ahead * WIDEST ? 2 * ELSEWHERE : ELSEWHERE);
        }
    }

    private static bool IsInSight(RectTransform button) => Screen.area.Contains(button.screenRect.center) && UIUtility.IsGUIHit(button.screenRect.center, button.sceneObject);

    /// <summary>Where a thing of the scene can be tapped now, itself or else its sign; nowhere while both are hidden or out of sight.</summary>
    public static Vector2? FindPlace(Collider thing)
    {
        if (thing is { isActiveAndEnabled: true } && EngineCamera.main?.WorldToScreen(thing.worldCenter) is { Z: > 0 } middle && IsFree(new(middle.X, middle.Y)))
            return new(middle.X, middle.Y);
        return thing.Find<ITappable>()?.sign is { sceneObject.isActiveInHierarchy: true } sign && IsFree(sign.screenRect.center) ? sign.screenRect.center : null;

        static bool IsFree(Vector2 place) => Screen.area.Contains(place) && UIUtility.Can3DTap(place);
    }

    private static Vector2? FindOutside(ITappable thing, Collider body) =>
        thing.show != null && EngineCamera.main?.WorldToScreen(body.worldCenter) is { Z: > 0 } middle && !Screen.area.Contains(new(middle.X, middle.Y)) ? new(middle.X, middle.Y) : null;

    /// <summary>Those that answer. While a window is still coming none does: then the hand goes ahead to any of them.</summary>
    public static List<RectTransform> FindButtons()
    {
        var all = EventSystem.current?.FindPressable() ?? [];
        return all.FindAll(IsAnswering) is { Count: > 0 } answering ? answering : all;
    }

    private static bool IsAnswering(RectTransform element) =>
        element.sceneObject.Find<UIAnimator>() is not { isAnswering: false } && element.sceneObject.Find<ButtonLook>() is not { isOff: true };

    /// <summary>Whether there is anything at all to press: not while a story goes on, nor before a screen answers.</summary>
    public static bool hasAnything =>
        EventSystem.current?.FindPressable().Exists(static button => IsAnswering(button) && !IsVeil(button.screenRect)) == true || !Controls.IsHeld(Held.Field) && things.Any();
}
