namespace Engine;

/// <summary>What the host draws: models as cameras see them, in the light of the scenery.</summary>
internal static class Drawing
{
    public static void Reset()
    {
        Camera.Reset();
        ModelRenderer.Reset();
        Scenery.Reset();
        Lamp.Reset();
    }
}
