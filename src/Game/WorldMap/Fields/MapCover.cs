namespace Kelvo.Battle.Field;

/// <summary>Heights that lie over the chips of a field. What stood on the chips there is gone.</summary>
public sealed class MapCover : Component
{
    /// <summary>What they cover, seen from above.</summary>
    [Authored] public Vector2[][] m_outlines = [];

    public void Clear(MapChip chip)
    {
        foreach (var thing in chip.sceneObject.FindAll<ModelRenderer>())
            if (thing.surface == ModelSurface.Solid && Covers(thing.transform.position))
                Destroy(thing.sceneObject);
        // The places of breakable things keep their numbers.
        foreach (var marker in chip.sceneObject.FindAll<MapChipObject>())
            if (Covers(marker.transform.position))
                marker.m_template = null;
    }

    private bool Covers(Vector3 place)
    {
        var isInside = false;
        foreach (var outline in m_outlines)
            for (var i = 0; i < outline.Length; i++)
            {
                var (a, b) = (outline[i], outline[(i + 1) % outline.Length]);
                if (a.Y <= place.Z != b.Y <= place.Z && place.X < a.X + (place.Z - a.Y) / (b.Y - a.Y) * (b.X - a.X))
                    isInside = !isInside;
            }
        return isInside;
    }
}
