namespace Desktop.Drawing3D;

using System.Numerics;
using Engine;
using Raylib_cs;
using Color = Engine.Color;

/// <summary>
/// The shadows of everything that never moves: seen from the sun for what stands there, and laid over the land in a picture
/// from above. Drawn again only when a place is put together, and around a single thing when that changes its size.
/// </summary>
internal sealed class StillShadows(CardCopies<ModelMesh, GpuMesh> meshes, NoisePicture noise, Modesty modesty)
{
    private const int MAP_SIZE = 2048, SHADE_SIZE = 1536, MOST_LAMPS = 32;

    /// <summary>From the middle of a place towards the sun, in units of the scene. The shaders count on it, too.</summary>
    private const float DEPTH = 256;

    private static readonly (Vector2 low, Vector2 high) s_noChange = (new(float.MaxValue), new(float.MinValue));

    /// <summary>Takes a place of the world to its x and z.</summary>
    private static readonly Matrix4x4 s_plan = new(1, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1);

    private readonly DepthMap m_map = new(MAP_SIZE);
    private readonly Target m_shade = new(SHADE_SIZE, SHADE_SIZE, hasDepth: true);
    private readonly ShaderProgram m_cast = new("model.vs", "cast.fs", "FLAT"), m_lay = new("shade.vs", "shade.fs");
    private readonly ViewValues m_view = new();
    private readonly ThingValues m_thing = new();
    private readonly Vector4[] m_lamps = new Vector4[MOST_LAMPS];
    private int m_known = -1;
    private Vector3 m_sun;
    private float m_floor;

    /// <summary>From the world to the map.</summary>
    public Matrix4x4 camera { get; private set; } = Matrix4x4.Identity;
    public uint map => m_map.texture;

    /// <summary>Another number whenever a shadow has changed.</summary>
    public int edition { get; private set; }

    /// <summary>From the world to the picture on the land, which also holds the patches of the ground.</summary>
    public Matrix4x4 shadeCamera { get; private set; } = Matrix4x4.Identity;
    public uint shade => m_shade.texture;

    /// <summary>Where shadows on the land have changed: x and z of two corners, without limits for all of it.</summary>
    public (Vector2 low, Vector2 high) change { get; private set; } = s_noChange;

    public void ForgetChange() => change = s_noChange;

    /// <summary>The colour of the lamps of this place.</summary>
    public Vector3 glow { get; private set; }

    /// <param name="mayRenew">Single things whose shadows have changed can be drawn now; else they wait.</param>
    public void Update(bool mayRenew)
    {
        var known = 17;
        foreach (var model in ModelRenderer.active)
            if (model.isStatic)
                known = known * 31 + model.id;
        var sun = Vector3.Normalize(Scenery.current.sunDirection);
        if (known == m_known && sun == m_sun)
        {
            if (mayRenew && modesty.outgrown.Count > 0)
                Renew(modesty.outgrown[0]); // the others wait for the next frames
            return;
        }
        (m_known, m_sun) = (known, sun);
        modesty.outgrown.Clear();
        Measure();
        Draw(Area.whole, Area.whole);
        change = (new(float.MinValue), new(float.MaxValue));
        // Clearing a part takes shaders that are made when it is first done: now, not in the middle of a fight.
        Draw(Area.corner, Area.corner);
    }

    private void Draw(Area onMap, Area onLand)
    {
        edition++;
        Rlgl.EnableScissorTest();
        DrawMap(onMap);
        DrawShade(onLand);
        Rlgl.DisableScissorTest();
    }

    private void Renew(ModelRenderer thing)
    {
        modesty.outgrown.RemoveAt(0);
        Draw(AreaOf(thing, camera), AreaOf(thing, shadeCamera, isWithShadow: true));
        var (low, high) = AreaOf(thing, s_plan, isWithShadow: true);
        change = (Vector2.Min(change.low, low), Vector2.Max(change.high, high));
    }

    /// <summary>A part of a picture, whose corners are at -1 and 1.</summary>
    private readonly record struct Area(Vector2 low, Vector2 high)
    {
        public static readonly Area whole = new(new(-1), new(1)), corner = new(new(-1), new(-.99f));

        public bool Meets(Area other) => low.X <= other.high.X && low.Y <= other.high.Y && high.X >= other.low.X && high.Y >= other.low.Y;

        /// <summary>Only here is drawn and cleared, and as far beside it as shadows are soft.</summary>
        public void Cut(int size)
        {
            const int SOFT = 4;
            var (from, to) = ((low + Vector2.One) * (size * .5f) - new Vector2(SOFT), (high + Vector2.One) * (size * .5f) + new Vector2(SOFT));
            Rlgl.Scissor((int)from.X, (int)from.Y, (int)(to.X - from.X), (int)(to.Y - from.Y));
        }
    }

    private Area AreaOf(ModelRenderer model, in Matrix4x4 picture, bool isWithShadow = false)
    {
        Vector2 low = new(float.MaxValue), high = new(float.MinValue);
        for (var corner = 0; corner < 8; corner++)
        {
            var p = CornerOf(model, corner);
            Add(p, picture);
            if (isWithShadow)
                Add(p - m_sun * ((p.Y - m_floor) / m_sun.Y), picture);
        }
        return new(low, high);

        void Add(Vector3 p, in Matrix4x4 picture)
        {
            var at = Vector3.Transform(p, picture);
            (low, high) = (Vector2.Min(low, new(at.X, at.Y)), Vector2.Max(high, new(at.X, at.Y)));
        }
    }

    public static Vector3 CornerOf(ModelRenderer model, int corner)
    {
        var (min, max) = (model.geometry!.min, model.geometry.max);
        return Vector3.Transform(new((corner & 1) == 0 ? min.X : max.X, (corner & 2) == 0 ? min.Y : max.Y, (corner & 4) == 0 ? min.Z : max.Z), model.place);
    }

    private void Measure()
    {
        Vector3 low = new(float.MaxValue), high = new(float.MinValue);
        foreach (var model in ModelRenderer.active)
        {
            if (!model.isStatic || model.geometry == null || model.surface == ModelSurface.Water)
                continue;
            for (var corner = 0; corner < 8; corner++)
            {
                var p = CornerOf(model, corner);
                (low, high) = (Vector3.Min(low, p), Vector3.Max(high, p));
            }
        }
        if (low.X > high.X)
            (low, high) = (new(-1), new(1));
        m_floor = low.Y;
        camera = Around(low, high, m_sun);
        shadeCamera = Around(low, high, Vector3.UnitY);
    }

    /// <summary>The whole box, and as little beside it as can be: what is left over would make all shadows coarser.</summary>
    public static Matrix4x4 Around(Vector3 low, Vector3 high, Vector3 from)
    {
        var (view, half) = (Seen((low + high) / 2, from, Vector3.UnitZ, 1), (high - low) * (.5f * 1.01f));
        return view * Matrix4x4.CreateScale(
            1 / (MathF.Abs(view.M11) * half.X + MathF.Abs(view.M21) * half.Y + MathF.Abs(view.M31) * half.Z),
            1 / (MathF.Abs(view.M12) * half.X + MathF.Abs(view.M22) * half.Y + MathF.Abs(view.M32) * half.Z),
            2 / DEPTH);
    }

    /// <summary>Straight down one direction, everything within reach.</summary>
    public static Matrix4x4 Seen(Vector3 centre, Vector3 from, Vector3 up, float reach)
    {
        var right = Vector3.Normalize(Vector3.Cross(up, -from));
        up = Vector3.Cross(-from, right);
        return new Matrix4x4(
            right.X, up.X, -from.X, 0,
            right.Y, up.Y, -from.Y, 0,
            right.Z, up.Z, -from.Z, 0,
            -Vector3.Dot(right, centre), -Vector3.Dot(up, centre), Vector3.Dot(from, centre), 1) * Matrix4x4.CreateScale(1 / reach, 1 / reach, 1 / (reach * 2));
    }

    private void DrawMap(Area area)
    {
        area.Cut(MAP_SIZE);
        m_map.Begin();
        Rlgl.EnableDepthTest();
        Rlgl.DisableBackfaceCulling();
        m_cast.Use();
        m_view.SetCamera(camera);
        m_view.Send(m_cast);
        foreach (var model in ModelRenderer.active)
        {
            if (!model.isStatic || !model.castsShadow || model.geometry is not { levels.Length: > 0 } geometry || !AreaOf(model, camera).Meets(area))
                continue;
            // Land is drawn through its own shadow map: the coarsest mesh would leave dark spots on the finer one.
            var level = geometry.levels[model.surface == ModelSurface.Land ? 0 : ^1];
            var mesh = meshes.Get(level, geometry);
            m_thing.reach = mesh.reach;
            m_thing.SetPlace(Matrix4x4.CreateScale(modesty.SizeOf(model)) * model.place);
            m_thing.Send(m_cast);
            mesh.Draw();
        }
        GpuMesh.EndDrawing();
        Rlgl.DisableShader();
        Rlgl.EnableBackfaceCulling();
        Target.End();
    }

    private void DrawShade(Area area)
    {
        area.Cut(SHADE_SIZE);
        m_shade.Begin(Color.white);
        Rlgl.DisableColorBlend();
        Rlgl.EnableDepthTest();               // heights may lie over other land
        Rlgl.DisableBackfaceCulling();
        m_lay.Use();
        m_lay.Set("camera", shadeCamera);
        m_lay.Set("sunCamera", camera);
        m_lay.Set("sample1", 1f / MAP_SIZE);
        var lamps = Math.Min(Lamp.active.Length, MOST_LAMPS);
        glow = Vector3.Zero;
        for (var i = 0; i < lamps; i++)
        {
            m_lamps[i] = new(Lamp.active[i].transform.position, Lamp.active[i].reach);
            glow += Lamp.active[i].color / lamps;
        }
        m_lay.Set("lamps", lamps);
        m_lay.Set("lampPlace", m_lamps);
        m_lay.SetTexture("noise", noise.texture, 4);
        m_lay.SetTexture("stillShadows", map, 3);
        foreach (var model in ModelRenderer.active)
        {
            if (!model.isStatic || model.surface != ModelSurface.Land || model.geometry is not { levels.Length: > 0 } geometry || !AreaOf(model, shadeCamera).Meets(area))
                continue;
            var mesh = meshes.Get(geometry.levels[0], geometry);
            m_lay.Set("model", model.place);
            m_lay.Set("reach", mesh.reach);
            mesh.Draw();
        }
        GpuMesh.EndDrawing();
        Rlgl.DisableShader();
        Rlgl.EnableBackfaceCulling();
        Rlgl.EnableColorBlend();
        Target.End();
    }
}
