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

    private static (Vector3 min, Vector3 max) Measure(Toy toy, ContentBuild build)
    {
        var geometry = ModelFile.Read(ToyFile.GetShape(toy, build));
        return (geometry.min * ToyModel.ScaleOf(toy), geometry.max * ToyModel.ScaleOf(toy));
    }

    /// <summary>What a skill does all around its user would end inside of a wider one.</summary>
    private const float MOST_RADIUS = 2.9f;

    /// <summary>Ears and arms stick out of a body that others can come close to.</summary>
    private static GlimbleVolume CreateVolume((Vector3 min, Vector3 max) box)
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
        };
    }

    /// <summary>The camera looks a little down on the creature, from half to its side, and leaves a rim around it.</summary>
    private static GlimbleInFrameData CreateFrame((Vector3 min, Vector3 max) box)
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
