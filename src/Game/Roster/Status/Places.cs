namespace Kelvo.UI;

using Engine;

internal static class Places
{
    /// <summary>Gives the element the anchors, size and position of another one of the same parent.</summary>
    public static void TakePlaceOf(this RectTransform element, RectTransform place)
    {
        (element.anchorMin, element.anchorMax, element.pivot) = (place.anchorMin, place.anchorMax, place.pivot);
        (element.sizeDelta, element.anchoredPosition) = (place.sizeDelta, place.anchoredPosition);
    }
}
