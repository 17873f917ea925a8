namespace Desktop.Drawing3D;

using System.Numerics;
using System.Runtime.CompilerServices;
using Engine;

/// <summary>Tells what stands still from what moves, so that it need not be drawn in each frame.</summary>
internal sealed class Stillness
{
    /// <summary>Whatever has moved is drawn by itself for so many more frames: it may only have paused.</summary>
    private const int PAUSE = 30;

    /// <summary>What may move, with the frame in which it last did.</summary>
    private readonly Dictionary<ModelRenderer, (Matrix4x4 place, int moved)> m_things = [];
    private readonly List<ModelRenderer> m_gone = [];
    private int m_frame;

    /// <summary>The same number as long as the same things stand still and look the same.</summary>
    public int things { get; private set; }

    public bool Has(ModelRenderer model) => model.surface switch
    {
        ModelSurface.Land => true,
        ModelSurface.Solid => m_things.TryGetValue(model, out var thing) ? m_frame - thing.moved > PAUSE : model.isStatic,
        _ => false,
    };

    /// <summary>To be called in each frame, before whatever is seen is looked at.</summary>
    public void Begin()
    {
        m_frame++;
        things = 0;
        foreach (var model in m_things.Keys)
            if (!model.IsAlive())
                m_gone.Add(model);
        foreach (var model in m_gone)
            m_things.Remove(model);
        m_gone.Clear();
    }

    /// <param name="isWhole">It has its full size; others are just changing theirs.</param>
    public void Look(ModelRenderer model, in Matrix4x4 place, bool isWhole)
    {
        // Whoever has bones breathes.
        if (model.surface == ModelSurface.Solid && model.geometry is { bones.Length: <= 1 } && (!model.isStatic || !isWhole || m_things.ContainsKey(model)))
            Follow(model, place, isWhole);
        if (Has(model))
            things += HashCode.Combine(model.id, RuntimeHelpers.GetHashCode(model.look), model.material.color);
    }

    private void Follow(ModelRenderer model, in Matrix4x4 place, bool isWhole)
    {
        var isSolid = isWhole && model.skin is { fade: 0, tint.a: 0 } && model.material.color.a == 1;
        if (!isSolid || !m_things.TryGetValue(model, out var thing) || thing.place != place)
            m_things[model] = (place, m_frame);
    }
}
