namespace Engine;

/// <summary>
/// Marks a field of a component that content sets and that a copy of the object takes over. References to objects inside
/// the copied tree point into the copy; assets stay shared; arrays, lists and plain records are copied.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class AuthoredAttribute : Attribute;
