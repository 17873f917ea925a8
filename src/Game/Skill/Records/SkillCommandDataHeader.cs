namespace Kelvo.Battle.Skill.Command;

/// <summary>When a command runs, and which other commands and effects it is linked with.</summary>
public sealed class SkillCommandDataHeader
{
    public const byte LINK_NONE = 255;

    [Key(0)] public SkillCommandID id { get; init; }

    /// <summary>Seconds after the sequence starts at which the command first runs.</summary>
    [Key(1)] public float startSecond { get; init; }

    /// <summary>Seconds after <see cref="startSecond"/> at which the command is finished. Below 0: on the frame after it ran.</summary>
    [Key(2)] public float life { get; init; }

    /// <summary>
    /// Names the hit objects that the command creates or acts on, and selects the additional effects that they carry.
    /// </summary>
    [Key(3)] public byte linkID { get; init; } = LINK_NONE;
}

public enum SkillCommandID
{
    Move,
    MoveDirection,
    CreateSkillObjectOnetime,
    CreateSkillObjectContinue,
    CreateEffect,
    ChangeAnimation,
    Wait,
    GroundSkillObject,
    CharaMove,
    Delete,
    EffectScale,
    EffectSpeed,
    ConditionSelf,
    ChangeHP,
    VoicePlay,
    CreateSKillObjectDecoy,
    NotifyMoveEnable,
    Max,
}
