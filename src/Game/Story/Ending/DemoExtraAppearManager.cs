namespace Kelvo;

/// <summary>The last scene of the ending: far isles come into view, and the logo leads over to the title.</summary>
public sealed class DemoExtraAppearManager : Component
{
    private const float FADE_SECONDS = 1;

    /// <summary>Before the logo comes in.</summary>
    [Authored] private float wait = 5;

    /// <summary>They stand still until the scene begins.</summary>
    [Authored] private Animator[] animators = [];

    protected override void OnStart() => Run(Main());

    private async Flow Main()
    {
        using var hold = Controls.Hold(this, Held.None);
        await Step.nextFrame;
        await Initialize();
        await FadeIn();
        await ShowDemo();
    }

    private async Flow Initialize()
    {
        await Step.nextFrame;
        EventID.Play_SE_WORLD_EXTRA_OPEN.Post();
        foreach (var animator in animators)
            animator.isEnabled = true;
    }

    private static Flow FadeIn() => scenes.FadeIn();

    private async Flow ShowDemo()
    {
        var game = hub;
        await Step.Seconds(wait);
        await game.titleLogoController.Create();
        await game.titleLogoController.LoadSprite();
        await game.titleLogoController.InEffect(TitleLogo.Type.Intro);
        game.introGameData.Finish();
        // Until here, the title leads back to the beginning of the ending.
        game.savedata.flagWork.ResetFlag(Flag.Ending);
        scenes.Next(ScenePath.TITLE_TITLE, FadeType.Wipe_Title, AlphaFade.OUT_START_BLACK, AlphaFade.OUT_END_BLACK, FADE_SECONDS);
    }
}
