namespace Desktop.Drawing3D;

using Raylib_cs;

/// <summary>Distances from the sun.</summary>
internal sealed class DepthMap
{
    private readonly uint m_buffer;

    public readonly int size;
    public readonly uint texture;

    public DepthMap(int size)
    {
        this.size = size;
        m_buffer = Rlgl.LoadFramebuffer();
        Rlgl.EnableFramebuffer(m_buffer);
        texture = Rlgl.LoadTextureDepth(size, size, false);
        Rlgl.FramebufferAttach(m_buffer, texture, FramebufferAttachType.Depth, FramebufferAttachTextureType.Texture2D, 0);
        Rlgl.DisableFramebuffer();
    }

    public void Begin()
    {
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableFramebuffer(m_buffer);
        Rlgl.Viewport(0, 0, size, size);
        Rlgl.ClearScreenBuffers();
    }
}
