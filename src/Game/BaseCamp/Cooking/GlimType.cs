namespace Kelvo.Cook;

/// <summary>Which creatures a dish attracts.</summary>
public enum GlimType { All, Color, Type, Legend, None }
