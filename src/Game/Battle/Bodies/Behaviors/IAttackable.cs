namespace Kelvo.Battle.ObjectBehavior;

/// <summary>A body that uses skills. Slots are those of <see cref="SkillIndex"/>.</summary>
public interface IAttackable
{
    /// <summary>Uses a skill now. Conditions may forbid it or put another one in its place.</summary>
    void RunSkill(int index);

    bool CanRunSkill(int index);

    /// <summary>Uses a skill as soon as nothing stands in its way.</summary>
    void ReserveSkill(int index);

    bool CanReserveSkill(int index);

    void RequestMotion(Motion type);
    bool IsFinishedMotion(Motion type);
    void PlayVoice(SoundManager.VoiceType type);

    // Where effects and hit objects appear.
    Transform GetEffectNode();
    Transform GetRootNode();
    Transform GetCenterNode();
    Transform GetFootNode();

    int GetAttackValue();

    // What the stones of the body and of one of its skills make of the states it causes; 1 without stones.
    float GetBuffProbPercent(int skillIndex);
    float GetDebuffProbPercent(int skillIndex);
    float GetBuffTimePercent(int skillIndex);
    float GetDebuffTimePercent(int skillIndex);
}
