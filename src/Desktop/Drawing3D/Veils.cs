namespace Desktop.Drawing3D;

using System.Numerics;
using Engine;

/// <summary>Lets the player see creatures behind trees and rocks: whatever stands before one loses most of its pixels, all in the same places, so that its inside never shows.</summary>
internal sealed class Veils
{
    private const float MOST = .75f, SECONDS = .25f;

    private readonly Dictionary<ModelRenderer, float> m_veils = [];
    private readonly List<ModelRenderer> m_gone = [];
    private double m_time = -1;

    /// <summary>Height of the picture in pixels.</summary>
    public int lines;

    public float Of(ModelRenderer model) => m_veils.GetValueOrDefault(model);

    /// <summary>Once a frame, with everything that is seen, the nearest first.</summary>
    public void Update(List<ModelPainter.Seen> seen)
    {
        if (m_time == Time.unscaledNow)
            return;
        var step = (float)(Time.unscaledNow - m_time) / SECONDS * MOST;
        m_time = Time.unscaledNow;
        for (var i = 0; i < seen.Count; i++)
        {
            var thing = seen[i];
            if (!thing.model.isStatic || thing.model.surface != ModelSurface.Solid)
                continue;
            var veil = Of(thing.model);
            var wanted = !Scenery.current.isSolid && HidesSomebody(thing, i, seen) ? MOST : 0;
            if (veil == wanted)
                continue;
            m_veils[thing.model] = wanted > veil ? MathF.Min(wanted, veil + step) : MathF.Max(wanted, veil - step);
        }
        foreach (var (model, veil) in m_veils)
            if (veil == 0 || !model.IsAlive())
                m_gone.Add(model);
        foreach (var model in m_gone)
            m_veils.Remove(model);
        m_gone.Clear();
    }

    private bool HidesSomebody(in ModelPainter.Seen thing, int place, List<ModelPainter.Seen> seen)
    {
        for (var i = place + 1; i < seen.Count; i++)
        {
            var creature = seen[i];
            if (!creature.model.hasOutline)
                continue;
            // Trees are slim and creatures stick out, so they have to overlap well.
            var apart = (creature.middle - thing.middle) * new Vector2(Screen.area.width / Screen.area.height, 1) * (lines * .5f);
            if (apart.Length() < thing.width * .38f + creature.width * .22f)
                return true;
        }
        return false;
    }
}
