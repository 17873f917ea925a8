public static class ExtentionGameObject
{
    public static void SetLayerRecursively(this SceneObject sceneObject, int layer)
    {
        sceneObject.layer = layer;
        foreach (var child in sceneObject.transform.children)
            child.sceneObject.SetLayerRecursively(layer);
    }

    /// <summary>Shows or hides everything solid in the object and below it, and leaves all else of it at work.</summary>
    public static void SetVisibleAllMeshRenderer(this SceneObject sceneObject, bool isVisible)
    {
        foreach (var renderer in sceneObject.FindAll<ModelRenderer>())
            renderer.isEnabled = isVisible;
    }

    /// <summary>Whether the object stays when the scene changes.</summary>
    public static bool IsDontDestroyObject(this SceneObject sceneObject) => sceneObject.scene?.name == Scenes.KEPT_NAME;
}
