namespace Pictures;

using Raylib_cs;

/// <summary>
/// What the machine can do at best: as many triangles as a scene has, spread over the whole window, drawn by the library alone
/// with its plainest shader.
/// </summary>
internal sealed class BareLoop : IDisposable
{
    /// <summary>Indices have 16 bits.</summary>
    private const int MOST_TRIANGLES = 20000;

    private readonly List<Mesh> m_meshes = [];
    private readonly Material m_material = Raylib.LoadMaterialDefault();
    private readonly Camera3D m_camera = new(new(0, 10, 0), Vector3.Zero, Vector3.UnitZ, 10, CameraProjection.Orthographic);

    public BareLoop(int triangles)
    {
        for (var left = triangles; left > 0; left -= MOST_TRIANGLES)
        {
            var side = Math.Max(1, (int)MathF.Sqrt(Math.Min(left, MOST_TRIANGLES) / 2f));
            m_meshes.Add(Raylib.GenMeshPlane(18, 10f / ((triangles - 1) / MOST_TRIANGLES + 1), side, side));
        }
    }

    public void Frame()
    {
        Raylib.BeginDrawing();
        Raylib.ClearBackground(Color.SkyBlue);
        Raylib.BeginMode3D(m_camera);
        for (var i = 0; i < m_meshes.Count; i++)
            Raylib.DrawMesh(m_meshes[i], m_material, Matrix4x4.Transpose(Matrix4x4.CreateTranslation(0, 0, (i + .5f) * 10f / m_meshes.Count - 5)));
        Raylib.EndMode3D();
        Raylib.EndDrawing();
    }

    public void Dispose()
    {
        foreach (var mesh in m_meshes)
            Raylib.UnloadMesh(mesh);
    }
}
