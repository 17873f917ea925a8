namespace Desktop.Drawing3D;

using System.Numerics;
using System.Runtime.InteropServices;
using Engine;
using Raylib_cs;
using static Desktop.Drawing3D.ThingValues;
using Color = Engine.Color;
using LayerIndex = Kelvo.LayerIndex;

/// <summary>Draws the models that one camera sees, the nearest first.</summary>
internal sealed class ModelPainter(CardCopies<ModelMesh, GpuMesh> meshes, StillShadows stillShadows, MovingShadows movingShadows, NoisePicture noise, Modesty modesty, Stillness stillness)
{
    private const int STILL_SHADOWS = 3, NOISE = 4;
    private const float LARGE = 10, OUTLINE = .0016f, MOST_GENEROUS = 4;

    /// <summary>Tells the last pass whose line is coral: strong around large opponents, faint around those who would else be little but line.</summary>
    private const float OPPONENT = .86f, SMALL_OPPONENT = .965f;

    /// <summary>In pixels.</summary>
    private const float SMALL = 35, LARGE_ENOUGH = 85;

    /// <summary>In pixels of the picture.</summary>
    private const float WIDEST_LINE = 3;

    /// <summary>Sends everything in front of the shadow map, where nothing can stand in the light.</summary>
    private static readonly Matrix4x4 m_nowhere = new(0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, -2, 1);

    /// <summary>What is drawn once for as long as the camera stands may be so much finer.</summary>
    private const float KEPT_DETAIL = 16;

    /// <summary>Triangles that the pattern of a small creature needs.</summary>
    private const float PATTERN = 700;

    /// <summary>One through the triangles of a creature of the usual sort; a shape that needs more of them needs more at every distance.</summary>
    private const float USUAL = 1 / 11000f;

    /// <summary>Shaders that the game asks for by name: one for who grows up, one that shows only the shape of a guest.</summary>
    private static readonly Engine.Shader m_evolving = Engine.Shader.Find("Custom/Kv/SimpleBaseEvolve");

    private readonly Dictionary<Form, ShaderProgram> m_programs = [];
    private readonly LandPainter m_land = new(stillShadows, movingShadows);
    private readonly ShaderProgram m_face = new("face.vs", "face.fs"), m_water = new("water.vs", "water.fs");
    private readonly List<Seen> m_seen = [];
    private readonly List<Solid> m_solids = [];
    private readonly ViewValues m_view = new();
    private readonly Target m_pause = new(1, 1, hasDepth: false), m_trial = new(8, 8);
    private Quality m_quality = Quality.low;
    private float m_generosity = 1;
    private int m_landDetail, m_grassDetail, m_drawing;

    /// <summary>What is drawn next, together with its like that follow, and what is described meanwhile.</summary>
    private ThingValues m_thing = new(), m_next = new();
    private Solid? m_waiting;
    private ShaderProgram? m_current;

    /// <summary>Where somebody is seen who gets a line in the last pass.</summary>
    public Squares outlined { get; } = new();

    public int triangles { get; private set; }
    public int models { get; private set; }

    /// <summary>What a shader is made for.</summary>
    private readonly record struct Form(int colors, bool isPosed, bool isGrass, bool hasPixelLight, bool isFading);

    /// <param name="middle">On the picture, from -1 to 1.</param>
    /// <param name="width">On the picture, in pixels.</param>
    internal readonly record struct Seen(ModelRenderer model, Matrix4x4 place, Vector2 middle, float distance, float width);

    /// <summary>A thing or a creature, with what it is drawn by.</summary>
    private readonly record struct Solid(Seen seen, ShaderProgram program, GpuMesh mesh);

    public void Begin(Quality quality)
    {
        (m_quality, triangles, models) = (quality, 0, 0);
        outlined.Clear();
    }

    /// <summary>To be called before a picture of the scene is begun: <see cref="LandPainter.Paint(Camera, float, bool)"/>.</summary>
    /// <param name="lines">Of that picture.</param>
    public bool PaintGround(Camera eye, int lines, bool isNew) => m_land.Paint(eye, m_quality.groundFineness * lines / 720, isNew);

    /// <param name="camera">From the world to the picture.</param>
    /// <param name="target">What is drawn into.</param>
    /// <param name="isPicture">Drawn for an image: everything else stays clear.</param>
    /// <param name="still">Keeps what stands still from one frame to the next; without it all is drawn anew.</param>
    public void Draw(Camera eye, in Matrix4x4 camera, Target target, bool isPicture, StillPicture? still = null)
    {
        m_drawing++;
        Find(eye, camera, target.height);
        if (!isPicture)
        {
            modesty.Update(m_seen, eye.transform.position);
            stillness.Begin();
            foreach (ref readonly var seen in CollectionsMarshal.AsSpan(m_seen))
                stillness.Look(seen.model, seen.place, isWhole: modesty.SizeOf(seen.model) == 1);
            MarkOutlined(camera, target.height);
        }
        m_view.SetCamera(camera);
        m_view.SetLight(eye, isPicture ? m_nowhere : stillShadows.camera, isPicture ? Scenery.studio : Scenery.current);
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableDepthTest();
        Rlgl.EnableBackfaceCulling();
        Rlgl.DisableColorBlend();
        if (isPicture)
            Rlgl.SetCullFace(0);
        m_current = null;
        // A graphics card is quicker when what stands on the land comes first.
        if (m_quality.hasPixelLight || isPicture)
        {
            DrawSolids(FindSolids(isPicture), isPicture);
            FindLands(isPicture);
            triangles += m_land.Draw() + m_land.Shade();
            m_current = null;
        }
        else
        {
            DrawStill(eye, target, still);
            DrawSolids(FindSolids(isPicture, isStill: false), isPicture);
        }

        // Alpha keeps the marks of the creatures, and a picture stays opaque below the eyes.
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendFactorsSeparate(Rlgl.SRC_ALPHA, Rlgl.ONE_MINUS_SRC_ALPHA, isPicture ? 1 : 0, isPicture ? Rlgl.ONE_MINUS_SRC_ALPHA : 1, Rlgl.FUNC_ADD, Rlgl.FUNC_ADD);
        Rlgl.SetBlendMode(BlendMode.CustomSeparate);
        Rlgl.DisableDepthMask();
        DrawWater();
        foreach (ref readonly var seen in CollectionsMarshal.AsSpan(m_seen))
            if (seen.model.geometry!.faces.Length > 0)
                DrawFace(seen);
        for (var i = m_seen.Count - 1; i >= 0; i--)
            if (m_seen[i].model.surface is ModelSurface.Solid or ModelSurface.Grass && Clearness(m_seen[i].model) > 0)
                Draw(SolidOf(m_seen[i], isPicture), isPicture);
        DrawWaiting(isPicture);
        GpuMesh.EndDrawing();
        Rlgl.EnableDepthMask();
        Rlgl.DisableShader();
        Rlgl.SetCullFace(1);
        Rlgl.DisableDepthTest();
        Rlgl.SetBlendMode(BlendMode.Alpha);
    }

    /// <summary>Draws the land and all that stands still on it, or copies it from the picture that was kept of it.</summary>
    private void DrawStill(Camera eye, Target target, StillPicture? picture)
    {
        FindLands(isPicture: false);
        var light = Scenery.current;
        var things = HashCode.Combine(stillness.things, stillShadows.edition, light.skyTop, light.skyBottom, eye.background);
        var stands = picture?.Stands(m_view, things, target) == true;
        if (stands && picture!.isPainted)
        {
            picture.Show(target);
            triangles += m_land.Shade(onlyChanged: true);
            m_current = null;
            return;
        }
        // The processor begins to draw once another picture follows: so it is at work on the land while the rest is prepared.
        triangles += m_land.Draw() + m_land.Shade();
        Pause(target);
        DrawSolids(FindSolids(isPicture: false, isStill: true, stands ? KEPT_DETAIL : 1), isPicture: false);
        if (stands)
        {
            picture!.Keep(target);
            movingShadows.Keep();
        }
        Pause(target);
    }

    /// <summary>
    /// Brings a model to the graphics card before it is seen, and draws one of its sort where nobody looks: a card makes a shader
    /// ready only when that is first at work, which would hold up the picture in the middle of a fight.
    /// </summary>
    public void Prepare(ModelRenderer model)
    {
        if (model is not { geometry: { levels.Length: > 0 } geometry, look: { } look } || model.surface is not (ModelSurface.Solid or ModelSurface.Grass))
            return;
        foreach (var level in geometry.levels)
            meshes.Get(level, geometry);
        foreach (var face in geometry.faces)
            meshes.Get(face, geometry);
        var form = new Form(look.colors.Length, geometry.bones.Length > 1, model.surface == ModelSurface.Grass, m_quality.hasPixelLight, isFading: false);
        TryOut(form, geometry);
        if (!model.isStatic)
            TryOut(form with { isFading = true }, geometry);
    }

    private void TryOut(in Form form, ModelGeometry geometry)
    {
        if (m_programs.ContainsKey(form))
            return;
        m_trial.Begin(Color.black);
        Rlgl.EnableDepthTest();
        Rlgl.DisableColorBlend();
        m_drawing++;
        m_current = null;
        Use(SolidFor(form));
        m_thing.SetPlace(Matrix4x4.Identity);
        m_thing.Send(m_current!);
        m_current!.SetTexture("stillShadows", stillShadows.map, STILL_SHADOWS);
        meshes.Get(geometry.levels[^1], geometry).Draw();
        GpuMesh.EndDrawing();
        Rlgl.DisableShader();
        Rlgl.EnableColorBlend();
        Rlgl.DisableDepthTest();
        Target.End();
    }

    /// <summary>What a model tells the last pass about its line. One that vanishes has none: there would be lines around all of its holes.</summary>
    private static float LineOf(in Seen seen) => !seen.model.hasOutline || seen.model.skin.fade > 0 ? 0
        : seen.model.sceneObject.layer != LayerIndex.Enemy ? 1
        : float.Lerp(SMALL_OPPONENT, OPPONENT, Math.Clamp((seen.width - SMALL) / (LARGE_ENOUGH - SMALL), 0, 1));

    private void MarkOutlined(in Matrix4x4 camera, int lines)
    {
        foreach (ref readonly var seen in CollectionsMarshal.AsSpan(m_seen))
        {
            if (LineOf(seen) == 0)
                continue;
            var at = Vector4.Transform(new Vector4(seen.model.Middle(), 1), camera);
            var middle = (new Vector2(at.X, at.Y) / MathF.Max(at.W, 1e-3f) * .5f + new Vector2(.5f)) * Screen.window;
            var reach = new Vector2((seen.width * .5f * MovingShadows.MOST_SPREAD + WIDEST_LINE) * Screen.window.Y / lines);
            outlined.Mark(middle - reach, middle + reach);
        }
    }

    /// <summary>How much of what is behind it shines through; such things are drawn last.</summary>
    private static float Clearness(ModelRenderer model) => 1 - model.material.color.a;

    private void Find(Camera eye, in Matrix4x4 camera, int lines)
    {
        m_seen.Clear();
        modesty.lines = lines;
        var at = eye.transform.position;
        var zoom = eye.isOrthographic ? lines * .5f / eye.orthographicSize : lines * .5f / MathF.Tan(eye.fieldOfView * MathF.PI / 360) / eye.frame.Z;
        var (across, up) = (new Vector3(camera.M11, camera.M21, camera.M31).Length(), new Vector3(camera.M12, camera.M22, camera.M32).Length());
        foreach (var model in ModelRenderer.active)
        {
            if (model.geometry is not { levels.Length: > 0 } geometry || model.look == null || !eye.Sees(model.sceneObject) || model.skin.fade >= 1)
                continue;
            var place = model.place;
            var radius = geometry.radius * place.Scale();
            var middle = Vector3.Transform(geometry.centre, place);
            var seen = Vector4.Transform(new Vector4(middle, 1), camera);
            if (seen.W < -radius || MathF.Abs(seen.X) > seen.W + radius * (across + 1) || MathF.Abs(seen.Y) > seen.W + radius * (up + 1))
                continue;
            if (radius > LARGE && !IsBoxSeen(geometry, place * camera))
                continue;
            var distance = (middle - at).Length();
            m_seen.Add(new Seen(model, place, new(seen.X / seen.W, seen.Y / seen.W), distance - radius, 2 * radius * zoom / (eye.isOrthographic ? 1 : MathF.Max(distance, eye.near))));
        }
        m_seen.Sort(static (a, b) => a.distance.CompareTo(b.distance));

        // Where little is to be seen, it may have more triangles.
        var (wanted, ground, lands) = (0f, 0, 0);
        foreach (var seen in m_seen)
        {
            if (seen.model.surface == ModelSurface.Solid)
                wanted += MathF.Max(seen.width * DetailOf(seen.model) * seen.model.geometry!.levels[0].triangles * USUAL, CoarsestOf(seen.model.geometry).triangles);
            else
                ground += GroundLevel(seen.model).triangles;
            lands += seen.model.surface == ModelSurface.Land ? 1 : 0;
        }
        m_generosity = Math.Clamp((m_quality.triangles - ground) / MathF.Max(wanted, 1), 1, MOST_GENEROUS);
        m_grassDetail = m_quality.landDetail + (lands <= 2 ? 1 : 0);
        m_landDetail = m_quality.landDetail + (lands <= 2 && m_quality.hasFinePlaces ? 1 : 0);
    }

    private ModelMesh GroundLevel(ModelRenderer model)
    {
        var levels = model.geometry!.levels;
        return levels[Math.Max(0, levels.Length - 1 - (model.surface == ModelSurface.Grass ? m_grassDetail : m_landDetail))];
    }

    private float DetailOf(ModelRenderer model) => model.hasOutline ? m_quality.creatureDetail : m_quality.thingDetail;

    /// <summary>The sphere around a piece of land reaches far beyond it, so its corners decide.</summary>
    private static bool IsBoxSeen(ModelGeometry geometry, in Matrix4x4 toPicture)
    {
        var beyond = 63;
        for (var i = 0; i < 8; i++)
        {
            var corner = new Vector4((i & 1) == 0 ? geometry.min.X : geometry.max.X, (i & 2) == 0 ? geometry.min.Y : geometry.max.Y, (i & 4) == 0 ? geometry.min.Z : geometry.max.Z, 1);
            var p = Vector4.Transform(corner, toPicture);
            beyond &= (p.X > p.W ? 1 : 0) | (p.X < -p.W ? 2 : 0) | (p.Y > p.W ? 4 : 0) | (p.Y < -p.W ? 8 : 0) | (p.Z > p.W ? 16 : 0) | (p.Z < -p.W ? 32 : 0);
        }
        return beyond == 0;
    }

    /// <summary>The very last one only casts shadows.</summary>
    private static ModelMesh CoarsestOf(ModelGeometry geometry) => geometry.levels[Math.Max(0, geometry.levels.Length - 2)];

    /// <summary>The coarsest mesh with enough triangles for its size on the picture.</summary>
    private static ModelMesh LevelFor(ModelGeometry geometry, float triangles)
    {
        var level = Math.Max(0, geometry.levels.Length - 2);
        triangles *= geometry.levels[0].triangles * USUAL;
        while (level > 0 && geometry.levels[level].triangles < triangles)
            level--;
        return geometry.levels[level];
    }

    /// <summary>Those of a shader follow one another, and among them those of a shape: each change of either is a call.</summary>
    private List<Solid> FindSolids(bool isPicture, bool? isStill = null, float detail = 1)
    {
        m_solids.Clear();
        foreach (ref readonly var seen in CollectionsMarshal.AsSpan(m_seen))
            if (seen.model.surface is ModelSurface.Solid or ModelSurface.Grass && Clearness(seen.model) <= 0 && (isStill == null || isStill == stillness.Has(seen.model)))
                m_solids.Add(SolidOf(seen, isPicture, detail));
        m_solids.Sort(static (a, b) =>
            a.program != b.program ? a.program.shader.Id.CompareTo(b.program.shader.Id) : a.mesh != b.mesh ? a.mesh.id.CompareTo(b.mesh.id) : a.seen.distance.CompareTo(b.seen.distance));
        return m_solids;
    }

    private void DrawSolids(List<Solid> solids, bool isPicture)
    {
        foreach (ref readonly var solid in CollectionsMarshal.AsSpan(solids))
            Draw(solid, isPicture);
        DrawWaiting(isPicture);
    }

    private Solid SolidOf(in Seen seen, bool isPicture, float detail = 1)
    {
        var (model, geometry) = (seen.model, seen.model.geometry!);
        var program = SolidFor(new(model.look!.colors.Length, geometry.bones.Length > 1, model.surface == ModelSurface.Grass, m_quality.hasPixelLight || isPicture, model.skin.fade > 0));
        detail *= DetailOf(model) * m_generosity;
        var level = model.surface == ModelSurface.Grass
            ? GroundLevel(model)
            : LevelFor(geometry, MathF.Max(seen.width * (isPicture ? MathF.Max(detail, 25) : detail), model.hasOutline ? PATTERN * m_generosity : 0));
        return new(seen, program, meshes.Get(level, geometry));
    }

    private void Draw(in Solid solid, bool isPicture)
    {
        var model = solid.seen.model;
        var size = isPicture ? 1 : modesty.SizeOf(model);
        m_next.reach = solid.mesh.reach;
        m_next.velvet = model.hasOutline ? 1 : .4f;
        var clearness = Clearness(model);
        m_next.mark = clearness > 0 ? 1 - clearness : isPicture ? 1 : LineOf(solid.seen);
        m_next.SetLook(model.look!);
        DescribeSkin(m_next, model);
        m_next.SetPlace(size < 1 ? Matrix4x4.CreateScale(size) * solid.seen.place : solid.seen.place);
        if (model.Pose() is { } pose)
            m_next.SetBones(pose.rows);
        if (m_waiting is { } waiting && waiting.program == solid.program && waiting.mesh == solid.mesh && m_thing.TryAdd(m_next))
            return;
        DrawWaiting(isPicture);
        (m_thing, m_next, m_waiting) = (m_next, m_thing, solid);
    }

    private void DrawWaiting(bool isPicture)
    {
        if (m_waiting is not { } solid)
            return;
        m_waiting = null;
        if (Use(solid.program))
            solid.program.SetTexture("stillShadows", stillShadows.map, STILL_SHADOWS);
        var isGrass = solid.seen.model.surface == ModelSurface.Grass;
        if (isGrass)
            Rlgl.DisableBackfaceCulling();
        Draw(solid.program, solid.mesh);
        if (isGrass)
            Rlgl.EnableBackfaceCulling();
        if (!isPicture || !solid.seen.model.hasOutline)
            return;
        // The scene gets its lines in the last pass, which a picture does not have.
        m_thing.multiply.W = OUTLINE;
        m_thing.Send(solid.program);
        Rlgl.SetCullFace(1);
        solid.mesh.Draw();
        Rlgl.SetCullFace(0);
    }

    /// <summary>Draws what has been described.</summary>
    private void Draw(ShaderProgram program, GpuMesh mesh)
    {
        m_thing.Send(program);
        triangles += mesh.triangles * m_thing.copies;
        models += m_thing.copies;
        mesh.Draw(m_thing.copies);
    }

    /// <summary>A shader keeps its values while another one is at work: camera and light are sent once for each picture.</summary>
    /// <returns>Whether it has just been given them.</returns>
    private bool Use(ShaderProgram program)
    {
        if (program != m_current)
            (m_current = program).Use();
        if (program.drawing == m_drawing)
            return false;
        program.drawing = m_drawing;
        m_view.Send(program);
        return true;
    }

    /// <summary>Beginning another picture lays the shader aside: what follows has to take it up again.</summary>
    private void Pause(Target target)
    {
        m_pause.Begin(Color.black);
        target.Resume();
        m_current = null;
    }

    private void FindLands(bool isPicture)
    {
        m_land.Begin(m_view, !isPicture);
        foreach (ref readonly var seen in CollectionsMarshal.AsSpan(m_seen))
        {
            if (seen.model.surface != ModelSurface.Land)
                continue;
            m_land.Add(seen, GroundLevel(seen.model));
            models++;
        }
    }

    private void DrawWater()
    {
        foreach (ref readonly var seen in CollectionsMarshal.AsSpan(m_seen))
        {
            if (seen.model.surface != ModelSurface.Water)
                continue;
            if (Use(m_water))
            {
                m_water.Set("shallow", Scenery.current.shallowWater);
                m_water.Set("deep", Scenery.current.deepWater);
                m_water.Set("foam", Scenery.current.foam);
                m_water.SetTexture("noise", noise.texture, NOISE);
            }
            var mesh = meshes.Get(GroundLevel(seen.model), seen.model.geometry!);
            m_thing.reach = mesh.reach;
            m_thing.SetPlace(seen.place);
            Draw(m_water, mesh);
        }
    }

    private void DrawFace(in Seen seen)
    {
        var (look, pose, geometry) = (seen.model.look!, seen.model.Pose()!, seen.model.geometry!);
        var face = pose.face;
        Use(m_face);
        var mesh = meshes.Get(geometry.faces[seen.width > 240 ? 0 : ^1], geometry);
        m_thing.reach = mesh.reach;
        var colors = m_thing.colors;
        colors[0] = new(ToLight(look.iris), 0);
        colors[1] = new(ToLight(look.ink), 0);
        colors[2] = new(ToLight(look.white), 0);
        colors[3] = new(ToLight(look.tongue), 0);
        colors[4] = new(ToLight(look.cheek), 0);
        colors[5] = new((int)look.eyes, (int)face.eyes, (int)(face.mouth ?? look.mouth), 0);
        colors[6] = new(look.irisSize, look.slit, MathF.Max(look.lid, face.lid), look.frown + face.frown);
        DescribeSkin(m_thing, seen.model);
        m_thing.SetPlace(seen.place);
        m_thing.SetBones(pose.rows);
        Draw(m_face, mesh);
    }

    private ShaderProgram SolidFor(in Form form)
    {
        if (m_programs.TryGetValue(form, out var program))
            return program;
        return m_programs[form] = new ShaderProgram("model.vs", "model.fs",
            [$"COLORS {form.colors}", form.isPosed ? "POSED" : "STILL", form.isGrass ? "GRASS" : "FIRM", form.hasPixelLight ? "PIXEL_LIGHT" : "CORNER_LIGHT", form.isFading ? "FADING" : "WHOLE"]);
    }

    private static void DescribeSkin(ThingValues thing, ModelRenderer model)
    {
        var material = model.material;
        var tint = model.skin.tint;
        var multiply = material.color;
        if (material.shader == m_evolving)
        {
            multiply *= material.GetColor("_MulColor");
            tint = material.GetColor("_MulColor") with { a = tint.a };
        }
        thing.tint = new(tint.r, tint.g, tint.b, tint.a);
        thing.multiply = new(ToLight(multiply), 0);
        thing.fade = model.skin.fade;
    }
}

internal static class MatrixExtensions
{
    /// <summary>How much longer things become along x; models are stretched evenly.</summary>
    public static float Scale(this in Matrix4x4 matrix) => new Vector3(matrix.M11, matrix.M12, matrix.M13).Length();
}
