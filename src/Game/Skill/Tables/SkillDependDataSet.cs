namespace Kelvo.Battle.Skill;

/// <summary>What each skill shows and causes, known without reading its file; in the order of <see cref="SkillID"/>.</summary>
public sealed class SkillDependDataSet : DataAsset
{
    private const int EFFECT_CAPACITY = 128;

    public List<SkillDependData> datas = [];

    public SkillDependData GetData(SkillID skillID) => datas[(int)skillID];

    /// <summary>Builds the effects of all unique skills before a battle, so that none has to be loaded in the midst of it.</summary>
    public async Flow PreCreateSkillEffects(IReadOnlyList<Parameter> parameters)
    {
        await effects.PreCreateAsyncWhenAll([.. CollectEffects(parameters)]);
    }

    /// <summary>An effect stands there once for each skill that shows it, as many may play at once.</summary>
    internal List<Types> CollectEffects(IReadOnlyList<Parameter> parameters)
    {
        var effects = new List<Types>(EFFECT_CAPACITY);
        foreach (var parameter in parameters)
            for (var slot = SkillIndex.UniqStart; slot <= SkillIndex.UniqMax; slot++)
            {
                var skillID = parameter.potentialConnectMap.GetSkillID(slot);
                if (skillID == SkillID.Invalid)
                    continue;
                if (skillID == SkillID.Decoy)
                    effects.Add(Types.E_SC_decoy); // its call for attention, which no command names
                effects.AddRange(GetData(skillID).effects);
            }
        return effects;
    }

    [ContentCheck]
    private static void EverySkillFindsItsEffects(SkillDependDataSet skills, EffectDataSet effects, ContentFaults faults)
    {
        for (var id = 0; id < skills.datas.Count; id++)
            foreach (var effect in skills.datas[id].effects)
                if (effects.FindData(effect) == null)
                    faults.Add(effects, $"The skill {(SkillID)id} shows {effect}, which has no row here. Add it.");
    }
}

public sealed class SkillDependData
{
    /// <summary>The effects to prepare before a battle.</summary>
    public List<Types> effects = [];

    /// <summary>The states that the skill can cause.</summary>
    public List<ConditionID> conditions = [];
}
