namespace Kelvo.Battle.Skill;

using Engine;
using Kelvo.Glimble.Condition;

/// <summary>What each skill shows and causes, known without reading its file; in the order of <see cref="SkillID"/>.</summary>
public sealed class SkillDependDataSet : DataAsset
{
    public List<SkillDependData> datas = [];

    public SkillDependData GetData(SkillID skillID) => datas[(int)skillID];
}

public sealed class SkillDependData
{
    /// <summary>The effects to prepare before a battle.</summary>
    public List<Effect.Types> effects = [];

    /// <summary>The states that the skill can cause.</summary>
    public List<ConditionID> conditions = [];
}
