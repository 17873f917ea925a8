namespace Desktop.Drawing3D;

using System.Numerics;
using Engine;
using Raylib_cs;
using Color = Engine.Color;
using LayerIndex = Kelvo.LayerIndex;

/// <summary>Draws the models that one camera sees, the nearest first.</summary>
internal sealed class ModelPainter(CardCopies<ModelMesh, GpuMesh> meshes, StillShadows stillShadows, MovingShadows movingShadows, NoisePicture noise, Modesty modesty)
{
    private const int STILL_SHADOWS = 3, SHADE = 1, CASTS = 2, NOISE = 4;
    private const float LARGE = 10, OUTLINE = .0016f, MOST_GENEROUS = 4;

    /// <summary>Tells the last pass whose line is coral.</summary>
    private const float OPPONENT = .86f;

    /// <summary>Sends everything in front of the shadow map, where nothing can stand in the light.</summary>
    private static readonly Matrix4x4 m_nowhere = new(0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, -2, 1);

    /// <summary>Triangles that the pattern of a small creature needs.</summary>
    private const float PATTERN = 700;

    /// <summary>One through the triangles of a creature of the usual sort; a shape that needs more of them needs more at every distance.</summary>
    private const float USUAL = 1 / 11000f;

    /// <summary>Shaders that the game asks for by name: one for who grows up, one that shows only the shape of a guest.</summary>
    private static readonly Engine.Shader m_evolving = Engine.Shader.Find("Custom/Kv/SimpleBaseEvolve");

    private readonly Dictionary<Form, ShaderProgram> m_solids = [];
    private readonly ShaderProgram m_land = new("land.vs", "land.fs"), m_face = new("face.vs", "face.fs"), m_water = new("water.vs", "water.fs");
    private readonly List<Seen> m_seen = [];
    private readonly Vector4[] m_colors = new Vector4[ModelLook.MAX_COLORS], m_surfaces = new Vector4[ModelLook.MAX_COLORS];
    private readonly Vector4[] m_lampPlaces = new Vector4[4], m_lampColors = new Vector4[4];
    private readonly float[] m_lampDistances = new float[4];
    private readonly Target m_pause = new(1, 1, hasDepth: false);
    private Quality m_quality = Quality.low;
    private float m_generosity = 1;
    private int m_landDetail, m_grassDetail, m_drawing;

    public int triangles { get; private set; }
    public int models { get; private set; }

    /// <summary>What a shader is made for.</summary>
    private readonly record struct Form(int colors, bool isPosed, bool isGrass, bool hasPixelLight, bool isFading);

    /// <param name="middle">On the picture, from -1 to 1.</param>
    /// <param name="width">On the picture, in pixels.</param>
    internal readonly record struct Seen(ModelRenderer model, Matrix4x4 place, Vector2 middle, float distance, float width);

    public void Begin(Quality quality) => (m_quality, triangles, models) = (quality, 0, 0);

    /// <param name="camera">From the world to the picture.</param>
    /// <param name="target">What is drawn into.</param>
    /// <param name="isPicture">Drawn for an image: everything else stays clear.</param>
    public void Draw(Camera eye, in Matrix4x4 camera, Target target, bool isPicture)
    {
        m_drawing++;
        Find(eye, camera, target.height);
        if (!isPicture)
            modesty.Update(m_seen, eye.transform.position);
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableDepthTest();
        Rlgl.EnableBackfaceCulling();
        Rlgl.DisableColorBlend();
        if (isPicture)
            Rlgl.SetCullFace(0);
        ShaderProgram? current = null;
        // Where the processor draws, it begins once another picture follows: so it is at work on the land while the rest is prepared.
        // A graphics card is quicker when what stands on the land comes first.
        var isLandFirst = !m_quality.hasPixelLight && !isPicture;
        if (isLandFirst)
        {
            DrawLands(eye, camera, ref current);
            Pause(target, out current);
        }
        var left = isLandFirst ? m_seen.Count / 2 : 0;
        foreach (ref readonly var seen in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(m_seen))
        {
            if (--left == 0)
                Pause(target, out current);
            if (seen.model.surface is ModelSurface.Solid or ModelSurface.Grass && Clearness(seen.model) <= 0)
                DrawSolid(seen, eye, camera, isPicture, ref current);
        }
        if (!isLandFirst)
            DrawLands(eye, camera, ref current);

        // Alpha keeps the marks of the creatures, and a picture stays opaque below the eyes.
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendFactorsSeparate(Rlgl.SRC_ALPHA, Rlgl.ONE_MINUS_SRC_ALPHA, isPicture ? 1 : 0, isPicture ? Rlgl.ONE_MINUS_SRC_ALPHA : 1, Rlgl.FUNC_ADD, Rlgl.FUNC_ADD);
        Rlgl.SetBlendMode(BlendMode.CustomSeparate);
        Rlgl.DisableDepthMask();
        DrawWater(eye, camera);
        m_face.Use();
        m_face.Set("camera", camera);
        m_face.Set("sunDirection", Vector3.Normalize((isPicture ? Scenery.studio : Scenery.current).sunDirection));
        foreach (ref readonly var seen in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(m_seen))
            if (seen.model.geometry!.faces.Length > 0)
                DrawFace(seen);
        current = null;
        for (var i = m_seen.Count - 1; i >= 0; i--)
            if (m_seen[i].model.surface is ModelSurface.Solid or ModelSurface.Grass && Clearness(m_seen[i].model) > 0)
                DrawSolid(m_seen[i], eye, camera, isPicture, ref current);
        Rlgl.EnableDepthMask();
        Rlgl.DisableShader();
        Rlgl.SetCullFace(1);
        Rlgl.DisableDepthTest();
        Rlgl.SetBlendMode(BlendMode.Alpha);
    }

    /// <summary>What a model tells the last pass about its line. One that vanishes has none: there would be lines around all of its holes.</summary>
    private static float LineOf(ModelRenderer model) => !model.hasOutline || model.skin.fade > 0 ? 0 : model.sceneObject.layer == LayerIndex.Enemy ? OPPONENT : 1;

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

    private void DrawSolid(in Seen seen, Camera eye, in Matrix4x4 camera, bool isPicture, ref ShaderProgram? current)
    {
        var (model, geometry) = (seen.model, seen.model.geometry!);
        var pose = model.Pose();
        var (fade, size) = (model.skin.fade, isPicture ? 1 : modesty.SizeOf(model));
        var program = SolidFor(new(model.look!.colors.Length, pose != null, model.surface == ModelSurface.Grass, m_quality.hasPixelLight || isPicture, fade > 0));
        if (program != current)
        {
            (current = program).Use();
            // A shader keeps its values while another one is at work: the light is sent once for each picture.
            if (program.drawing != m_drawing)
            {
                program.drawing = m_drawing;
                SetLight(program, eye, camera, isPicture ? Scenery.studio : Scenery.current);
                program.Set("sunCamera", isPicture ? m_nowhere : stillShadows.camera);
                program.SetTexture("stillShadows", stillShadows.map, STILL_SHADOWS);
                program.Set("time", (float)(Time.now % 3600));
            }
        }
        program.Set("model", size < 1 ? Matrix4x4.CreateScale(size) * seen.place : seen.place);
        if (pose != null)
            program.Set("bones", pose.rows);
        SetLook(program, model);
        program.Set("velvet", model.hasOutline ? 1f : .4f);
        var clearness = Clearness(model);
        program.Set("mark", clearness > 0 ? 1 - clearness : isPicture ? 1 : LineOf(model));
        SetSkin(program, model);
        program.Set("fade", fade);
        var detail = DetailOf(model) * m_generosity;
        var level = model.surface == ModelSurface.Grass
            ? GroundLevel(seen.model)
            : LevelFor(geometry, MathF.Max(seen.width * (isPicture ? MathF.Max(detail, 25) : detail), model.hasOutline ? PATTERN * m_generosity : 0));
        var mesh = meshes.Get(level, geometry);
        program.Set("reach", mesh.reach);
        if (model.surface == ModelSurface.Grass)
            Rlgl.DisableBackfaceCulling();
        Count(mesh);
        mesh.Draw();
        if (model.surface == ModelSurface.Grass)
            Rlgl.EnableBackfaceCulling();
        if (!isPicture || !model.hasOutline)
            return;
        // The scene gets its lines in the last pass, which a picture does not have.
        program.Set("outline", OUTLINE);
        Rlgl.SetCullFace(1);
        mesh.Draw();
        Rlgl.SetCullFace(0);
        program.Set("outline", 0f);
    }

    /// <param name="current">Beginning another picture lays the shader aside: what follows has to take it up again.</param>
    private void Pause(Target target, out ShaderProgram? current)
    {
        m_pause.Begin(Color.black);
        target.Resume();
        current = null;
    }

    private void DrawLands(Camera eye, in Matrix4x4 camera, ref ShaderProgram? current)
    {
        foreach (ref readonly var seen in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(m_seen))
            if (seen.model.surface == ModelSurface.Land)
                DrawLand(seen, eye, camera, ref current);
    }

    private void DrawLand(in Seen seen, Camera eye, in Matrix4x4 camera, ref ShaderProgram? current)
    {
        var geometry = seen.model.geometry!;
        if (current != m_land)
        {
            (current = m_land).Use();
            SetLight(m_land, eye, camera, Scenery.current);
            m_land.Set("shadeCamera", stillShadows.shadeCamera);
            m_land.SetTexture("shade", stillShadows.shade, SHADE);
            m_land.Set("glow", stillShadows.glow);
            m_land.Set("lamps", 0);
            m_land.Set("castCamera", movingShadows.camera);
            m_land.SetTexture("casts", movingShadows.texture, CASTS);
        }
        m_land.Set("model", seen.place);
        m_land.Set("sharpness", seen.width / (2 * geometry.radius) * ModelVertex.PAINT_RANGE * .8f);
        SetLook(m_land, seen.model);
        var mesh = meshes.Get(GroundLevel(seen.model), geometry);
        m_land.Set("reach", mesh.reach);
        Count(mesh);
        mesh.Draw();
    }

    private void DrawWater(Camera eye, in Matrix4x4 camera)
    {
        var isFirst = true;
        foreach (ref readonly var seen in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(m_seen))
        {
            if (seen.model.surface != ModelSurface.Water)
                continue;
            if (isFirst)
            {
                m_water.Use();
                m_water.Set("camera", camera);
                m_water.Set("time", (float)(Time.now % 3600));
                m_water.Set("shallow", Scenery.current.shallowWater);
                m_water.Set("deep", Scenery.current.deepWater);
                m_water.Set("foam", Scenery.current.foam);
                m_water.Set("eye", eye.transform.position);
                m_water.Set("hazeColor", Scenery.current.haze);
                m_water.Set("haze", new Vector2(Scenery.current.hazeBegins, Scenery.current.hazeGrows));
                m_water.SetTexture("noise", noise.texture, NOISE);
                isFirst = false;
            }
            var geometry = seen.model.geometry!;
            var mesh = meshes.Get(GroundLevel(seen.model), geometry);
            m_water.Set("model", seen.place);
            m_water.Set("reach", mesh.reach);
            Count(mesh);
            mesh.Draw();
        }
    }

    private void DrawFace(in Seen seen)
    {
        var (model, look) = (seen.model, seen.model.look!);
        var face = model.Pose()?.face ?? default;
        m_face.Set("model", seen.place);
        m_face.Set("bones", model.Pose()!.rows);
        m_face.Set("iris", ToLight(look.iris));
        m_face.Set("ink", ToLight(look.ink));
        m_face.Set("white", ToLight(look.white));
        m_face.Set("tongue", ToLight(look.tongue));
        m_face.Set("cheek", ToLight(look.cheek));
        m_face.Set("eyeShape", (int)look.eyes);
        m_face.Set("irisSize", new Vector2(look.irisSize, look.slit));
        m_face.Set("eyeMood", (int)face.eyes);
        m_face.Set("lid", new Vector2(MathF.Max(look.lid, face.lid), look.frown + face.frown));
        m_face.Set("mouth", (int)(face.mouth ?? look.mouth));
        SetSkin(m_face, model);
        var geometry = model.geometry!;
        var mesh = meshes.Get(geometry.faces[seen.width > 240 ? 0 : ^1], geometry);
        m_face.Set("reach", mesh.reach);
        Count(mesh);
        mesh.Draw();
    }

    private ShaderProgram SolidFor(in Form form)
    {
        if (m_solids.TryGetValue(form, out var program))
            return program;
        return m_solids[form] = new ShaderProgram("model.vs", "model.fs",
            [$"COLORS {form.colors}", form.isPosed ? "POSED" : "STILL", form.isGrass ? "GRASS" : "FIRM", form.hasPixelLight ? "PIXEL_LIGHT" : "CORNER_LIGHT", form.isFading ? "FADING" : "WHOLE"]);
    }

    private void SetLight(ShaderProgram program, Camera eye, in Matrix4x4 camera, Scenery light)
    {
        program.Set("camera", camera);
        program.Set("eye", eye.transform.position);
        var (right, front) = (eye.transform.right, eye.transform.forward);
        program.Set("behind", Vector3.Normalize(new Vector3(right.X, 0, right.Z) * .62f + Vector3.Normalize(new(front.X, 0, front.Z)) * .66f + Vector3.UnitY * .42f));
        program.Set("sunDirection", Vector3.Normalize(light.sunDirection));
        program.Set("sunColor", light.sun);
        program.Set("skyColor", light.sky);
        program.Set("groundColor", light.ground);
        program.Set("hazeColor", light.haze);
        program.Set("haze", new Vector2(light.hazeBegins, light.hazeGrows));
        var lamps = ChooseLamps(eye);
        program.Set("lamps", lamps);
        program.Set("lampPlace", m_lampPlaces);
        program.Set("lampColor", m_lampColors);
    }

    /// <summary>The few lamps nearest to what the camera looks at.</summary>
    private int ChooseLamps(Camera eye)
    {
        var (from, ahead) = (eye.transform.position, eye.transform.forward);
        var focus = from + ahead * (ahead.Y < -.1f ? from.Y / -ahead.Y : 40);
        var count = 0;
        foreach (var lamp in Lamp.active)
        {
            var distance = (lamp.transform.position - focus).LengthSquared();
            var place = count;
            while (place > 0 && m_lampDistances[place - 1] > distance)
                place--;
            if (place == m_lampPlaces.Length)
                continue;
            for (var i = Math.Min(count, m_lampPlaces.Length - 1); i > place; i--)
                (m_lampPlaces[i], m_lampColors[i], m_lampDistances[i]) = (m_lampPlaces[i - 1], m_lampColors[i - 1], m_lampDistances[i - 1]);
            (m_lampPlaces[place], m_lampColors[place], m_lampDistances[place]) = (new(lamp.transform.position, lamp.reach), new(lamp.color, 0), distance);
            count = Math.Min(count + 1, m_lampPlaces.Length);
        }
        return count;
    }

    private void SetLook(ShaderProgram program, ModelRenderer model)
    {
        var colors = model.look!.colors;
        for (var i = 0; i < colors.Length; i++)
        {
            m_colors[i] = new(ToLight(colors[i].color), colors[i].softness / ModelVertex.PAINT_RANGE);
            m_surfaces[i] = new(colors[i].gloss, colors[i].glow, 0, 0);
        }
        program.Set("colors", m_colors.AsSpan(0, colors.Length));
        program.Set("surfaces", m_surfaces.AsSpan(0, colors.Length));
    }

    private static void SetSkin(ShaderProgram program, ModelRenderer model)
    {
        var material = model.material;
        var tint = model.skin.tint;
        var multiply = material.color;
        if (material.shader == m_evolving)
        {
            multiply *= material.GetColor("_MulColor");
            tint = material.GetColor("_MulColor") with { a = tint.a };
        }
        program.Set("tint", new Vector4(tint.r, tint.g, tint.b, tint.a));
        program.Set("multiply", new Vector4(ToLight(multiply), 1));
        program.Set("fade", model.skin.fade);
    }

    private void Count(GpuMesh mesh)
    {
        triangles += mesh.triangles;
        models++;
    }

    private static Vector3 ToLight(Color color) => new(color.r * color.r, color.g * color.g, color.b * color.b);
}

internal static class MatrixExtensions
{
    /// <summary>How much longer things become along x; models are stretched evenly.</summary>
    public static float Scale(this in Matrix4x4 matrix) => new Vector3(matrix.M11, matrix.M12, matrix.M13).Length();
}
