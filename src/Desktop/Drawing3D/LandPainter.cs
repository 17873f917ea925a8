namespace Desktop.Drawing3D;

using System.Numerics;
using System.Runtime.InteropServices;
using Engine;
using Raylib_cs;
using Color = Engine.Color;

/// <summary>
/// Draws the ground. Where the processor draws, the ground of a place has been painted from above, with its light, and while the
/// camera moves, as it always does in a battle, each frame only looks up there what it sees.
/// </summary>
internal sealed class LandPainter(StillShadows stillShadows, MovingShadows movingShadows)
{
    private const int SHADE = 1, CASTS = 2, GROUND = 5;

    /// <summary>What lies around a battle field is wider, and seldom seen.</summary>
    private const float WIDEST = 200;

    /// <summary>Pixels along each side of the picture from above.</summary>
    private const float LARGEST = 3072;

    /// <summary>Seen from nearer than this, against the fineness of the picture from above, the ground is drawn as elsewhere.</summary>
    private const float MOST_STRETCHED = 1.75f;

    /// <summary>So far beyond the field its picture reaches.</summary>
    private static readonly Vector2 s_edge = Vector2.One;

    /// <summary>Pieces are painted so much larger, and the hole around them so much smaller: else their sides would be seen between them.</summary>
    private const float OVERLAP = .001f;

    private readonly ShaderProgram m_plain = Form(), m_painted = Form("PAINTED"), m_shaded = Form("PAINTED", "SHADED");
    private readonly ShaderProgram m_above = Form("PAINTED", "FROM_ABOVE"), m_ready = Form("READY"), m_readyShaded = Form("READY", "SHADED");
    private readonly CardCopies<ModelMesh, LandMesh> m_meshes = new(static mesh => new(mesh), static copy => copy.Unload());
    private readonly List<Land> m_lands = [], m_field = [];
    private readonly ViewValues m_fromAbove = new();
    private readonly ThingValues m_thing = new();
    private ViewValues m_view = new();
    private bool m_isPlace;
    private int m_drawing;

    private Target? m_ground;
    private Matrix4x4 m_groundCamera;
    private Vector2 m_low, m_high;

    /// <summary>Pixels for a unit of the scene in the picture from above; 0 without one.</summary>
    private float m_fineness;

    /// <summary>Sun, sky, ground, lamps and fineness with which it was painted.</summary>
    private (Vector3, Vector3, Vector3, Vector3, float) m_light;

    /// <summary>Between two corners, given by x and z.</summary>
    private readonly record struct Plan(Vector2 low, Vector2 high) : IArea
    {
        public bool Reaches(Vector3 middle, float radius)
        {
            var at = new Vector2(middle.X, middle.Z);
            return (at - Vector2.Clamp(at, low, high)).Length() < radius;
        }
    }

    /// <param name="pixels">For a unit of the scene.</param>
    /// <param name="isReady">Its level parts are looked up in the picture from above.</param>
    private readonly record struct Land(ModelRenderer model, Matrix4x4 place, LandMesh mesh, float pixels, bool isReady)
    {
        /// <summary>Pixels for a step of paint.</summary>
        public float sharpness => pixels * place.Scale() * ModelVertex.PAINT_RANGE * .8f;
    }

    private static ShaderProgram Form(params ReadOnlySpan<string> defines) => new("land.vs", "land.fs", defines);

    /// <summary>To be called before the land of another view is added.</summary>
    /// <param name="isPlace">It is seen in the light of the place, not in that of a menu.</param>
    public void Begin(ViewValues view, bool isPlace)
    {
        m_isPlace = isPlace;
        m_meshes.Sweep();
        m_lands.Clear();
        m_view = view;
        m_drawing++;
    }

    public void Add(in ModelPainter.Seen seen, ModelMesh mesh)
    {
        var geometry = seen.model.geometry!;
        var pixels = seen.width / (2 * geometry.radius * seen.place.Scale());
        var isInPicture = m_isPlace && m_fineness > 0 && IsOfField(seen.model);
        var isReady = isInPicture && pixels < m_fineness * MOST_STRETCHED;
        // Borders of the coarsest mesh would show their corners so near, where only few pieces are in sight.
        if (isInPicture && !isReady)
            mesh = geometry.levels[Math.Max(0, geometry.levels.Length - 2)];
        m_lands.Add(new(seen.model, seen.place, m_meshes.Get(mesh, geometry), pixels, isReady));
    }

    /// <summary>As if nobody cast a shadow: that is cheaper, and most of the land has none.</summary>
    /// <returns>How many triangles that took.</returns>
    public int Draw()
    {
        // What is steep comes first: the sides of a piece end where the next one begins, and would show there.
        var triangles = 0;
        foreach (ref readonly var land in CollectionsMarshal.AsSpan(m_lands))
        {
            Use(m_painted, land);
            triangles += land.mesh.Draw(land.isReady ? LandPart.Steep : LandPart.Painted, LandPart.Steep);
        }
        foreach (ref readonly var land in CollectionsMarshal.AsSpan(m_lands))
        {
            Use(land.isReady ? m_ready : land.sharpness < LandMesh.LEAST_SHARPNESS ? m_painted : m_plain, land);
            triangles += land.mesh.Draw(LandPart.Plain, land.isReady ? LandPart.Painted : LandPart.Plain);
        }
        return triangles;
    }

    /// <summary>Once more what lies in the shadow of somebody.</summary>
    /// <param name="onlyChanged">Where it no longer is as in the picture that is kept.</param>
    public int Shade(bool onlyChanged = false)
    {
        var triangles = 0;
        foreach (ref readonly var land in CollectionsMarshal.AsSpan(m_lands))
        {
            var (level, steep) = land.mesh.Find(new MovingShadows.Area(movingShadows, onlyChanged), land.place);
            if (steep > 0)
            {
                Use(m_shaded, land);
                land.mesh.DrawFound(level, steep);
            }
            if (level > 0)
            {
                Use(land.isReady ? m_readyShaded : m_shaded, land);
                land.mesh.DrawFound(0, level);
            }
            triangles += level + steep;
        }
        return triangles;
    }

    /// <summary>Paints the ground from above.</summary>
    /// <param name="fineness">Pixels for a unit of the scene; 0 has all drawn as it is seen.</param>
    /// <param name="isNew">All of it, if place or light is another one; else only where a shadow has changed.</param>
    /// <returns>Whether there was something to paint.</returns>
    public bool Paint(Camera eye, float fineness, bool isNew)
    {
        var scenery = Scenery.current;
        var light = (scenery.sun, scenery.sky, scenery.ground, stillShadows.glow, fineness);
        var (low, high) = stillShadows.change;
        if (isNew != (light != m_light || low.X == float.MinValue))
            return false;
        stillShadows.ForgetChange();
        if (isNew)
        {
            m_light = light;
            (low, high) = (new(float.MinValue), new(float.MaxValue));
            Measure(fineness);
        }
        (low, high) = (Vector2.Max(low, m_low), Vector2.Min(high, m_high));
        if (m_fineness == 0 || low.X > high.X || low.Y > high.Y)
            return false;
        // What lies around the field belongs to its edge.
        m_field.Clear();
        foreach (var model in ModelRenderer.active)
            if (IsLand(model))
                m_field.Add(new(model, Matrix4x4.CreateScale(1 + (IsOfField(model) ? OVERLAP : -OVERLAP)) * model.place, m_meshes.Get(FineMeshOf(model.geometry!), model.geometry!), m_fineness, isReady: false));
        Paint(eye, low, high);
        return true;
    }

    /// <summary>Painted only once, it may have more triangles than what is drawn in each frame: borders are rounder.</summary>
    private static ModelMesh FineMeshOf(ModelGeometry geometry) => geometry.levels[Math.Max(0, geometry.levels.Length - 3)];

    private void Measure(float fineness)
    {
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var model in ModelRenderer.active)
        {
            if (!IsOfField(model))
                continue;
            for (var corner = 0; corner < 8; corner++)
            {
                var p = StillShadows.CornerOf(model, corner);
                (low, high) = (Vector3.Min(low, p), Vector3.Max(high, p));
            }
        }
        var size = high - low;
        m_fineness = low.X > high.X ? 0 : MathF.Min(fineness, LARGEST / MathF.Max(size.X, size.Z));
        var (width, height) = ((int)(size.X * m_fineness), (int)(size.Z * m_fineness));
        if (m_ground?.width != width || m_ground.height != height)
        {
            m_ground?.Dispose();
            m_ground = m_fineness > 0 ? new Target(width, height) : null;
        }
        if (m_ground == null)
            return;
        m_groundCamera = StillShadows.Around(low, high, Vector3.UnitY);
        (m_low, m_high) = (new Vector2(low.X, low.Z) - s_edge, new Vector2(high.X, high.Z) + s_edge);
    }

    /// <param name="low">Only from here to the other corner.</param>
    private void Paint(Camera eye, Vector2 low, Vector2 high)
    {
        var (a, b) = (PixelOf(low), PixelOf(high));
        var (from, to) = (Vector2.Min(a, b), Vector2.Max(a, b));
        Rlgl.EnableScissorTest();
        Rlgl.Scissor((int)from.X, (int)from.Y, (int)(to.X - from.X) + 1, (int)(to.Y - from.Y) + 1);
        m_ground!.Begin(Color.clear);
        Rlgl.DisableColorBlend();
        Rlgl.EnableDepthTest();
        Rlgl.DisableBackfaceCulling();
        m_fromAbove.SetCamera(m_groundCamera);
        m_fromAbove.SetLight(eye, stillShadows.camera, Scenery.current);
        (m_view, m_drawing) = (m_fromAbove, m_drawing + 1);
        foreach (ref readonly var land in CollectionsMarshal.AsSpan(m_field))
        {
            var (level, steep) = land.mesh.Find(new Plan(low, high), land.place);
            if (level + steep == 0)
                continue;
            Use(m_above, land);
            land.mesh.DrawFound(0, level + steep);
        }
        GpuMesh.EndDrawing();
        Rlgl.DisableShader();
        Rlgl.DisableScissorTest();
        Rlgl.EnableBackfaceCulling();
        Rlgl.EnableColorBlend();
        Target.End();

        Vector2 PixelOf(Vector2 corner)
        {
            var at = Vector3.Transform(new(Math.Clamp(corner.X, -1e4f, 1e4f), 0, Math.Clamp(corner.Y, -1e4f, 1e4f)), m_groundCamera);
            return Vector2.Clamp(new Vector2(at.X, at.Y) * .5f + new Vector2(.5f), Vector2.Zero, Vector2.One) * new Vector2(m_ground!.width, m_ground.height);
        }
    }

    private static bool IsLand(ModelRenderer model) => model is { isStatic: true, surface: ModelSurface.Land, look: not null, geometry.levels.Length: > 0 };

    private static bool IsOfField(ModelRenderer model) => IsLand(model) && (model.geometry!.max.X - model.geometry.min.X) * model.place.Scale() < WIDEST;

    private void Use(ShaderProgram program, in Land land)
    {
        program.Use();
        if (program.drawing != m_drawing)
        {
            program.drawing = m_drawing;
            m_view.Send(program);
            var isReady = program == m_ready || program == m_readyShaded;
            program.Set("shadeCamera", isReady ? m_groundCamera : stillShadows.shadeCamera);
            program.SetTexture("shade", isReady ? m_ground!.texture : stillShadows.shade, isReady ? GROUND : SHADE);
            program.Set("glow", stillShadows.glow);
            program.Set("castCamera", movingShadows.camera);
            program.SetTexture("casts", movingShadows.texture, CASTS);
        }
        m_thing.SetLook(land.model.look!);
        m_thing.velvet = land.sharpness;
        m_thing.reach = land.mesh.reach;
        m_thing.SetPlace(land.place);
        m_thing.Send(program);
    }
}
