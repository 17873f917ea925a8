using Engine;

public static class ExtentionGameObject
{
    public static void SetLayerRecursively(this SceneObject sceneObject, int layer)
    {
        sceneObject.layer = layer;
        foreach (var child in sceneObject.transform.children)
            child.sceneObject.SetLayerRecursively(layer);
    }
}
