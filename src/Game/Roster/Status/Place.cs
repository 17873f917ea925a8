namespace Kelvo.UI;

/// <summary>Where an element lies within its parent.</summary>
internal readonly record struct Place(Vector2 anchorMin, Vector2 anchorMax, Vector2 pivot, Vector2 sizeDelta, Vector2 anchoredPosition, Vector3 scale)
{
    public static Place Of(RectTransform element)
        => new(element.anchorMin, element.anchorMax, element.pivot, element.sizeDelta, element.anchoredPosition, element.localScale);

    public void Give(RectTransform element)
    {
        (element.anchorMin, element.anchorMax, element.pivot) = (anchorMin, anchorMax, pivot);
        (element.sizeDelta, element.anchoredPosition, element.localScale) = (sizeDelta, anchoredPosition, scale);
    }
}
