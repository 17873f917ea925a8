namespace Desktop.Drawing3D;

using System.Runtime.InteropServices;
using Raylib_cs;
using Color = Engine.Color;

/// <summary>A picture to draw into, then to be used as a texture.</summary>
internal sealed unsafe partial class Target : IDisposable
{
    private const uint READ_FROM = 0x8CA8, DRAW_TO = 0x8CA9;
    private const int COLOR = 0x4000, DEPTH = 0x100;
    private const int NEAREST = 0x2600, LINEAR = 0x2601, SMALLER_COPIES = 0x2703, CLAMP_TO_EDGE = 0x812F;

    private readonly uint m_buffer, m_depth;

    public readonly int width, height;
    public readonly uint texture;

    /// <param name="isStretched">It is shown at another size than its own.</param>
    public Target(int width, int height, bool hasDepth = true, bool isStretched = true)
    {
        (this.width, this.height) = (width, height);
        m_buffer = Rlgl.LoadFramebuffer();
        Rlgl.EnableFramebuffer(m_buffer);
        texture = Rlgl.LoadTexture(null, width, height, PixelFormat.UncompressedR8G8B8A8, 1);
        Rlgl.FramebufferAttach(m_buffer, texture, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        if (hasDepth)
        {
            m_depth = Rlgl.LoadTextureDepth(width, height, true);
            Rlgl.FramebufferAttach(m_buffer, m_depth, FramebufferAttachType.Depth, FramebufferAttachTextureType.Renderbuffer, 0);
        }
        Rlgl.DisableFramebuffer();
        Rlgl.TextureParameters(texture, Rlgl.TEXTURE_MIN_FILTER, isStretched ? LINEAR : NEAREST);
        Rlgl.TextureParameters(texture, Rlgl.TEXTURE_MAG_FILTER, isStretched ? LINEAR : NEAREST);
        Rlgl.TextureParameters(texture, Rlgl.TEXTURE_WRAP_S, CLAMP_TO_EDGE);
        Rlgl.TextureParameters(texture, Rlgl.TEXTURE_WRAP_T, CLAMP_TO_EDGE);
    }

    public bool IsAsLargeAs(Target other) => width == other.width && height == other.height;

    public void Begin(Color background)
    {
        Rlgl.DrawRenderBatchActive();
        Resume();
        Rlgl.ClearColor(Byte(background.r), Byte(background.g), Byte(background.b), Byte(background.a));
        Rlgl.ClearScreenBuffers();

        static byte Byte(float part) => (byte)(Math.Clamp(part, 0, 1) * 255 + .5f);
    }

    /// <summary>Draws on after another picture.</summary>
    public void Resume()
    {
        Rlgl.EnableFramebuffer(m_buffer);
        Rlgl.Viewport(0, 0, width, height);
    }

    /// <summary>Draws over what is there, in front of everything.</summary>
    public void Continue()
    {
        Rlgl.DrawRenderBatchActive();
        Resume();
        Rlgl.ColorMask(false, false, false, false);
        Rlgl.ClearScreenBuffers();
        Rlgl.ColorMask(true, true, true, true);
    }

    public static void End()
    {
        Rlgl.DrawRenderBatchActive();
        Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
    }

    /// <summary>Takes over the whole of another picture of the same size, with its depths, and goes on from there.</summary>
    public void Copy(Target other)
    {
        Rlgl.DrawRenderBatchActive();
        Rlgl.BindFramebuffer(READ_FROM, other.m_buffer);
        Rlgl.BindFramebuffer(DRAW_TO, m_buffer);
        CopyBuffer(0, 0, width, height, 0, 0, width, height, COLOR | DEPTH);
        Resume();
    }

    /// <summary>Smaller and smaller copies, for pictures that are finer than the screen, and for what glows.</summary>
    public void MakeSmallerCopies()
    {
        int copies;
        Rlgl.GenTextureMipmaps(texture, width, height, PixelFormat.UncompressedR8G8B8A8, &copies);
        Rlgl.TextureParameters(texture, Rlgl.TEXTURE_MIN_FILTER, SMALLER_COPIES);
    }

    public void Dispose()
    {
        Rlgl.UnloadTexture(texture);
        Rlgl.UnloadFramebuffer(m_buffer); // takes its depth along
    }

    // The binding's own method lacks the parameters.
    [LibraryImport("raylib", EntryPoint = "rlBlitFramebuffer")]
    private static partial void CopyBuffer(int fromLeft, int fromTop, int fromRight, int fromBottom, int toLeft, int toTop, int toRight, int toBottom, int parts);
}
