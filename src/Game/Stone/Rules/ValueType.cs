namespace Kelvo.Potential.Command;

/// <summary>How the value of a property is shown.</summary>
public enum ValueType { Integer, Percent, Second, Time }
