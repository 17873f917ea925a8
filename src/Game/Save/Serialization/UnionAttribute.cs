namespace Kelvo.Save;

/// <summary>
/// Marks an abstract type whose concrete kinds are stored together with the value of the named property. Every kind that can be
/// made without arguments is found by itself; no two may have the same value.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Interface)]
public sealed class UnionAttribute(string kind) : Attribute
{
    public string kind { get; } = kind;
}
