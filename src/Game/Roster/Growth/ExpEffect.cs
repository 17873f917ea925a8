/*
 * Runs the gauge through the stretches that ExpProgressParam.Plan yields, one tween each, with the
 * level-up animation after each stretch that fills it. The skip condition is asked again before
 * and during each stretch, so a skip ends the running one and passes over the rest. Play then sets
 * gauge, level and values to the last stretch, whether or not it was skipped.
 */
namespace Kelvo.UI;

/// <summary>Fills the experience gauge, level by level.</summary>
/// <param name="column">Where the sounds come from.</param>
/// <param name="status">Counts up.</param>
/// <param name="levelUp">Switched off while nothing happens.</param>
/// <param name="isSkipped">The player has seen enough.</param>
internal sealed class ExpEffect(SceneObject column, GlimbleStatus status, Animator levelUp, Func<bool> isSkipped)
{
    private const float STEP_SECONDS = 0.5f;

    private static readonly int STATE_HASH_RESULT_LEVELUP = Crc32.Of("result_levelup");

    public async Flow Play(GlimbleStatusController.Result result)
    {
        var (old, grown) = (result.oldParameter, result.newParameter);
        var steps = ExpProgressParam.Plan(old, grown);
        if (!Calculator.IsMaxLevel(old.level))
            EventID.Play_SE_RESULT_EXP_GAUGE.Post(column);
        // From level 3 at 0.4 to level 5 at 0.2 there are three: 0.4 to 1, 0 to 1, then 0 to 0.2.
        foreach (var step in steps)
            if (!isSkipped())
                await Fill(step);
        // Plan adds a closing stretch even without a new level, so the list is never empty here.
        status.SetupExpGauge(steps[^1].endProgress);
        Show(steps[^1]);
        EventID.Stop_All_SE.Post(column);
    }

    private async Flow Fill(ExpProgressParam step)
    {
        using (var tween = Tweens.Value(column, step.startProgress, step.endProgress, STEP_SECONDS, status.SetupExpGauge, step.easing))
            await Step.UntilNextFrame(() => !tween.isRunning || isSkipped());
        if (!step.isLevelUp || isSkipped())
            return;

        EventID.Stop_All_SE.Post(column);
        levelUp.sceneObject.SetActive(true);
        levelUp.Play(STATE_HASH_RESULT_LEVELUP);
        await Step.nextFrame;
        Show(step);
        EventID.Play_ME_LEVEL_UP.Post();
        await Step.UntilNextFrame(() => levelUp.IsFinished(0, STATE_HASH_RESULT_LEVELUP) || isSkipped());
        levelUp.sceneObject.SetActive(false);
        // A stretch without level-up always follows, so the sound is needed again until Play stops
        // it.
        EventID.Play_SE_RESULT_EXP_GAUGE.Post(column);
    }

    private void Show(ExpProgressParam step)
    {
        status.SetupLevel(step.level);
        status.SetupParameter(step.hp, step.atk);
    }
}
