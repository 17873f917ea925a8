namespace Kelvo.Battle.Skill;

/// <summary>One row for each skill, in the order of <see cref="SkillID"/>.</summary>
public sealed class SkillDataResourceSet : DataAsset
{
    public List<SkillDataResource> datas = [];
}

/// <summary>What holds for a skill beside its file: how strong it is, how long it rests, which stones suit it.</summary>
public sealed class SkillDataResource
{
    // Filled by name from the table. The properties below give the names of the assets.
    public string m_skillPath = "";
    public string m_iconPath = "";
    public float m_damagePercent;
    public float m_chargeSecond;
    public float m_rapidDelay;

    /// <summary>How many hits one target usually takes.</summary>
    public int hits = 1;

    /// <summary>It does nothing but heal its user.</summary>
    public bool isHeal;

    /// <summary>The share of its HP that it costs its user.</summary>
    public float cost;

    public bool isEnablePotential_Nway;
    public bool isEnablePotential_Distance;
    public bool isEnablePotential_Extend;
    public bool isEnablePotential_Homing;
    public bool isEnablePotential_Continue;
    public bool isEnablePotential_Rapid;
    public bool isEnablePotential_Charge;
    public bool isEnablePotential_ConditionDuration;
    public bool isEnablePotential_BuffProbUp;
    public bool isEnablePotential_DebuffProbUp;
    public bool isEnablePotential_BuffTimeUp;
    public bool isEnablePotential_BuffShare;
    public bool isEnablePotential_Knockback;
    public bool isEnablePotential_Damage;

    /// <summary>The skill's file in the bundle "bytes_skills".</summary>
    public string skillPath => "Skill_" + m_skillPath;

    /// <summary>The skill's picture in the bundle "textures_skillicons".</summary>
    public string iconPath => "button_skill_" + m_iconPath;

    /// <summary>1 is the user's whole attack.</summary>
    public float damagePercent => m_damagePercent;

    /// <summary>Seconds of rest after the skill.</summary>
    public float chargeSecond => m_chargeSecond;

    public float rapidDelay => m_rapidDelay;

    public Sprite? GetIconSprite() => resources.LoadAssetBundle<Sprite>("textures_skillicons", iconPath);

    /// <summary>Whether stones with this effect change the skill. Effects that no skill can refuse always do.</summary>
    public bool IsEnablePotential(StoneEffect effectType) => effectType switch
    {
        StoneEffect.Nway => isEnablePotential_Nway,
        StoneEffect.Distance => isEnablePotential_Distance,
        StoneEffect.Extend => isEnablePotential_Extend,
        StoneEffect.Homing => isEnablePotential_Homing,
        StoneEffect.Continue => isEnablePotential_Continue,
        StoneEffect.Rapid => isEnablePotential_Rapid,
        StoneEffect.Charge => isEnablePotential_Charge,
        StoneEffect.ConditionDuration => isEnablePotential_ConditionDuration,
        StoneEffect.BuffProbUp => isEnablePotential_BuffProbUp,
        StoneEffect.DebuffProbUp => isEnablePotential_DebuffProbUp,
        StoneEffect.BuffTimeUp => isEnablePotential_BuffTimeUp,
        StoneEffect.Knockback => isEnablePotential_Knockback,
        StoneEffect.Damage => isEnablePotential_Damage,
        StoneEffect.BuffShare => isEnablePotential_BuffShare,
        _ => true,
    };

    /// <summary>Whether a skill stone of this look may be linked to the skill.</summary>
    public bool IsEnablePotentialGraphicType(StoneGraphicType graphicType) => graphicType switch
    {
        StoneGraphicType.SkillCharge => isEnablePotential_Charge,
        StoneGraphicType.SkillContinue => isEnablePotential_Continue,
        StoneGraphicType.SkillExtend => isEnablePotential_Extend,
        StoneGraphicType.SkillNway => isEnablePotential_Nway,
        StoneGraphicType.SkillAddTeamBuff => isEnablePotential_BuffShare,
        StoneGraphicType.SkillBuffTimeUp => isEnablePotential_BuffTimeUp,
        _ => false,
    };
}
