namespace Desktop.Drawing3D;

using Engine;
using Raylib_cs;

/// <summary>A mesh on the graphics card. The library's own meshes have no room for paint, so this goes one layer below them.</summary>
internal sealed unsafe class GpuMesh
{
    private const int UNSIGNED_BYTES = 0x1401, SHORTS = 0x1402, TEN_BITS = 0x8D9F;

    private readonly uint m_array, m_vertices, m_indices;
    private readonly int m_count;

    /// <summary>For sorting: the same for the same mesh.</summary>
    public uint id => m_array;

    public readonly float reach;

    public GpuMesh(ModelMesh mesh)
    {
        (m_count, reach) = (mesh.indices.Length, mesh.reach);
        if (m_count == 0)
            return;
        m_array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(m_array);
        fixed (ModelVertex* vertices = mesh.vertices)
            m_vertices = Rlgl.LoadVertexBuffer(vertices, mesh.vertices.Length * ModelVertex.SIZE, false);
        Attribute(0, 3, SHORTS, 0);
        Attribute(1, 2, UNSIGNED_BYTES, 6);
        Attribute(2, 4, TEN_BITS, 8);
        Attribute(3, 4, SHORTS, 12);
        Attribute(4, 2, SHORTS, 20);
        Attribute(5, 4, UNSIGNED_BYTES, 24, isPart: false);
        Attribute(6, 4, UNSIGNED_BYTES, 28);
        fixed (ushort* indices = mesh.indices)
            m_indices = Rlgl.LoadVertexBufferElement(indices, m_count * sizeof(ushort), false);
        Rlgl.DisableVertexArray();
    }

    public int triangles => m_count / 3;

    /// <summary>Leaves the mesh at work: whoever draws the last one calls <see cref="EndDrawing"/>.</summary>
    public void Draw(int copies = 1)
    {
        if (m_count == 0)
            return;
        Rlgl.EnableVertexArray(m_array);
        if (copies == 1)
            Rlgl.DrawVertexArrayElements(0, m_count, null);
        else
            Rlgl.DrawVertexArrayElementsInstanced(0, m_count, null, copies);
    }

    /// <summary>Draws a part of it.</summary>
    public void Draw(int firstIndex, int count)
    {
        Rlgl.EnableVertexArray(m_array);
        Rlgl.DrawVertexArrayElements(firstIndex, count, null);
    }

    /// <summary>Draws triangles that it is only told now, and which take the place of some that it had.</summary>
    public void Draw(ReadOnlySpan<ushort> indices, int firstIndex)
    {
        Rlgl.EnableVertexArray(m_array);
        fixed (ushort* first = indices)
            Rlgl.UpdateVertexBufferElements(m_indices, first, indices.Length * sizeof(ushort), firstIndex * sizeof(ushort));
        Rlgl.DrawVertexArrayElements(firstIndex, indices.Length, null);
    }

    public static void EndDrawing() => Rlgl.DisableVertexArray();

    public void Unload()
    {
        if (m_count == 0)
            return;
        Rlgl.UnloadVertexArray(m_array);
        Rlgl.UnloadVertexBuffer(m_vertices);
        Rlgl.UnloadVertexBuffer(m_indices);
    }

    private static void Attribute(uint place, int count, int type, int offset, bool isPart = true)
    {
        Rlgl.SetVertexAttribute(place, count, type, isPart, ModelVertex.SIZE, offset);
        Rlgl.EnableVertexAttribute(place);
    }
}
