namespace Kelvo.SpecialTraining;

/// <summary>What supporters are worth to the creature that trains. Those of its element or family count extra.</summary>
/// <param name="creatures">The tables of the species.</param>
/// <param name="tuning">How much extra, and the least that each one is worth.</param>
public sealed class TrainingRules(GlimbleDataManager creatures, MiscData.SpecialTraining tuning)
{
    /// <param name="trainee">Who trains.</param>
    /// <param name="supporters">Who helps.</param>
    /// <param name="bonus">What the goods at the camp make of it; 1 is nothing.</param>
    public int CalculateExp(Parameter trainee, IEnumerable<SaveCharacterData> supporters, float bonus)
    {
        var sum = 0;
        foreach (var supporter in supporters)
        {
            var species = Species(supporter.monsterNo);
            var worth = MathF.Max(creatures.GetTrainingExpDataSet().GetExp(supporter.level, species.Rate), tuning.exp.GetLowestExpRatio(species.Rate) * trainee.expNext);
            sum += (int)Favour(worth, (ushort)trainee.monsterNo, supporter.monsterNo, tuning.exp.typeRatio, tuning.exp.groupRatio);
        }
        return (int)(bonus * sum);
    }

    /// <summary>The chance of a new skill, up to 1. It falls with each one that the creature has learnt like this.</summary>
    /// <param name="trainee">Who trains.</param>
    /// <param name="supporters">Who helps.</param>
    /// <param name="bonus">What the goods at the camp make of it; 1 is nothing.</param>
    public float CalculateSkillRatio(SaveCharacterData trainee, IEnumerable<SaveCharacterData> supporters, float bonus)
    {
        var sum = 0f;
        foreach (var supporter in supporters)
        {
            var species = Species(supporter.monsterNo);
            var chance = creatures.GetTrainingSkillDataSet().GetSkillLearnRatio(supporter.level, species.Rate) - tuning.skill.learnCountRatio * trainee.trainingSkillCount;
            chance = MathF.Max(chance, tuning.skill.GetLowestLearnRatio(species.Rate));
            sum += Favour(chance, trainee.monsterNo, supporter.monsterNo, tuning.skill.typeRatio, tuning.skill.groupRatio);
        }
        return MathF.Min(bonus * sum, 1);
    }

    private float Favour(float worth, ushort trainee, ushort supporter, float typeRatio, float groupRatio)
    {
        var (one, other) = (Species(trainee), Species(supporter));
        if (one.type1 == other.type1 || one.type1 == other.type2 || one.type2 == other.type1 || one.type2 == other.type2)
            worth *= typeRatio;
        var families = creatures.GetEvolutionGroupDataSet();
        if (families.GetEvolutionGroupID((MonsterNo)trainee) == families.GetEvolutionGroupID((MonsterNo)supporter))
            worth *= groupRatio;
        return worth;
    }

    private GlimbleData Species(ushort number) => creatures.GetSpecies((MonsterNo)number);
}
