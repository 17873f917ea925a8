namespace Desktop.Drawing3D;

using System.Numerics;
using Engine;
using Raylib_cs;
using Color = Engine.Color;

/// <summary>What the sun sees of the creatures around the middle of the picture: red is their shadow. The land reads it where it lies.</summary>
internal sealed class MovingShadows(MeshStore meshes)
{
    private readonly ShaderProgram m_posed = new("model.vs", "cast.fs", "FLAT", "POSED"), m_still = new("model.vs", "cast.fs", "FLAT");
    private Target? m_target;

    /// <summary>From the world to the picture.</summary>
    public Matrix4x4 camera { get; private set; } = Matrix4x4.Identity;
    public uint texture => m_target!.texture;

    public void Draw(Camera eye, int size)
    {
        if (m_target?.width != size)
        {
            m_target?.Dispose();
            m_target = new Target(size, size, hasDepth: false);
        }
        // The view meets the ground somewhere ahead; what lies around that place is worth a shadow.
        var (from, ahead) = (eye.transform.position, eye.transform.forward);
        var distance = ahead.Y < -.1f ? MathF.Min(from.Y / -ahead.Y, 90) : 60;
        var reach = eye.isOrthographic ? eye.orthographicSize * eye.aspect : distance * MathF.Tan(eye.fieldOfView * MathF.PI / 360) * eye.aspect * 1.35f;
        camera = StillShadows.Seen(from + ahead * distance, Vector3.Normalize(Scenery.current.sunDirection), Vector3.UnitY, reach);

        m_target.Begin(Color.black);
        Rlgl.DisableColorBlend();
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        ShaderProgram? current = null;
        foreach (var model in ModelRenderer.active)
        {
            if (model.isStatic || !model.castsShadow || model.skin.fade > .5f || model.geometry is not { levels.Length: > 0 } geometry || !eye.Sees(model.sceneObject))
                continue;
            var place = model.place;
            var middle = Vector4.Transform(new Vector4(Vector3.Transform(geometry.centre, place), 1), camera);
            if (MathF.Abs(middle.X) > 1.2f || MathF.Abs(middle.Y) > 1.2f)
                continue;
            var pose = model.Pose();
            var program = pose != null ? m_posed : m_still;
            if (program != current)
            {
                (current = program).Use();
                program.Set("camera", camera);
                program.Set("ink", new Vector4(1, 0, 0, 1));
            }
            var mesh = meshes.Get(geometry, geometry.levels[^1]);
            program.Set("model", place);
            program.Set("reach", mesh.reach);
            if (pose != null)
                program.Set("bones", pose.rows);
            mesh.Draw();
        }
        Rlgl.DisableShader();
        Rlgl.EnableBackfaceCulling();
        Rlgl.EnableColorBlend();
        Target.End();
    }
}
