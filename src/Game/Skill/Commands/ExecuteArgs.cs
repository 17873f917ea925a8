namespace Kelvo.Battle.Skill.Command;

/// <summary>What a command has to know: who uses the skill, and how far it has come.</summary>
public sealed class ExecuteArgs
{
    // These stay the same for one command of one body.
    public required SceneObject owner { get; init; }
    public required IAttackable attackable { get; init; }
    public required IAdditionalEffectable additionalEffectable { get; init; }
    public required int skillIndex { get; init; }
    public required int sequenceIndex { get; init; }
    public required PotentialCalculator.Result potentialResult { get; init; }
    public required Parameter parameter { get; init; }
    public required MiscData.Battle.Damage damageSettings { get; init; }
    public required EffectDataSet effects { get; init; }
    public required SkillDataHeader dataHeader { get; init; }
    public required SkillDataResource dataResource { get; init; }

    /// <summary>What the hit objects of the command do beside their damage.</summary>
    public List<ISkillAdditionalEffect> additionalEffects { get; } = [];

    /// <summary>Seconds since the sequence began.</summary>
    public float currentSecond { get; set; }

    /// <summary>Tells the passes of one use apart.</summary>
    public int rootID { get; set; }

    /// <summary>The frame in which the pass began. With <see cref="rootID"/> it names the hit objects of a pass.</summary>
    public int startTime { get; set; }

    /// <summary>The user's stones don't repeat the skill after this pass.</summary>
    public bool isLastPass { get; set; }

    /// <summary>Set by the command that lets the user walk again.</summary>
    public bool isMoveEnable { get; set; }

    /// <summary>What all stones of the user add to every skill.</summary>
    public PotentialParameter passivePotential => potentialResult.passivePotentialParameter;

    /// <summary>What the stones beside this skill add to it.</summary>
    public PotentialParameter skillLinkPotential => potentialResult.skillLinkPotentialParameters[skillIndex];

    /// <summary>How far something flies that would fly so far without its user's stones.</summary>
    public float StretchDistance(float distance) => MathF.Abs(PotentialCalculator.CalculateValue(
        distance, passivePotential.distance, skillLinkPotential.distance, passivePotential.distancePercent, skillLinkPotential.distancePercent));
}
