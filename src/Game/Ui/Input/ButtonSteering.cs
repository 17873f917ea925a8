namespace Kelvo.Input;

/// <summary>Finds what can be pressed next in a direction, for players without a pointer.</summary>
internal static class ButtonSteering
{
    /// <summary>What lies aside counts as farther away.</summary>
    private const float ASIDE = 2.5f;

    /// <summary>What lies this far aside, compared with how far ahead, is in another direction: it counts if nothing else is there.</summary>
    private const float WIDEST = 2;

    /// <summary>And this far it never counts: the end of a row must not lead to the way out above it.</summary>
    private const float TOO_WIDE = 3;
    private const float ELSEWHERE = 10000;

    /// <summary>Creatures walk about behind the buttons: a row of buttons is not left for one that happens to pass.</summary>
    private const float IN_SCENE = 2;

    /// <summary>Places that would refuse what is carried come after those that wait for it.</summary>
    private const float REFUSING = 6;

    /// <summary>What fills the screen catches taps beside windows; nobody means it.</summary>
    private const float LARGEST_SHARE = 0.4f;

    /// <summary>Where the hand goes, and the thing of the scene that it points at there, if it is one.</summary>
    /// <param name="low">So much lower it is shown, or it would cover what it points at.</param>
    /// <param name="guide">The hand of a lesson that lies there, too.</param>
    /// <param name="button">What can be pressed there, if it belongs to the interface.</param>
    public readonly record struct Target(Vector2 place, Collider? thing, float low = 0, Component? guide = null, SceneObject? button = null);

    /// <summary>The finger just reaches a button so high from below; a creature has no height here.</summary>
    public static float LowFor(float height) => MathF.Max(24, height / 2 - 8);

    /// <summary>In the list in which it starts it also finds what has to be scrolled into view.</summary>
    /// <param name="carried">Something on its way to a place where it can be dropped.</param>
    public static Target? FindNext(Vector2 from, Vector2 direction, SceneObject? carried = null)
    {
        var (nearest, least) = (default(Target?), float.MaxValue);
        var list = UIUtility.RaycastAll(from) is [var touched, ..] ? touched.sceneObject.FindInParents<ScrollRect>()?.content : null;
        if (carried != null)
        {
            // What lies in the same list changes places with nobody there.
            var isAnyWaiting = TriggerArea.all.Any(static place => place.isWaiting);
            foreach (var place in TriggerArea.all)
                Compare(place.screenRect, null, !place.isWaiting && (isAnyWaiting || place.tag != "" && place.tag == carried.tag) ? REFUSING : 1);
        }
        if (nearest != null)
            return nearest; // nothing can be dropped on a button
        foreach (var element in FindButtons())
            Compare(element.screenRect, element.sceneObject);
        if (!Controls.IsHeld(Held.Field))
            foreach (var thing in Scenes.AllRoots().SelectMany(static root => root.sceneObject.FindAll<ITappable>()))
                if (((Component)thing).Find<Collider>() is { } body && FindPlace(body) is { } place)
                    Compare(new(place.X, place.Y, 0, 0), null, IN_SCENE, body);
        return nearest;

        void Compare(Rect area, SceneObject? pressed, float farther = 1, Collider? thing = null)
        {
            if (area.area > Screen.width * Screen.height * LARGEST_SHARE)
                return;
            var way = area.center - from;
            var ahead = Vector2.Dot(way, direction);
            var aside = (way - direction * ahead).Length();
            var distance = (ahead + aside * ASIDE) * farther + (aside > ahead * WIDEST ? ELSEWHERE : 0);
            if (ahead > 1 && aside < ahead * TOO_WIDE && distance < least && (pressed == null || list != null && pressed.transform.IsWithin(list) || UIUtility.IsGUIHit(area.center, pressed)))
                (nearest, least) = (new(area.center, thing, LowFor(area.height), button: pressed), distance);
        }
    }

    /// <summary>Where a thing of the scene can be tapped now; nowhere while it is hidden or out of sight.</summary>
    public static Vector2? FindPlace(Collider thing) =>
        thing is { isActiveAndEnabled: true } && EngineCamera.main?.WorldToScreen(thing.worldCenter) is { Z: > 0 } place && Screen.area.Contains(new(place.X, place.Y)) &&
        UIUtility.Can3DTap(new(place.X, place.Y)) ? new(place.X, place.Y) : null;

    /// <summary>Those that answer. While a window is still coming none does: then the hand goes ahead to any of them.</summary>
    public static List<RectTransform> FindButtons()
    {
        var all = EventSystem.current?.FindPressable() ?? [];
        return all.FindAll(static element => element.sceneObject.Find<UIAnimator>() is not { isAnswering: false } && element.sceneObject.Find<ButtonLook>() is not { isOff: true }) is { Count: > 0 } answering ? answering : all;
    }
}
