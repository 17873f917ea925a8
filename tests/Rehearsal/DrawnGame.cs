namespace Rehearsal;

using Desktop.Drawing2D;
using Desktop.Drawing3D;
using Desktop.Window;
using Kelvo.Tests;
using Raylib_cs;

/// <summary>The real game in a window that draws a picture when it is asked to.</summary>
internal sealed class DrawnGame : IDisposable
{
    private readonly CanvasRenderer m_canvas;
    private readonly DrawList m_list = new();

    public DrawnGame(int width = 1280, int height = 720)
    {
        window = new("Rehearsal", width, height, isFullScreen: false, isRehearsed: true);
        Picture.areShown = true;
        scene = new() { quality = Quality.medium }; // its shaders need the window
        m_canvas = new(texture => scene.TextureOf((RenderTexture)texture));
        Screen.Resize(width, height);
    }

    public GameWindow window { get; }
    public SceneRenderer scene { get; }
    public int keptPictures => m_canvas.keptPictures;

    /// <param name="look">Called when everything has been drawn, before the picture is shown.</param>
    public void Draw(Action? look = null)
    {
        window.Update();
        Raylib.BeginDrawing();
        Raylib.ClearBackground(Raylib_cs.Color.Black);
        scene.Draw();
        CanvasSystem.Draw(m_list);
        m_canvas.Draw(m_list);
        look?.Invoke();
        Raylib.EndDrawing();
    }

    public void Dispose() => window.Dispose();
}
