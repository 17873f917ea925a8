namespace Kelvo.Battle.Skill;

/// <summary>What screens and creature rules ask about skills, and how what a skill moves finds its opponents.</summary>
public static class SkillUtility
{
    private const int TYPE_NUM = 18;
    private const float HOMING_NEAR_DISTANCE = 0.5f;

    /// <summary>The ordinary attack for each range (row) and element (column).</summary>
    public static readonly SkillID[,] NORMAL_SKILL_TABLE = CreateNormalSkillTable();

    public static SkillID GetNormalSkill(SkillRangeType rangeType, Element type) => NORMAL_SKILL_TABLE[(int)rangeType, (int)type];

    /// <summary>The ordinary attack of one of the two elements, drawn by chance.</summary>
    public static SkillID GetNormalSkill(SkillRangeType rangeType, Element type1, Element type2) =>
        GetNormalSkill(rangeType, Rng.Range(0, 2) == 1 ? type2 : type1);

    /// <summary>The element of an ordinary attack; that of number 0 for any other skill.</summary>
    public static Element GetNormalSkillType(SkillID skillID) => FindNormalSkill(skillID).type;

    /// <summary>The range of an ordinary attack; melee for any other skill.</summary>
    public static SkillRangeType GetSkillRangeType(SkillID skillID) => FindNormalSkill(skillID).rangeType;

    public static string GetSkillName(SkillID skillID) => DataPath.SKILLNAME.At((int)skillID).text;

    public static string GetSkillInfo(SkillID skillID) => DataPath.SKILLINFO.At((int)skillID).text;

    public static Sprite? GetNormalSkillIcon(SkillRangeType rangeType) =>
        resources.LoadAssetBundle<Sprite>("textures_common", rangeType == SkillRangeType.Range ? "button_basic_range" : "button_basic_melee");

    public static Sprite? GetSkillIcon(SkillID skillID) => hub.skillDataResourceSet.datas[(int)skillID].GetIconSprite();

    /// <summary>Reads the skill's file anew each time: keep what you need often.</summary>
    public static SkillDataHeader GetSkillHeader(SkillID skillID)
    {
        var offset = 0;
        SkillDataParser.ParseSkillDataHeader(out var header, new SkillDataManager(hub.skillDataResourceSet).Load(skillID), ref offset);
        return header;
    }

    public static Element GetGlimbleType(SkillDataHeader header) => header.type;

    // Screens pass the creature's board along, but the values they show are those of the skill alone.

    /// <summary>The skill's strength as screens show it: 100 is the whole attack of its user.</summary>
    public static int GetSkillAttackValue(SkillDataHeader header, SkillDataResource dataResource, PotentialConnectMap potentialConnectMap, int index) =>
        (int)MathF.Round(dataResource.damagePercent * 100);

    public static float GetCoolTimeValue(SkillDataResource dataResource, PotentialConnectMap potentialConnectMap, int index) => dataResource.chargeSecond;

    /// <summary>What the stones of a stored creature add up to.</summary>
    public static PotentialCalculator.Result CreatePotentialResult(int monsterID, CharacterStorage characterStorage, PotentialStorage potentialStorage)
    {
        var character = characterStorage.GetCreature(monsterID);
        return hub.potentialCalculator.Calculate(
            potentialStorage, new PotentialConnectMap(character.potential),
            hub.glimbleDataManager.GetBingoData((MonsterNo)character.monsterNo));
    }

    public static Parameter CreateParameter(int monsterID, CharacterStorage characterStorage) => new(new Parameter.Description
    {
        characterData = characterStorage.GetCreature(monsterID),
        glimbleDataManager = hub.glimbleDataManager,
    });

    /// <summary>The nearest living opponent within a distance.</summary>
    public static SceneObject? GetHomingTarget(bool isOwnerSelf, Transform selfTransform, float findRangeSqr)
    {
        SceneObject? nearest = null;
        var tag = isOwnerSelf ? "Enemy" : "Self";
        foreach (var data in Blackboard.instance.objectDataCollection)
        {
            if (!data.IsAlive() || data.gameObject.tag != tag || !data.gameObject.isActiveInHierarchy)
                continue;
            var distance = (data.gameObject.transform.position - selfTransform.position).LengthSquared();
            if (distance >= findRangeSqr)
                continue;
            (nearest, findRangeSqr) = (data.gameObject, distance);
        }
        return nearest;
    }

    /// <summary>So near that whoever is on the way to it may stop. Heights don't count.</summary>
    public static bool IsHomingTargetNear(SceneObject? target, Transform selfTransform) =>
        target != null && ((target.transform.position - selfTransform.position) with { Y = 0 }).LengthSquared() < HOMING_NEAR_DISTANCE * HOMING_NEAR_DISTANCE;

    /// <summary>A direction turned along the ground toward the target, by so many degrees a second at most.</summary>
    public static Vector3 GetHomingDirection(SceneObject target, Transform selfTransform, Vector3 nowDirection, float homingAngularSpeedY, float deltaTime)
    {
        var wanted = (target.transform.position - selfTransform.position) with { Y = 0 };
        return Rotations.RotateToward(nowDirection, wanted, homingAngularSpeedY * deltaTime) with { Y = 0 };
    }

    private static (SkillRangeType rangeType, Element type) FindNormalSkill(SkillID skillID)
    {
        for (var type = 0; type < TYPE_NUM; type++)
            for (var range = SkillRangeType.Melee; range <= SkillRangeType.Range; range++)
                if (NORMAL_SKILL_TABLE[(int)range, type] == skillID)
                    return (range, (Element)type);
        return (SkillRangeType.Melee, 0);
    }

    private static SkillID[,] CreateNormalSkillTable()
    {
        var table = new SkillID[2, TYPE_NUM];
        for (var type = 0; type < TYPE_NUM; type++)
        {
            table[(int)SkillRangeType.Melee, type] = (SkillID)(2 * type);
            table[(int)SkillRangeType.Range, type] = (SkillID)(2 * type + 1);
        }
        return table;
    }
}
