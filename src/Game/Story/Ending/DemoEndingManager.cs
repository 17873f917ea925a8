namespace Kelvo;

/// <summary>The ending itself: everyone brings back a little warmth until Brim wakes up, and the game says goodbye.</summary>
public sealed class DemoEndingManager : Component
{
    private const float FADE_SECONDS = 1;

    /// <summary>How long the page on which Brim speaks again waits for it to wake up.</summary>
    private const float WAKE_UP_SECONDS = 5;

    /// <summary>So far a guest turns on its chair.</summary>
    private const float MOST_ASIDE = 40;

    [Authored] private Animator m_droneAnimator;
    [Authored] private SupperGuests m_guests;
    [Authored] private SupperGuests m_lateGuest;
    [Authored] private SceneObject m_endTextCanvas;
    [Authored] private Text[] m_endTexts = [];
    [Authored] private float fadeInSecond = 2;
    [Authored] private float fadeInAfterWait = 2.5f;
    [Authored] private float endTextWait = 5;

    private TextWindow m_textWindow;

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
        foreach (var text in m_endTexts)
            text.text = Words.DemoEnding_ThankYou.text;
        m_droneAnimator.speed = 0;
        await Step.nextFrame;
    }

    private static async Flow FadeIn()
    {
        await Step.nextFrame;
        scenes.RequestFadeIn();
        SoundManager.instance.PlayBGM(EventID.None, EventID.Stop_BGM);
        await scenes.WaitFadeCoroutine();
    }

    private async Flow ShowDemo()
    {
        m_textWindow = await TextWindow.Util.Create();
        m_textWindow.onPageChange.Subscribe(page => OnPage((int)page.labelID)).AddTo(this);
        new Listeners([.. m_guests.transform.children.Select(static guest => guest.sceneObject)], MOST_ASIDE).Follow(m_textWindow, m_droneAnimator.transform, m_lateGuest.transform.Child(0));
        await m_textWindow.ShowStoryCoroutine(DataPath.STORY_5_SCENE_0300, withBackBlack: false);

        FadeManager.instance.RequestOut(FadeType.Alpha, AlphaFade.OUT_START_BLACK, AlphaFade.OUT_END_BLACK, fadeInSecond);
        await Step.Seconds(fadeInAfterWait);
        m_endTextCanvas.SetActive(true);
        FadeManager.instance.RequestIn(FadeType.Alpha, 0);
        await Step.Seconds(endTextWait);
        scenes.Next(ScenePath.DEMO_DEMOEXTRAAPPEAR, FadeType.Alpha, AlphaFade.OUT_START_BLACK, AlphaFade.OUT_END_BLACK, FADE_SECONDS);
    }

    /// <summary>Brim and its guests do what the page tells.</summary>
    private void OnPage(int page)
    {
        switch (page)
        {
            case 2:
                m_guests.Come();
                break;
            case 3 or 11:
                m_droneAnimator.speed = 1;
                break;
            case 7:
                m_droneAnimator.speed = 0;
                break;
            case 8:
                m_lateGuest.Come();
                break;
            case 10:
                m_lateGuest.Leave();
                break;
            case 13:
                EventID.Play_SE_STORY_WAKEUP.Post();
                m_droneAnimator.Play(DroneAnimator.STATE_HASH_DRONE_WAKEUP);
                messages.GetStoryWork().waitSecond = WAKE_UP_SECONDS;
                break;
        }
    }
}
