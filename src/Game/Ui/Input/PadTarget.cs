namespace Kelvo.Input;

/// <summary>Where the hand of pad and keys goes, and what it points at there.</summary>
/// <param name="thing">One of the scene.</param>
/// <param name="low">So much lower the hand is shown, or it would cover what it points at.</param>
/// <param name="isFromAbove">It comes from above: below there is no room for it.</param>
/// <param name="guide">The hand of a lesson that lies there, too.</param>
/// <param name="button">What can be pressed there, if it belongs to the interface.</param>
internal readonly record struct PadTarget(Vector2 place, Collider? thing = null, float low = 0, bool isFromAbove = false, Component? guide = null, SceneObject? button = null)
{
    /// <summary>How high what is carried is, about: whole lists take it, too.</summary>
    private const float CARRIED = 80;

    /// <summary>So much of the hand is below its finger.</summary>
    private const float HAND = 44;

    /// <summary>A button that is lower has nothing but its words, in the middle and so high: the finger may reach up to them.</summary>
    private const float LOW_BUTTON = 72, WORDS = 32;

    /// <summary>It has gone, and there was nowhere else to go.</summary>
    public bool isAbandoned { get; init; }

    /// <summary>It has not gone since the hand was led to it.</summary>
    public bool isThere => (button == null || button.IsAlive() && button.isActiveInHierarchy) && (thing == null || thing.IsAlive() && thing.isActiveAndEnabled);

    /// <summary>A button of the interface as it lies now.</summary>
    public static PadTarget Of(SceneObject button)
    {
        var area = ((RectTransform)button.transform).screenRect;
        var shown = button.Find<UIAnimator>()?.words?.screenRect ?? area;
        var lower = shown.center.Y - ReachOf(shown.height);
        if (shown.height < LOW_BUTTON)
            lower = MathF.Max(lower, MathF.Min(HAND, shown.center.Y - WORDS / 2));
        return new PadTarget(area.center, button: button).Touch(lower, area.center.Y + ReachOf(area.height));
    }

    /// <summary>A place where what is carried can be dropped.</summary>
    public static PadTarget Of(TriggerArea drop) => new PadTarget(drop.screenRect.center).Touch(MathF.Min(drop.screenRect.height, CARRIED));

    /// <summary>A thing of the scene, seen at a place. A creature has no height here.</summary>
    public static PadTarget Of(Collider thing, Vector2 place) => new PadTarget(place, thing).Touch(0);

    private PadTarget Touch(float height) => Touch(place.Y - ReachOf(height), place.Y + ReachOf(height));

    /// <param name="lower">How high the finger ends if the hand comes from below, as it does where there is room for it.</param>
    /// <param name="upper">And if it comes from above.</param>
    private PadTarget Touch(float lower, float upper) => this with { low = place.Y - (lower < HAND ? upper : lower), isFromAbove = lower < HAND };

    /// <summary>So far from its middle the finger just touches what is so high.</summary>
    private static float ReachOf(float height) => MathF.Max(24, height / 2 - 2);
}
