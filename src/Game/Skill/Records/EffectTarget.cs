namespace Kelvo.Battle.Skill;

/// <summary>Whom an additional effect is meant for.</summary>
public enum EffectTarget { Self, Other }
