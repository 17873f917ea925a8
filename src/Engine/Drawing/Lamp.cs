namespace Engine;

using System.Numerics;
using System.Runtime.InteropServices;

/// <summary>A light that reaches only what is near: a camp fire, a glowing fruit.</summary>
public sealed class Lamp : Component
{
    private static readonly List<Lamp> s_active = [];

    public static ReadOnlySpan<Lamp> active => CollectionsMarshal.AsSpan(s_active);

    [Authored] public Vector3 color = new(1.5f, .82f, .30f);
    [Authored] public float reach = 12;

    protected internal override void OnEnabled() => s_active.Add(this);
    protected internal override void OnDisabled() => s_active.Remove(this);
    internal static void Reset() => s_active.Clear();
}
