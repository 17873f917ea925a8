namespace Kelvo.UI;

using Engine;
using Kelvo.Battle.Skill;
using Kelvo.Glimble;

/// <summary>One creature of the growth overlay.</summary>
public sealed class GlimbleStatusController : Component
{
    /// <summary>What growth has made of a creature.</summary>
    public sealed class Result
    {
        /// <summary>The creature as it was.</summary>
        public Parameter? oldParameter;

        /// <summary>With its new level, before it evolved.</summary>
        public Parameter? applyExpParameter;

        /// <summary>The living creature itself.</summary>
        public Parameter? newParameter;

        public bool isLevelUpEvenOnce;
        public bool isEvolve;
        public bool isHiramekiEffect;
        public bool isHiramekiSuccess;
        public SkillIndex skillIndex = SkillIndex.Invalid;
        public bool isRemoveSkillStone;
    }
}
