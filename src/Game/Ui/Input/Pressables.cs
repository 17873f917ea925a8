namespace Kelvo.Input;

/// <summary>What pad and keys can press now: buttons of the interface and things of the scene.</summary>
internal static class Pressables
{
    /// <summary>What fills the screen catches taps beside windows; nobody means it.</summary>
    private const float LARGEST_SHARE = 0.4f;

    /// <summary>Those that answer. While a window is still coming none does: then the hand goes ahead to any of them.</summary>
    public static List<RectTransform> FindButtons()
    {
        var all = EventSystem.current?.FindPressable() ?? [];
        return (all.Exists(IsAnswering) ? all.FindAll(IsAnswering) : all).FindAll(static button => !IsVeil(button.screenRect));
    }

    /// <summary>Those that don't answer, though others do.</summary>
    public static IEnumerable<RectTransform> FindSilent() => EventSystem.current?.FindPressable().Where(static button => !IsAnswering(button) && !IsVeil(button.screenRect)) ?? [];

    /// <summary>The first one as one reads, in a part of the screen.</summary>
    public static SceneObject? FindFirst(Component part) => part.IsAlive() ?
        FindButtons().Where(button => button.IsWithin(part.transform) && IsFree(button, button.screenRect.center))
            .OrderBy(static button => -button.screenRect.center.Y).ThenBy(static button => button.screenRect.center.X).FirstOrDefault()?.sceneObject : null;

    /// <summary>Words and signs that belong to a button may lie beside it.</summary>
    public static RectTransform? FindAt(Vector2 place) => UIUtility.RaycastAll(place) is [var nearest, ..] ? FindButtons().Find(nearest.sceneObject.transform.IsWithin) : null;

    /// <summary>Nothing covers the button there.</summary>
    public static bool IsFree(RectTransform button, Vector2 place) => UIUtility.IsGUIHit(place, button.sceneObject);

    public static bool IsVeil(Rect area) => area.area > Screen.width * Screen.height * LARGEST_SHARE;

    private static bool IsAnswering(RectTransform element) =>
        element.sceneObject.Find<UIAnimator>() is not { isAnswering: false } && element.sceneObject.Find<ButtonLook>() is not { isOff: true };

    /// <summary>What can be tapped in the scene.</summary>
    public static IEnumerable<ITappable> things => Scenes.AllRoots().SelectMany(static root => root.sceneObject.FindAll<ITappable>()).Where(static thing => thing.isAnswering);

    /// <summary>Where a thing of the scene can be tapped now, itself or else its sign; nowhere while both are hidden or out of sight.</summary>
    public static Vector2? FindPlace(Collider thing)
    {
        if (thing.isActiveAndEnabled && SeenAt(thing) is { } place && IsFree(place))
            return place;
        return thing.Find<ITappable>()?.sign is { sceneObject.isActiveInHierarchy: true } sign && IsFree(sign.screenRect.center) ? sign.screenRect.center : null;

        static bool IsFree(Vector2 place) => Screen.area.Contains(place) && UIUtility.Can3DTap(place);
    }

    /// <summary>Where the picture shows a thing or, beyond its edges, would show it.</summary>
    public static Vector2? SeenAt(Collider thing) => EngineCamera.main?.WorldToScreen(thing.worldCenter) is { Z: > 0 } middle ? new(middle.X, middle.Y) : null;

    /// <summary>Whether a tap there would reach neither a button nor a scene in which something can be tapped.</summary>
    public static bool IsAstray(Vector2 place) => UIUtility.Can3DTap(place) ? Controls.IsHeld(Held.Field) || !things.Any() : FindAt(place) == null;

    /// <summary>Whether there is anything at all to press: not while a story goes on, nor before a screen answers.</summary>
    public static bool hasAnything =>
        EventSystem.current?.FindPressable().Exists(static button => IsAnswering(button) && !IsVeil(button.screenRect)) == true || !Controls.IsHeld(Held.Field) && things.Any();
}
