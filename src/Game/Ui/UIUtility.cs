namespace Kelvo.UI;

/// <summary>What lies under a point of the screen, and the catcher of taps that all screens share.</summary>
public static class UIUtility
{
    public static List<CanvasHit> RaycastAll(Vector2 screenPosition) => EventSystem.current?.RaycastAll(screenPosition) ?? [];
    public static bool IsGUIHit(Vector2 screenPosition) => RaycastAll(screenPosition).Count > 0;

    /// <summary>Whether the nearest element at the point is this one or lies in it.</summary>
    public static bool IsGUIHit(Vector2 screenPosition, SceneObject gameObject) =>
        RaycastAll(screenPosition) is [var nearest, ..] && nearest.sceneObject.transform.IsWithin(gameObject.transform);

    /// <summary>Whether a tap there would reach the scene behind the interface.</summary>
    public static bool Can3DTap(Vector2 screenPosition) => EventSystem.current != null && !IsGUIHit(screenPosition);

    /// <summary>The invisible catcher of taps, made on first use.</summary>
    public static async Flow<TapBackgroundTransparent> CreateTapBackgroundTransparent(Transform? markerParent = null)
    {
        if (TapBackgroundTransparent.instance.IsAlive())
        {
            await TapBackgroundTransparent.instance.Initialize(null);
            return TapBackgroundTransparent.instance;
        }
        var template = new Asset<Template>("prefabs_commonui/Canvas_CancelBackgroundTransparent", AssetBundleLoadType.Static);
        await template.Prepare();
        var background = SceneObject.Copy(template.Load()).Get<TapBackgroundTransparent>();
        await background.Initialize(markerParent);
        return background;
    }
}
