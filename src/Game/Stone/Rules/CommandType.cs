namespace Kelvo.Potential;

/// <summary>Whether a stone property adds to the totals or strengthens what a skill's hit carries.</summary>
public enum CommandType { Parameter, AdditionalEffect, Max }
