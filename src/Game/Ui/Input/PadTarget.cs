namespace Kelvo.Input;

/// <summary>Where the hand of pad and keys goes, and what it points at there.</summary>
/// <param name="thing">One of the scene.</param>
/// <param name="low">So much lower the hand is shown, or it would cover what it points at.</param>
/// <param name="guide">The hand of a lesson that lies there, too.</param>
/// <param name="button">What can be pressed there, if it belongs to the interface.</param>
internal readonly record struct PadTarget(Vector2 place, Collider? thing = null, float low = 0, Component? guide = null, SceneObject? button = null)
{
    /// <summary>How high what is carried is, about: whole lists take it, too.</summary>
    private const float CARRIED = 80;

    /// <summary>It has not gone since the hand was led to it.</summary>
    public bool isThere => (button == null || button.IsAlive() && button.isActiveInHierarchy) && (thing == null || thing.IsAlive() && thing.isActiveAndEnabled);

    /// <summary>A button of the interface as it lies now.</summary>
    public static PadTarget Of(SceneObject button)
    {
        var area = ((RectTransform)button.transform).screenRect;
        var shown = button.Find<UIAnimator>()?.words?.screenRect ?? area;
        return new(area.center, low: area.center.Y - shown.center.Y + LowFor(shown.height), button: button);
    }

    /// <summary>A place where what is carried can be dropped.</summary>
    public static PadTarget Of(TriggerArea drop) => new(drop.screenRect.center, low: LowFor(MathF.Min(drop.screenRect.height, CARRIED)));

    /// <summary>A thing of the scene, seen at a place.</summary>
    public static PadTarget Of(Collider thing, Vector2 place) => new(place, thing, LowFor(0));

    /// <summary>The finger just reaches a button so high from below; a creature has no height here.</summary>
    private static float LowFor(float height) => MathF.Max(24, height / 2 - 2);
}
