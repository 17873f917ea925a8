namespace Kelvo.Tutorial;

/// <summary>A hand that shows what to touch next. It follows its target.</summary>
public sealed class TutorialGuideMarker : Component
{
    [Authored] private Transform m_marker;

    /// <summary>Keeps upright, whichever way the marker turns.</summary>
    [Authored] private Transform? m_hand;

    /// <summary>How far the clip drags the hand, to the right.</summary>
    private const float CLIP_WAY = 150;

    /// <summary>The hand taps so far below the middle of a button, of its height, that one still sees what is on it.</summary>
    private const float LOW = 0.4f, LOWEST = 60;

    /// <summary>At the lower edge of the screen it comes from above, or it would cover the names there.</summary>
    private const float ROOM_BELOW = 130;

    private Transform? m_target;
    private Transform? m_destination;
    private Vector2 m_shownShift;

    /// <summary>Where it has led the hand of pad and keys.</summary>
    private Vector2? m_ledTo;

    /// <summary>Without a target it stays where it is.</summary>
    /// <param name="destination">Where the hand of a drag lets go.</param>
    public void SetTarget(Transform? target, Transform? destination = null) => (m_target, m_destination, m_ledTo) = (target, destination, null);

    public void SetActive(bool isActive) => sceneObject.SetActive(isActive);
    public void Deactivate() => SetActive(false);
    public void SetSortingOrder(int order) => Get<Canvas>().sortingOrder = order;
    public void SetUpdateMode(AnimatorUpdateMode mode) => m_marker.sceneObject.Get<Animator>().updateMode = mode;

    public void SetCanvas(EngineCamera? camera, RenderMode renderMode)
    {
        var canvas = Get<Canvas>();
        (canvas.camera, canvas.renderMode) = (camera, renderMode);
    }

    protected override void OnEnabled() => m_ledTo = null;

    protected override void OnLateUpdate()
    {
        if (m_target == null || !m_target.sceneObject.IsAlive())
            return;
        m_marker.position = MiddleOf(m_target);
        m_marker.localScale = new(IsHeard(new(m_marker.position.X, m_marker.position.Y)) ? 1 : 0);
        var way = m_destination is { } place && place.sceneObject.IsAlive() ? MiddleOf(place) - m_marker.position : default;
        m_marker.localRotation = way == default ? m_target.localRotation : Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(way.Y, way.X));
        var (low, isFromAbove) = way == default && m_target is RectTransform button ? (MathF.Min(button.rect.height * LOW, LOWEST), button.screenRect.center.Y < ROOM_BELOW) : default;
        m_hand?.localRotation = Quaternion.Inverse(m_marker.localRotation) * InputCursor.Turn(isFromAbove);
        (m_hand as RectTransform)?.anchoredPosition = new(0, isFromAbove ? low : -low);
        LeadHand();
        if (way != default && m_hand is RectTransform hand && hand.shift != m_shownShift)
            hand.shift = m_shownShift = hand.shift with { X = hand.shift.X * way.Length() / CLIP_WAY };
    }

    private void LeadHand()
    {
        if (InputManager.instance is not { } input || m_target is not RectTransform target)
            return;
        var (place, drop) = (target.screenRect.center, (m_destination as RectTransform ?? target).screenRect.center);
        if (!input.isActiveSubject && input.screenPosition != drop)
            m_ledTo = null; // whoever has gone astray finds the hand here again after a rest
        // Windows lead the hand themselves, and buttons come in from beyond the edge.
        if (GeneralDialog.windowInCount > 0 || place != Vector2.Clamp(place, Vector2.Zero, Screen.size))
            m_ledTo = null;
        else if (place != m_ledTo)
            m_ledTo = input.hand.Follow(this, place, drop, m_ledTo);
    }

    /// <summary>A tap there does something. Before that, as while a window lies over what is meant, the hand would promise too much.</summary>
    private static bool IsHeard(Vector2 place) => UIUtility.RaycastAll(place) is not [var nearest, ..] ? !Controls.IsHeld(Held.Field)
        : nearest.sceneObject.FindInParents<UIAnimator>() is not { } button || button.isAnswering && !Pressables.IsVeil(((RectTransform)button.transform).screenRect);

    /// <summary>The origin of an element may lie in one of its corners.</summary>
    private static Vector3 MiddleOf(Transform target) =>
        target is RectTransform element ? element.TransformPoint(new(element.rect.center, 0)) : target.position;
}

/// <summary>Makes guide markers.</summary>
public static class Util
{
    private const string BUNDLE = "prefabs_tutorial";

    public sealed class CreateGuideMarkerRequest
    {
        public bool isDone { get; private set; }

        public TutorialGuideMarker marker
        {
            get => field ?? throw new InvalidOperationException("The marker has not been made yet: wait for isDone.");
            internal set => (field, isDone) = (value, true);
        }
    }

    public static Flow LoadBundleTutorial() => resources.LoadBundleAsyncWithCache(BUNDLE, AssetBundleLoadType.Normal);

    /// <summary>For something to tap.</summary>
    public static CreateGuideMarkerRequest CreateGuideMarkerAsync() => Create("Canvas_guide_marker");

    /// <summary>For something to drag.</summary>
    public static CreateGuideMarkerRequest CreateGuideMarkerDragAsync() => Create("Canvas_guide_marker_swipe");

    private static CreateGuideMarkerRequest Create(string template)
    {
        var request = new CreateGuideMarkerRequest();
        resources.LoadAssetBundleAsync<Template>(BUNDLE, template, asset =>
        {
            if (asset is Template loaded)
                request.marker = SceneObject.Copy(loaded).Get<TutorialGuideMarker>();
        });
        return request;
    }
}
