/*
 * Shows and hides the window with the best result of a stage. Initialize comes first, as it
 * readies the animator and leaves the window inactive. TryShowHighScore then fills the texts and
 * plays the way in, or turns to TryHideHighScore when there is no result. Both return a flow that
 * ends once the animation is over, so callers can wait for it.
 */
namespace Kelvo.Worldmap;

using static Kelvo.UI.UIAnimator.AnimationType;
using static Kelvo.Worldmap.MapStaff;

/// <summary>The best result on a stage of the far isles: its time, and the team that made it.</summary>
public sealed class HighScoreWindow : Component
{
    [Authored] private UIAnimator m_highScoreWindow;
    [Authored] private Text m_highScoreTitleText;
    [Authored] private Text m_timeTitleText;
    [Authored] private Text m_timeValueText;
    [Authored] private Text m_teamPowerTitleText;
    [Authored] private Text m_timePowerValueText;
    /// <summary>
    /// The number of cells sets how many members can be shown; further ones are left out.
    /// </summary>
    [Authored] private TeamCellUI[] m_teamCells = [];

    public sealed class TeamCellUI
    {
        public required SceneObject teamCellObj;
        public required Text levelTitleText;
        public required Text levelValueText;
        public required Image iconImage;
    }

    public void Initialize()
    {
        m_highScoreWindow.Initialize(ButtonStates.stagePanel);
        sceneObject.SetActive(false);
    }

    /// <summary>Hides the window if there is no result yet.</summary>
    public Flow TryShowHighScore(DungeonHighScore? result)
    {
        if (result == null)
            return TryHideHighScore(isStartBattle: false);
        // The texts are set before the window becomes active, so the result of another stage
        // doesn't flash up.
        Fill(result);
        sceneObject.SetActive(true);
        m_highScoreWindow.PlayInAnimation();
        return Wait(In);
    }

    public async Flow TryHideHighScore(bool isStartBattle)
    {
        // A window that is already hidden has nothing to play, so the flow ends at once.
        if (!sceneObject.isActive)
            return;
        if (isStartBattle)
            m_highScoreWindow.PlaySpecialOutAnimation();
        else
            m_highScoreWindow.PlayOutAnimation();
        // The type waited for must match the animation started above. Only then is the object
        // switched off, which would otherwise cut the animation short.
        await Wait(isStartBattle ? SpecialOut : Out);
        sceneObject.SetActive(false);
    }

    private async Flow Wait(UIAnimation type)
    {
        await Step.UntilNextFrame(() => m_highScoreWindow.IsFinish(type));
    }

    private void Fill(DungeonHighScore result)
    {
        m_highScoreTitleText.text = texts.HighScoreTitleText;
        m_teamPowerTitleText.text = texts.HighScoreTeamPowerTitleText;
        m_timePowerValueText.text = Words.GlimStatus_TeamPower.With(result.teamPower, 5);
        m_timeTitleText.text = texts.HighScoreTimeTitleText;
        // The cast drops the fraction: 3725.9 seconds become 1 hour, 2 minutes and 5 seconds.
        var time = TimeSpan.FromSeconds((int)result.clearSecond);
        // TotalHours goes on past a day, where Hours would start again at 0: 90000 seconds are 25
        // hours, not 1.
        Register(0, (int)time.TotalHours);
        Register(1, time.Minutes);
        Register(2, time.Seconds);
        // The words are read only after the three numbers are registered, since they get no
        // numbers passed to them here.
        m_timeValueText.text = Words.Worldmap_ClearTime.text;

        for (var i = 0; i < m_teamCells.Length; i++)
        {
            // A smaller team yields null for the cells left over: with three members, the cells
            // from index 3 on are hidden.
            var (cell, member) = (m_teamCells[i], result.teamMembers.ElementAtOrDefault(i));
            cell.teamCellObj.SetActive(member != null);
            if (member == null)
                continue;
            cell.levelTitleText.text = texts.LevelTileText;
            cell.levelValueText.text = Words.GlimStatus_LvValue.With(member.level, 3);
            cell.iconImage.sprite = GlimbleDataManager.LoadIconSprite((MonsterNo)member.monsterNo);
        }

        static void Register(int slot, int number) => texts.RegisterNumber(slot, number, 2, NumberDispType.NUM_DISP_ZERO, NumberCodeType.NUM_CODE_HANKAKU);
    }
}
