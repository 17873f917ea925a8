namespace Content.Balance;

using System.Numerics;
using Content.Creatures;
using Content.Models;
using Engine;
using Kelvo.Glimble;

/// <summary>How much room every species takes, and from where it looks best, measured on its model.</summary>
internal sealed class CreatureBodies : DerivedContent
{
    private const string BUNDLE = "datas_glimble";

    public override void Build(ContentBuild build)
    {
        if (!build.Exists($"{BUNDLE}/species.csv"))
            return;
        var boxes = new ToyBox(build, ToyBox.CREATURES).all.OrderBy(toy => toy.number).Select(toy => Measure(toy, build)).ToList();
        build.AddTable(BUNDLE, "GlimbleVolumeSet", new GlimbleVolumeSet { m_volume = [new(), .. boxes.Select(CreateVolume)] });
        build.AddTable(BUNDLE, "GlimbleInFrameDataSet", new GlimbleInFrameDataSet { m_datas = [new(), .. boxes.Select(CreateFrame)] });
    }

    /// <param name="walk">How far from its place and how high it comes while it walks on the spot.</param>
    private readonly record struct Box(Vector3 min, Vector3 max, Vector2 walk);

    private static Box Measure(Toy toy, ContentBuild build)
    {
        var (geometry, scale) = (ModelFile.Read(ToyFile.GetShape(toy, build)), ToyModel.ScaleOf(toy));
        return new(geometry.min * scale, geometry.max * scale, MeasureWalk(geometry) * scale);
    }

    private static Vector2 MeasureWalk(ModelGeometry shape)
    {
        const int MOMENTS = 12;
        // An unpacked mesh is the mirror image of the shape, and so has to be its walk.
        var walk = ToyModel.Mirror(Array.Find(shape.motions, static motion => motion.name == CreatureController.MOVE)!);
        var pose = new ModelPose([.. shape.bones.Select(static bone => bone with { position = ToyModel.Mirror(bone.position) })]);
        var sitter = new Sitter(ToyModel.Unpack(shape.levels[^1], isWide: false), new(), Matrix4x4.Identity) { pose = pose };
        var (stand, most) = (new Stand(), Vector2.Zero);
        for (var moment = 0; moment < MOMENTS; moment++)
        {
            walk.Apply(pose, moment / (float)MOMENTS);
            pose.Solve();
            foreach (var place in stand.Take(sitter).Seen(Matrix4x4.Identity))
                most = Vector2.Max(most, new(new Vector2(place.X, place.Z).Length(), place.Y));
        }
        return most;
    }

    /// <summary>What a skill does all around its user would end inside of a wider one.</summary>
    private const float MOST_RADIUS = 2.9f;

    /// <summary>Ears and arms stick out of a body that others can come close to.</summary>
    private static GlimbleVolume CreateVolume(Box box)
    {
        var size = box.max - box.min;
        var radius = (size.X + size.Z) / 4 * 0.8f;
        return new()
        {
            m_colliderCenter = new(0, box.max.Y / 2, 0),
            m_colliderRadius = MathF.Max(box.max.Y / 2, radius),
            m_navMeshAgentRadius = MathF.Min(radius, MOST_RADIUS),
            m_navMeshAgentHeight = box.max.Y,
            m_shadowScale = new(radius * 2, 1, radius * 2),
            m_walk = box.walk,
        };
    }

    /// <summary>The camera looks a little down on the creature, from half to its side, and leaves a rim around it.</summary>
    private static GlimbleInFrameData CreateFrame(Box box)
    {
        const float HALF_FIELD_OF_VIEW = 15 * MathF.PI / 180, RIM = 1.02f;
        var direction = Vector3.Normalize(new(0.35f, 0.18f, 1));
        var (middle, half) = ((box.min + box.max) / 2, (box.max - box.min) / 2);
        // What the camera sees of the box, in front of its middle.
        var seen = MathF.Max(half.Y + half.Z * direction.Y, half.X * direction.Z + half.Z * direction.X);
        var distance = seen * RIM / MathF.Tan(HALF_FIELD_OF_VIEW) + half.Z;
        return new() { m_cameraPosition = middle + direction * distance, m_cameraRotation = Rotations.Look(-direction) };
    }
}
