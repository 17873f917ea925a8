namespace Kelvo.Stage;

using Kelvo.Sound;
using SceneType = Kelvo.Battle.Scene.SceneType;

/// <summary>A stage of a dungeon, or one of the looks that a stage can have.</summary>
public sealed class StageSettingData
{
    public DungeonID m_dungeonID;
    public int m_stageNo; // shown to the player
    public int m_localID; // together with the dungeon the row's key
    public SceneType m_sceneType;
    public int m_mapDataID;
    public int m_enemyPackID;
    public int m_stageLevel = 1; // the different levels of a dungeon, in row order, are its stages
    public int m_enemyRate;
    public int m_expRate;
    public EventID m_stageBgmEventID = EventID.Play_BGM_Grassland_1;
    public EventID m_bossBgmEventID = EventID.Play_BGM_Boss_Stage;
    public int m_timeLimitSecond; // 0 is no limit
    public float m_weight; // chance among the rows of one stage
    public float m_duplicate; // factor on the weight for what was played last
    public int m_itemDropWeightID;
    public int m_enemyPower;
    public int m_dropStoneMax;
    public bool m_edgeWallFlag;

    public DungeonID dungeonID => m_dungeonID;
    public int stageNo => m_stageNo;
    public int localID => m_localID;
    public int stageLevel => m_stageLevel;
    public int enemyRate => m_enemyRate;
    public int expRate => m_expRate;
    public float weight => m_weight;
    public float duplicate => m_duplicate;
    public int itemDropWeightID => m_itemDropWeightID;
    public int enemyPower => m_enemyPower;
    public int dropStoneMax => m_dropStoneMax;
    public bool edgeWallFlag => m_edgeWallFlag;
}
