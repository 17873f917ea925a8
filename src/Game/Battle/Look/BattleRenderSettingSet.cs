namespace Kelvo.Battle;

/// <summary>The look of each dungeon. The extra dungeon borrows those of the others.</summary>
public sealed class BattleRenderSettingSet : DataAsset
{
    private const int EXTRA_STAGE_LOOKS = 30;
    private const int EXTRA_LAST_STAGE = 8;

    public BattleRenderSetting[] m_datas = [];

    public BattleRenderSetting GetSettingData(DungeonID dungeonID, int stageNo, int localID)
    {
        var isExtraStage = dungeonID == DungeonID.extra1 && stageNo != -1 && localID != -1;
        var index = isExtraStage ? GetIndexForExtra1(stageNo, localID) : (int)dungeonID;
        return m_datas[(uint)index < (uint)m_datas.Length ? index : 0];
    }

    /// <summary>Each stage has its looks in order: two for each dungeon, then ten more, one for each.</summary>
    public static int GetIndexForExtra1(int stageNo, int localID)
    {
        if (stageNo == EXTRA_LAST_STAGE)
            return (int)DungeonID.special1;
        return (localID - EXTRA_STAGE_LOOKS * stageNo) switch
        {
            > 19 and var look => look - 20,
            >= 2 and var look => look / 2,
            _ => 0,
        };
    }
}
