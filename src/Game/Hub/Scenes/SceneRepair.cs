namespace Kelvo.Scene;

/// <summary>
/// After an error nobody knows what is on the screen, so its scene opens anew. If it breaks again at once, and after a battle, the
/// title opens instead: it offers to go on with the battle. In the midst of a lesson it opens, too, and the lesson
/// goes on from where it was stored. If not even the title works, the game ends and says so.
/// </summary>
internal sealed class SceneRepair(SceneChanger changer)
{
    private const double AT_ONCE_SECONDS = 60;

    private bool m_isNeeded;
    private (string? scene, double time) m_last;

    public void Request()
    {
        m_isNeeded = true;
        Begin();
    }

    /// <summary>The broken scene goes anyway.</summary>
    public void Forget() => m_isNeeded = false;

    /// <summary>Does what has been asked for, unless a change is under way: its end calls this again.</summary>
    public void Begin()
    {
        if (!m_isNeeded || changer.isSceneChangeRunning)
            return;
        m_isNeeded = false;
        var broken = changer.currentScene;
        var isRepeated = m_last.scene == broken && Time.unscaledNow - m_last.time < AT_ONCE_SECONDS;
        if (isRepeated && broken == ScenePath.TITLE_TITLE)
        {
            // With nobody at work any more it would stay as it is for ever, and answer no tap.
            if (Controls.holds.Count == 0)
                GameStart.Fail(new InvalidOperationException("The title has failed twice. The errors above say why."));
            return;
        }
        m_last = (broken, Time.unscaledNow);
        var next = isRepeated || broken == ScenePath.BATTLE_NORMAL_00 || TutorialProgress.isHalfDone ? ScenePath.TITLE_TITLE : broken!;
        changer.Next(next, FadeType.Alpha, AlphaFade.OUT_START_WHITE, AlphaFade.OUT_END_WHITE, AlphaFade.DefaultTime);
    }
}
