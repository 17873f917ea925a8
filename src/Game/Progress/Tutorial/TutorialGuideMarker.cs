namespace Kelvo.Tutorial;

using Engine;

/// <summary>A hand that shows what to touch next. It follows its target.</summary>
public sealed class TutorialGuideMarker : Component, ITutorialGuideMarker
{
    [Authored] private Transform m_marker;

    /// <summary>Keeps upright, whichever way the marker turns.</summary>
    [Authored] private Transform? m_hand;

    private Transform? m_target;

    /// <summary>Without a target it stays where it is.</summary>
    public void SetTarget(Transform? target) => m_target = target;

    public void SetActive(bool isActive) => sceneObject.SetActive(isActive);
    public void Deactivate() => SetActive(false);
    public void SetSortingOrder(int order) => Get<Canvas>().sortingOrder = order;
    public void SetUpdateMode(AnimatorUpdateMode mode) => m_marker.sceneObject.Get<Animator>().updateMode = mode;

    public void SetCanvas(Camera? camera, RenderMode renderMode)
    {
        var canvas = Get<Canvas>();
        (canvas.camera, canvas.renderMode) = (camera, renderMode);
    }

    protected override void OnLateUpdate()
    {
        if (m_target == null || !m_target.sceneObject.IsAlive())
            return;
        // The origin of an element may lie in one of its corners.
        m_marker.position = m_target is RectTransform element ? element.TransformPoint(new(element.rect.center, 0)) : m_target.position;
        m_marker.localRotation = m_target.localRotation;
        m_hand?.localRotation = System.Numerics.Quaternion.Inverse(m_target.localRotation);
    }
}

/// <summary>Makes guide markers.</summary>
public static class Util
{
    private const string BUNDLE = "prefabs_tutorial";

    public sealed class CreateGuideMarkerRequest
    {
        public bool isDone => marker != null;
        public TutorialGuideMarker? marker { get; internal set; }
    }

    public static IEnumerator<Step?> LoadBundleTutorial()
    {
        yield return Step.Run(ResourceManager.instance.LoadBundleAsyncWithCache(BUNDLE, AssetBundleLoadType.Normal));
    }

    /// <summary>For something to tap.</summary>
    public static CreateGuideMarkerRequest CreateGuideMarkerAsync() => Create("Canvas_guide_marker");

    /// <summary>For something to drag.</summary>
    public static CreateGuideMarkerRequest CreateGuideMarkerDragAsync() => Create("Canvas_guide_marker_swipe");

    private static CreateGuideMarkerRequest Create(string template)
    {
        var request = new CreateGuideMarkerRequest();
        ResourceManager.instance.LoadAssetBundleAsync<Template>(BUNDLE, template, asset =>
        {
            if (asset is Template loaded)
                request.marker = SceneObject.Copy(loaded).Get<TutorialGuideMarker>();
        });
        return request;
    }
}
