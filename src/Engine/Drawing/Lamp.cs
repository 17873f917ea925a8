namespace Engine;

using System.Numerics;
using System.Runtime.InteropServices;

/// <summary>A light that reaches only what is near: a camp fire, a glowing fruit.</summary>
public sealed class Lamp : Component
{
    private static List<Lamp> enabled => Session.Get<List<Lamp>>();

    public static ReadOnlySpan<Lamp> active => CollectionsMarshal.AsSpan(enabled);

    [Authored] public Vector3 color = new(1.5f, .82f, .30f);
    [Authored] public float reach = 12;

    protected internal override void OnEnabled() => enabled.Add(this);
    protected internal override void OnDisabled() => enabled.Remove(this);
}
