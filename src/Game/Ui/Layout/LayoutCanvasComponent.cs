namespace Kelvo.Layout;

/// <summary>Has its element take a part of the screen. What lies below it is laid out there.</summary>
public class LayoutCanvasComponent : Component
{
    [Authored] private ELayoutTarget m_LayoutTarget = ELayoutTarget.CenterFit;

    /// <summary>Times the size that fits.</summary>
    [Authored] private float m_AdjustScale = 1;

    private Vector2 m_fitted;

    protected virtual ELayoutTarget target => m_LayoutTarget;
    protected virtual bool isWanted => LayoutCanvasManager.instance is { EnableLayoutAdjust: true };

    protected override void OnEnabled() => m_fitted = default;

    protected override void OnLateUpdate()
    {
        if (m_fitted == Screen.size || !isWanted)
            return;
        m_fitted = Screen.size;
        var area = LayoutCanvasManager.instance.GetArea(target);
        var element = (RectTransform)transform;
        element.anchorMin = element.anchorMax = new(0.5f);
        element.pivot = area.pivot;
        element.sizeDelta = area.size;
        element.anchoredPosition = area.position;
        element.localScale = new(area.scale * m_AdjustScale, area.scale * m_AdjustScale, 1);
    }
}

/// <summary>A window or menu: it keeps its shape and stands in the middle.</summary>
public sealed class LayoutCanvasKeepAspectComponent : LayoutCanvasComponent
{
    protected override ELayoutTarget target => ELayoutTarget.CenterFit;
    protected override bool isWanted => base.isWanted && LayoutCanvasManager.instance.EnableKeepAspect;
}

/// <summary>The ground of a screen: it keeps its shape and covers everything.</summary>
public sealed class LayoutCanvasFillScreenComponent : LayoutCanvasComponent
{
    protected override ELayoutTarget target => ELayoutTarget.CenterFill;
    protected override bool isWanted => base.isWanted && LayoutCanvasManager.instance.EnableKeepAspect;
}
