/*
 * Fills and animates the heading of the result screens. Initialize must come first: it sets the
 * texts and colours and gives both animators their states. InTitle and InDungeonName can then run
 * side by side, each on its own animator, and each ends when its entrance has finished.
 */
namespace Kelvo.Battle.Result.UI;

/// <summary>Over the results of a battle: where the team has been.</summary>
public sealed class ResultTitle : Component
{
    /// <summary>
    /// Only the entrance has a state here, so In is the one animation these animators are given.
    /// </summary>
    private static readonly Dictionary<UIAnimation, int> s_titleStates = new() { [UIAnimation.In] = Crc32.Of("title_in") };
    private static readonly Dictionary<UIAnimation, int> s_dungeonNameStates = new() { [UIAnimation.In] = Crc32.Of("place_in") };

    [Authored] private Text m_titleText;
    [Authored] private Text m_dungeonNameText;
    [Authored] private Text m_stageNoText;

    /// <summary>In place of the number, on the last stage of a dungeon.</summary>
    [Authored] private Text m_stageBossText;

    [Authored] private UIAnimator m_titleUIAnimator;
    [Authored] private UIAnimator m_dungeonNameUIAnimator;
    [Authored] private Image[] m_dungeonColorImages = [];

    /// <param name="stageNo">From 0.</param>
    public async Flow Initialize(DungeonID dungeonID, int stageNo, bool isDungeonBoss)
    {
        SetupText(dungeonID, stageNo, isDungeonBoss);
        SetupAnimation();
        await Step.nextFrame;
    }

    public Flow InTitle() => In(m_titleUIAnimator);
    public Flow InDungeonName() => In(m_dungeonNameUIAnimator);

    /// <summary>
    /// The dungeon's number indexes both its name and its colour, so each table needs an entry for
    /// every dungeon that can be shown.
    /// </summary>
    private void SetupText(DungeonID dungeonID, int stageNo, bool isDungeonBoss)
    {
        m_titleText.text = Words.Battle_Homeward.text;
        m_dungeonNameText.text = DataPath.DUNGEON_NAME.At((int)dungeonID).text;
        m_stageNoText.sceneObject.SetActive(!isDungeonBoss);
        m_stageBossText.sceneObject.SetActive(isDungeonBoss);
        // Both numbers are counted from 0 inside and shown from 1: dungeon 0 with stage 2 appears
        // as 1 and 3.
        if (isDungeonBoss)
            m_stageBossText.text = Words.Worldmap_Boss.text;
        else
            m_stageNoText.text = Words.Worldmap_StageNumber.WithNumbers(2, (int)dungeonID + 1, stageNo + 1);
        foreach (var image in m_dungeonColorImages)
            image.color = hub.miscData.stageCommon.dungeonColor[(int)dungeonID];
    }

    private void SetupAnimation()
    {
        m_titleUIAnimator.Initialize(s_titleStates);
        m_dungeonNameUIAnimator.Initialize(s_dungeonNameStates);
    }

    /// <summary>
    /// Shared by both panels; the returned flow may be awaited or left to run.
    /// </summary>
    private static async Flow In(UIAnimator panel)
    {
        panel.PlayInAnimation();
        await Step.UntilNextFrame(() => panel.IsFinish(UIAnimation.In));
    }
}
