namespace Kelvo.Title;

/// <summary>
/// A second way to the game of another device, for any canvas that lies over the title. It does not wait for the title to be ready.
/// </summary>
public sealed class SP_AdditionTitleOption : Component
{
    /// <summary>Takes taps on the rest of the canvas, if something is to happen there.</summary>
    [Authored] internal SceneObject? m_screenButton;

    [Authored] internal UIAnimator m_migrationButton;

    protected override void OnStart()
    {
        m_migrationButton.Initialize(ButtonStates.general);
        m_migrationButton.RegistButtonAnimation();
        m_migrationButton.OnFinishRelease.Subscribe(static _ => OpenMigration()).AddTo(this);
    }

    public void SetScreenButtonAction(Action callBack) => PointerEvents.Of(m_screenButton!).clicked.Subscribe(_ => callBack()).AddTo(this);

    private static void OpenMigration()
    {
        if (scenes.isSceneChangeRunning)
            return;
        // The logo goes while the scene does, and for good: the next title brings its own.
        hub.Run(hub.titleLogoController.OutEffectAndDestroy());
        scenes.Next(ScenePath.PREVIOUSGAME_MIGRATIONBACKUP, FadeType.Wipe_M);
    }
}
