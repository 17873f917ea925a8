namespace Kelvo.Tutorial;

/// <summary>What the guides explain, each when the player first meets it.</summary>
public enum HowToType
{
    Battle_Move, VisitGlimble, Cook, CustomTeam, CustomMonster, TradeItem, CustomPCharm, CustomPStone, AddStageLevel, FriendryShop,
    LegendStage, Tutorial_Finish, Goods, DungeonPoint, Battle_UseSkill, PStone, ScoutGlimble, SkillStone, HiramekiStone, EvolveStone,
    Treasure, Goods_Effect, Pot_Break, Treasure_Altar, CookRecipe, SpecialTraining, NeedItemRatio, SearchIsland,
    TeamPowerAndEnemyPower, CookFinish, Achievement, AchievementReward, CircumferenceBonus, SetEvolveStone,
}
