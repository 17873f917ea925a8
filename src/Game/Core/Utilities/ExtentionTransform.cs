public static class ExtentionTransform
{
    public static void SetPosX(this Transform transform, float value) => transform.position = transform.position with { X = value };
    public static void SetPosY(this Transform transform, float value) => transform.position = transform.position with { Y = value };
    public static void SetPosZ(this Transform transform, float value) => transform.position = transform.position with { Z = value };
    public static void SetLocalPosY(this Transform transform, float y) => transform.localPosition = transform.localPosition with { Y = y };
    public static void SetScaleX(this Transform transform, float value) => transform.localScale = transform.localScale with { X = value };
    public static void SetScaleY(this Transform transform, float value) => transform.localScale = transform.localScale with { Y = value };
    public static void SetScaleZ(this Transform transform, float value) => transform.localScale = transform.localScale with { Z = value };

    /// <summary>Gives the object a size in the world, whatever those above it have.</summary>
    public static void SetScaleNotAffectedByParent(this Transform transform, Vector3 scale)
    {
        var (local, lossy) = (transform.localScale, transform.lossyScale);
        transform.localScale = new(Fit(local.X, lossy.X, scale.X), Fit(local.Y, lossy.Y, scale.Y), Fit(local.Z, lossy.Z, scale.Z));

        static float Fit(float local, float lossy, float scale) => IsZero(lossy) ? 0 : local / lossy * scale;
    }

    /// <summary>The same for a world size that the caller knows, and never below a least one.</summary>
    public static void SetScaleNotAffectedByParent(this Transform transform, Vector3 scale, Vector3 lossyScale, float min)
    {
        var local = transform.localScale;
        transform.localScale = new(Fit(local.X, lossyScale.X, scale.X), Fit(local.Y, lossyScale.Y, scale.Y), Fit(local.Z, lossyScale.Z, scale.Z));

        float Fit(float own, float lossy, float wanted) => IsZero(lossy) ? min : MathF.Max(min, own / lossy * wanted);
    }

    private static bool IsZero(float value) => MathF.Abs(value) < 1e-6f;

    /// <summary>Moves the object below another one, into its middle, unturned and in its own size.</summary>
    public static void SetParentClean(this Transform transform, Transform? parent)
    {
        transform.SetParent(parent);
        transform.localPosition = Vector3.Zero;
        transform.localRotation = Quaternion.Identity;
        transform.localScale = Vector3.One;
    }

    /// <summary>The first object below with this name or path, a direct child before a deeper one.</summary>
    public static Transform? FindChildRecursive(this Transform transform, string name)
    {
        if (transform.FindChild(name) is { } direct)
            return direct;
        foreach (var child in transform.children)
            if (child.FindChildRecursive(name) is { } found)
                return found;
        return null;
    }
}
