namespace Kelvo.UI;

/// <summary>A stretch of the experience gauge, at most one level long.</summary>
/// <param name="startProgress">Where the gauge begins, from 0 to 1.</param>
/// <param name="endProgress">Where it ends.</param>
/// <param name="level">Shown once it has.</param>
/// <param name="isLevelUp">The gauge is full.</param>
/// <param name="hp">The life that the creature would have at that level, with its stones as they were.</param>
/// <param name="atk">The same for its attack.</param>
/// <param name="easing">How the gauge runs.</param>
public readonly record struct ExpProgressParam(float startProgress, float endProgress, int level, bool isLevelUp, int hp, int atk, EasingType easing)
{
    /// <summary>The way from a creature as it was to what it has become.</summary>
    public static List<ExpProgressParam> Plan(Parameter old, Parameter grown)
    {
        var stats = new ParameterVariable();
        var steps = new List<ExpProgressParam>();
        var start = old.expProgress;
        for (var level = old.level + 1; level <= grown.level; level++, start = 0)
            steps.Add(Create(start, 1, level, isLevelUp: true, EasingType.linear));
        steps.Add(Create(start, grown.expProgress, grown.level, isLevelUp: false, EasingType.easeInOutQuad));
        return steps;

        ExpProgressParam Create(float from, float to, int level, bool isLevelUp, EasingType easing)
        {
            var plain = new ParameterVariable
            {
                hp = Calculator.CalculateParameter(Calculator.CalculateSaveParameter(old.original.hp, old.hpGrow, old.level), old.hpGrow, level),
                attack = Calculator.CalculateParameter(Calculator.CalculateSaveParameter(old.original.attack, old.attackGrow, old.level), old.attackGrow, level),
            };
            if (old.potentialResult is { } stones)
                Calculator.CalculatePotentialForVariable(stats, plain, old.type1, old.type2, stones.passivePotentialParameter, stones.skillLinkPotentialParameters);
            else
                stats.Set(plain);
            return new(from, to, level, isLevelUp, Calculator.ClampHp(stats.hp), Calculator.ClampAtk(stats.attack), easing);
        }
    }
}
