namespace Desktop.Drawing3D;

using System.Numerics;
using Engine;
using Raylib_cs;
using Color = Engine.Color;

/// <summary>
/// What the sun sees of the creatures around the middle of the picture: red is their shadow, green the soft dark place below
/// them. The land reads it where it lies, a frame late: drawn after the scene, it costs no time where the processor draws, since
/// that is still busy with the scene.
/// </summary>
internal sealed class MovingShadows(CardCopies<ModelMesh, GpuMesh> meshes, Stillness stillness)
{
    /// <summary>Against the size of a body at rest: some spread wings.</summary>
    public const float MOST_SPREAD = 1.4f;

    private const float LEAST_ASPECT = 16 / 9f;

    private readonly ShaderProgram m_posed = new("model.vs", "cast.fs", "FLAT", "POSED"), m_still = new("model.vs", "cast.fs", "FLAT"), m_soft = new("model.vs", "cast.fs", "FLAT", "SOFT");
    private readonly GpuMesh m_disc = new(Disc());

    /// <summary>Where shadows are, seen from the sun, and how far they reach: of who moves, of what stands still, and of who moved when the land was painted last.</summary>
    private readonly List<Vector3> m_moving = [], m_resting = [], m_kept = [];
    private readonly ViewValues m_view = new();
    private readonly ThingValues m_thing = new();
    private Target m_target = new(1, 1, hasDepth: false);
    private float m_scale;

    /// <summary>From the world to the picture.</summary>
    public Matrix4x4 camera { get; private set; } = Matrix4x4.Identity;
    public uint texture => m_target.texture;

    /// <summary>Wherever something in the picture may lie on the land.</summary>
    /// <param name="onlyChanged">And was not there, or not the same, when the land was painted.</param>
    public readonly record struct Area(MovingShadows shadows, bool onlyChanged) : IArea
    {
        public bool Reaches(Vector3 middle, float radius)
        {
            var at = Vector3.Transform(middle, shadows.camera);
            radius *= shadows.m_scale;
            return Reach(shadows.m_moving, at, radius) || Reach(onlyChanged ? shadows.m_kept : shadows.m_resting, at, radius);
        }
    }

    /// <summary>The land has been painted with all these shadows.</summary>
    public void Keep()
    {
        m_kept.Clear();
        m_kept.AddRange(m_moving);
    }

    private static bool Reach(List<Vector3> circles, Vector3 at, float radius)
    {
        foreach (var circle in circles)
            if (new Vector2(circle.X - at.X, circle.Y - at.Y).Length() < circle.Z + radius)
                return true;
        return false;
    }

    /// <summary>Notes where a shadow is: from the sun, it lies where the body is seen.</summary>
    private void Note(List<Vector3> circles, Vector3 middle, float radius)
    {
        var at = Vector3.Transform(middle, camera);
        circles.Add(new(at.X, at.Y, radius * m_scale));
    }

    public void Draw(Camera eye, int size)
    {
        if (m_target.width != size)
        {
            m_target.Dispose();
            m_target = new Target(size, size, hasDepth: false);
        }
        // The view meets the ground somewhere ahead; what lies around that place is worth a shadow.
        var (from, ahead) = (eye.transform.position, eye.transform.forward);
        var distance = ahead.Y < -.1f ? MathF.Min(from.Y / -ahead.Y, 90) : 60;
        // A narrow picture shows as much of the ground before and behind it. Who casts a shadow beyond the edge would darken all that lies outside.
        var reach = eye.isOrthographic ? eye.orthographicSize * eye.aspect : distance * MathF.Tan(eye.fieldOfView * MathF.PI / 360) * MathF.Max(eye.aspect, LEAST_ASPECT) * 1.2f * eye.frame.Z;
        camera = StillShadows.Seen(from + ahead * distance, Vector3.Normalize(Scenery.current.sunDirection), Vector3.UnitY, reach);

        m_view.SetCamera(camera);
        m_scale = 1 / reach;
        m_moving.Clear();
        m_resting.Clear();

        m_target.Begin(Color.black);
        Rlgl.DisableColorBlend();
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        ShaderProgram? current = null;
        foreach (var model in ModelRenderer.active)
        {
            if (model.isStatic || !model.castsShadow || model.surface == ModelSurface.Shadow || model.skin.fade > .5f || model.geometry is not { levels.Length: > 0 } geometry || !eye.Sees(model.sceneObject))
                continue;
            var place = model.place;
            var middle = Vector4.Transform(new Vector4(Vector3.Transform(geometry.centre, place), 1), camera);
            if (MathF.Abs(middle.X) > 1.2f || MathF.Abs(middle.Y) > 1.2f)
                continue;
            var pose = model.Pose();
            Note(stillness.Has(model) ? m_resting : m_moving, model.Middle(), geometry.radius * place.Scale() * MOST_SPREAD);
            var program = pose != null ? m_posed : m_still;
            if (program != current)
            {
                (current = program).Use();
                m_view.Send(program);
                program.Set("ink", new Vector4(1, 0, 0, 1));
            }
            var mesh = meshes.Get(geometry.levels[^1], geometry);
            m_thing.reach = mesh.reach;
            m_thing.SetPlace(place);
            if (pose != null)
                m_thing.SetBones(pose.rows);
            m_thing.Send(program);
            mesh.Draw();
        }
        DrawDiscs(eye);
        GpuMesh.EndDrawing();
        Rlgl.DisableShader();
        Rlgl.EnableBackfaceCulling();
        Target.End();
    }

    private void DrawDiscs(Camera eye)
    {
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendMode(BlendMode.Additive);
        m_soft.Use();
        m_view.Send(m_soft);
        m_soft.Set("ink", new Vector4(0, 1, 0, 1));
        m_thing.reach = m_disc.reach;
        foreach (var model in ModelRenderer.active)
        {
            if (model.surface != ModelSurface.Shadow || !eye.Sees(model.sceneObject))
                continue;
            Note(m_moving, model.place.Translation, model.place.Scale());
            m_thing.SetPlace(model.place);
            m_thing.Send(m_soft);
            m_disc.Draw();
        }
        Rlgl.SetBlendMode(BlendMode.Alpha);
    }

    /// <summary>A little wider than one unit, since it fades out; the paint runs from 1 in the middle to 0 on the rim.</summary>
    private static ModelMesh Disc()
    {
        const int CORNERS = 14;
        var vertices = new ModelVertex[CORNERS + 1];
        var indices = new ushort[CORNERS * 3];
        vertices[CORNERS].paint1 = short.MaxValue;
        for (var i = 0; i < CORNERS; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / CORNERS);
            (vertices[i].x, vertices[i].z) = (ModelVertex.Pack(sin), ModelVertex.Pack(cos));
            (indices[i * 3], indices[i * 3 + 1], indices[i * 3 + 2]) = (CORNERS, (ushort)i, (ushort)((i + 1) % CORNERS));
        }
        return new ModelMesh(.75f, vertices, indices);
    }
}
