namespace Desktop.Drawing3D;

using Engine;

/// <summary>The graphics card's copies of the shapes that have been drawn, for as long as their bundles are open.</summary>
internal sealed class MeshStore
{
    private const int SWEEP_FRAMES = 600;

    private readonly Dictionary<ModelMesh, (GpuMesh copy, ModelGeometry owner)> m_copies = [];
    private readonly List<ModelMesh> m_gone = [];
    private int m_frame;

    public GpuMesh Get(ModelGeometry owner, ModelMesh mesh)
    {
        if (!m_copies.TryGetValue(mesh, out var known))
            m_copies[mesh] = known = (new GpuMesh(mesh), owner);
        return known.copy;
    }

    /// <summary>Frees now and then what belongs to closed bundles.</summary>
    public void Sweep()
    {
        if (++m_frame % SWEEP_FRAMES != 0)
            return;
        foreach (var (mesh, (copy, owner)) in m_copies)
        {
            if (!owner.isDestroyed)
                continue;
            copy.Unload();
            m_gone.Add(mesh);
        }
        foreach (var mesh in m_gone)
            m_copies.Remove(mesh);
        m_gone.Clear();
    }
}
