namespace Desktop.Drawing3D;

using System.Numerics;
using Engine;

/// <summary>Lets the player see creatures behind trees and rocks: whatever stands before or in one makes itself small, and grows back when it is gone.</summary>
internal sealed class Modesty
{
    private const float LEAST_SIZE = .2f, SECONDS = .3f;

    /// <summary>The part of its radius that a creature needs for itself.</summary>
    private const float INSIDE = .75f;

    /// <summary>The part of it that may be hidden.</summary>
    private const float CLOSE = .3f;

    /// <summary>0 for who has its full size, 1 for the smallest.</summary>
    private readonly Dictionary<ModelRenderer, float> m_parts = [];
    private readonly List<ModelRenderer> m_gone = [];
    private double m_time = -1;

    /// <summary>Whose shadow no longer fits its size. Who draws the shadows anew takes them out.</summary>
    public readonly List<ModelRenderer> outgrown = [];

    /// <summary>Height of the picture in pixels.</summary>
    public int lines;

    /// <summary>Against its own size.</summary>
    public float SizeOf(ModelRenderer model) => m_parts.TryGetValue(model, out var part) ? 1 - (1 - LEAST_SIZE) * part * part * (3 - 2 * part) : 1;

    /// <summary>Once a frame, with everything that is seen.</summary>
    public void Update(List<ModelPainter.Seen> seen, Vector3 eye)
    {
        if (m_time == Time.unscaledNow)
            return;
        var step = (float)(Time.unscaledNow - m_time) / SECONDS;
        m_time = Time.unscaledNow;
        foreach (var thing in seen)
        {
            if (!thing.model.isStatic || thing.model.surface != ModelSurface.Solid)
                continue;
            var part = m_parts.GetValueOrDefault(thing.model);
            var wanted = !Scenery.current.isSolid && HidesSomebody(thing, seen, eye) ? 1 : 0;
            if (part == wanted)
                continue;
            var next = wanted > part ? MathF.Min(wanted, part + step) : MathF.Max(wanted, part - step);
            m_parts[thing.model] = next;
            // PERF: a shadow follows in two steps, halfway and at the end, since each is a drawing of its own.
            if (thing.model.castsShadow && (next == wanted || next < .5f != part < .5f) && !outgrown.Contains(thing.model))
                outgrown.Add(thing.model);
        }
        foreach (var (model, part) in m_parts)
            if (part == 0 || !model.IsAlive())
                m_gone.Add(model);
        foreach (var model in m_gone)
            m_parts.Remove(model);
        m_gone.Clear();
    }

    private bool HidesSomebody(in ModelPainter.Seen thing, List<ModelPainter.Seen> seen, Vector3 eye)
    {
        var distance = DistanceOf(thing, eye);
        foreach (var creature in seen)
        {
            if (!creature.model.hasOutline)
                continue;
            if ((creature.place.Translation - thing.place.Translation).Length() < creature.model.geometry!.radius * creature.place.Scale() * INSIDE)
                return true;
            if (DistanceOf(creature, eye) < distance)
                continue;
            // Trees are slim and creatures stick out, so they have to overlap well.
            var apart = (creature.middle - thing.middle) * new Vector2(Screen.area.width / Screen.area.height, 1) * (lines * .5f);
            if (apart.Length() < thing.width * .38f + creature.width * .22f && StandsBetween(thing, creature, eye))
                return true;
        }
        return false;
    }

    /// <summary>The circle around a ladle is mostly air: the look at a creature has to come close to what fills the box of the thing.</summary>
    private static bool StandsBetween(in ModelPainter.Seen thing, in ModelPainter.Seen creature, Vector3 eye)
    {
        var shape = thing.model.geometry!;
        Matrix4x4.Invert(thing.place, out var toShape);
        var reach = (shape.max - shape.min) * .5f + new Vector3(creature.model.geometry!.radius * creature.place.Scale() / thing.place.Scale() * CLOSE);
        // Measured by its reach, the thing is a ball of size 1.
        var from = (Vector3.Transform(eye, toShape) - shape.centre) / reach;
        var way = (Vector3.Transform(creature.model.Middle(), toShape) - shape.centre) / reach - from;
        return (from - way * Math.Clamp(Vector3.Dot(from, way) / way.LengthSquared(), -1, 0)).Length() < 1;
    }

    /// <summary>Over the ground: a windmill behind somebody reaches nearer to the eye than they do, and still hides nobody.</summary>
    private static float DistanceOf(in ModelPainter.Seen one, Vector3 eye)
    {
        var way = one.place.Translation - eye;
        return new Vector2(way.X, way.Z).Length();
    }
}
