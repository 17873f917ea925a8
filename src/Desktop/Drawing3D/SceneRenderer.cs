namespace Desktop.Drawing3D;

using System.Numerics;
using System.Runtime.CompilerServices;
using Engine;
using Raylib_cs;
using Color = Engine.Color;
using Material = Engine.Material;

/// <summary>Draws what the cameras of the game see: first the pictures that images show, then the scene behind the interface.</summary>
internal sealed class SceneRenderer
{
    private readonly CardCopies<ModelMesh, GpuMesh> m_meshes = new(static mesh => new(mesh), static copy => copy.Unload());
    private readonly CardCopies<RenderTexture, Target> m_pictures;

    private readonly List<Camera> m_cameras = [];
    private readonly ConditionalWeakTable<ModelGeometry, object> m_prepared = [];
    private readonly StillShadows m_stillShadows;
    private readonly MovingShadows m_movingShadows;
    private readonly ModelPainter m_painter;
    private readonly Finish m_finish = new();
    private readonly Sky m_sky = new();
    private readonly StillPicture m_still = new();
    private Target? m_view;
    private Quality m_quality = Quality.low;

    public SceneRenderer()
    {
        m_pictures = new(texture => new(texture.width * pictureFineness, texture.height * pictureFineness), static picture => picture.Dispose());
        var noise = new NoisePicture();
        var modesty = new Modesty();
        m_stillShadows = new StillShadows(m_meshes, noise, modesty);
        var stillness = new Stillness();
        m_movingShadows = new MovingShadows(m_meshes, stillness);
        m_painter = new ModelPainter(m_meshes, m_stillShadows, m_movingShadows, noise, modesty, stillness);
    }

    public Quality quality
    {
        get => m_quality;
        set
        {
            if (value.hasPixelLight != m_quality.hasPixelLight)
            {
                m_prepared.Clear(); // that takes other shaders
                m_pictures.Clear();
            }
            m_quality = value;
            Forget();
        }
    }

    /// <summary>Samples along each edge of a pixel in the pictures of menus: the window shows them smaller and smooth.</summary>
    private int pictureFineness => quality.hasPixelLight ? 2 : 1;

    /// <summary>What was drawn last, for measurements.</summary>
    public int drawnTriangles => m_painter.triangles;
    public int drawnModels => m_painter.models;
    public int keptMeshes => m_meshes.count;
    public int keptPictures => m_pictures.count;

    /// <summary>The library's number of the picture that a camera draws into; its first row is the upper one.</summary>
    public uint TextureOf(RenderTexture texture) => PictureOf(texture).texture;

    /// <summary>Has the next frame drawn whole, as it is while the camera moves: that takes longest.</summary>
    public void Forget() => m_still.Forget();

    /// <summary>To be called once a frame, before the interface is drawn into the window.</summary>
    public void Draw()
    {
        m_painter.Begin(quality);
        m_cameras.Clear();
        m_cameras.AddRange(Camera.active);
        m_cameras.Sort(static (a, b) => a.order.CompareTo(b.order));

        foreach (var camera in m_cameras)
            if (camera.targetTexture is { } texture)
                DrawPicture(camera, PictureOf(texture));

        var isFirst = true;
        foreach (var camera in m_cameras)
        {
            if (camera.targetTexture != null)
                continue;
            DrawView(camera, isFirst);
            isFirst = false;
        }
        if (!isFirst)
            m_finish.Show(m_view!, quality, Scenery.current, m_painter.outlined);
        m_meshes.Sweep();
        m_pictures.Sweep();
    }

    /// <summary>
    /// Brings all models of the loaded scenes to the graphics card, also those that are still hidden. To be called while there is
    /// nothing to see.
    /// </summary>
    public void Prepare()
    {
        m_painter.Begin(quality);
        foreach (var root in Scenes.AllRoots())
            foreach (var model in root.sceneObject.FindAll<ModelRenderer>(includeInactive: true))
                if (model.geometry is { } geometry && m_prepared.TryAdd(geometry, this))
                    m_painter.Prepare(model);
    }

    private void DrawPicture(Camera camera, Target picture)
    {
        picture.Begin(camera.background);
        // Upside down, so that the first row is the upper one, as in the pictures of bundles.
        m_painter.Draw(camera, camera.view * camera.projection * Matrix4x4.CreateScale(1, -1, 1), picture, isPicture: true);
        Target.End();
    }

    private void DrawView(Camera camera, bool isFirst)
    {
        var window = Screen.window;
        var scale = MathF.Min(quality.scale, quality.mostLines / window.Y);
        var (width, height) = ((int)(window.X * scale), (int)(window.Y * scale));
        if (m_view == null || m_view.width != width || m_view.height != height)
        {
            m_view?.Dispose();
            m_view = new Target(width, height);
        }

        var seen = camera.view * camera.projection;
        if (isFirst)
        {
            // PERF: one thing a frame. Where a shadow has changed, the ground follows in the next one.
            var hasMended = m_painter.PaintGround(camera, height, isNew: false);
            m_stillShadows.Update(mayRenew: !hasMended);
            m_painter.PaintGround(camera, height, isNew: true);
            m_view.Begin(camera.background.a > 0 ? camera.background.WithAlpha(0) : Scenery.current.skyBottom.WithAlpha(0));
            if (camera.background.a <= 0)
                m_sky.Draw(camera, Scenery.current);
        }
        else
            m_view.Continue();
        m_painter.Draw(camera, seen, m_view, isPicture: false, isFirst ? m_still : null);
        Target.End();
        if (isFirst)
            m_movingShadows.Draw(camera, quality.castSize);
    }

    private Target PictureOf(RenderTexture texture) => m_pictures.Get(texture, texture);
}
