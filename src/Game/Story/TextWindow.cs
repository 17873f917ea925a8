namespace Kelvo.UI;

using static UIAnimator.AnimationType;

/// <summary>
/// Tells the story page by page. Each page comes in the window of whoever speaks, and a tap turns it. The window belongs to the
/// scene that made it and can tell one story after another, but only one at a time.
/// </summary>
public sealed class TextWindow : KvMonoBehaviour
{
    private const int SORT_ORDER = 500;
    private const float SECONDS_BEFORE_TEXT = 0.5f;

    /// <summary>Brim before it knows its name.</summary>
    private const int NAMELESS_SPEAKER = 4;

    private const int PLAYER = 0;

    private static readonly Dictionary<UIAnimation, int> s_windowStates = States("window_text");
    private static readonly Dictionary<UIAnimation, int> s_fadeStates = States("back_black");
    private static readonly Dictionary<UIAnimation, int> s_gradationStates = States("back_black_textwindow");

    [Authored] private WindowParam m_windowParam_Player;
    [Authored] private WindowParam m_windowParam_Drone;
    [Authored] private WindowParam m_windowParam_ThirdSpeaker;
    [Authored] private UIAnimator m_fadeAnimtor;

    /// <summary>Darkens the lower part of the scene while a story is told.</summary>
    [Authored] private UIAnimator m_windowGradationAnimator;

    private readonly Subject<PageChagneParam> m_onPageChange = new();
    private StorySoundEventDataSet m_storySoundEventDataSet;
    private WindowParam m_current;
    private bool m_isNext;

    /// <summary>One speaker's window.</summary>
    public sealed class WindowParam
    {
        public required SceneObject gameObject;
        public required UIAnimator uiAnimatorText;
        public required Text text;
        public required SceneObject namePlate;
        public required Text nameField;
    }

    /// <summary>The page that is about to be shown.</summary>
    public sealed record PageChagneParam(DataPath dataPath, Label labelID);

    /// <summary>Told before each page. Who listens may still change the page's story work.</summary>
    public Observable<PageChagneParam> onPageChange => m_onPageChange;

    public static class Util
    {
        public static async Flow<TextWindow> Create()
        {
            var template = new Asset<Template>("prefabs_intro/Canvas_window_text");
            await template.Prepare();
            var window = SceneObject.Copy(template.Load()).Get<TextWindow>();
            await window.Initialize();
            window.SetSortingOrder(SORT_ORDER);
            return window;
        }
    }

    private static Dictionary<UIAnimation, int> States(string name) => new() { [In] = Crc32.Of(name + "_in"), [Out] = Crc32.Of(name + "_out") };

    public void SetSortingOrder(int sortingOrder) => Get<Canvas>().sortingOrder = sortingOrder;

    private async Flow Initialize()
    {
        foreach (var window in new[] { m_windowParam_Player, m_windowParam_Drone, m_windowParam_ThirdSpeaker })
        {
            window.uiAnimatorText.Initialize(s_windowStates);
            window.gameObject.SetActive(false);
        }
        m_current = m_windowParam_Player;
        m_fadeAnimtor.Initialize(s_fadeStates);
        m_fadeAnimtor.sceneObject.SetActive(false);
        m_windowGradationAnimator.Initialize(s_gradationStates);
        m_windowGradationAnimator.sceneObject.SetActive(false);
        var taps = await UIUtility.CreateTapBackgroundTransparent();
        taps.OnPointerDownObservable.Subscribe(_ => TurnPage()).AddTo(this);
        var sounds = new Asset<StorySoundEventDataSet>("datas_story/StorySoundEventDataSet");
        await sounds.Prepare();
        m_storySoundEventDataSet = sounds.Load();
    }

    private void TurnPage()
    {
        // The catcher of taps is shared, and this window may only be waiting for its next story.
        if (!sceneObject.isActiveInHierarchy || m_isNext)
            return;
        m_isNext = true;
        EventID.Play_SE_SYS_FEED.Post();
    }

    // ---- Stories

    /// <summary>Tells stories in a window that is there only for them; see <see cref="ShowStoryCoroutine(DataPath[], Action{int}?, bool, EventID, EventID)"/>.</summary>
    /// <param name="told">Called after each story with its place in the list.</param>
    public static async Flow Tell(
        DataPath[] stories, bool withBackBlack = false, Action<TextWindow, int>? told = null, EventID bgmEventID = EventID.None, EventID afterBgmEventID = EventID.None)
    {
        var window = await Util.Create();
        try
        {
            await window.ShowStoryCoroutine(stories, index => told?.Invoke(window, index), withBackBlack, bgmEventID, afterBgmEventID);
        }
        finally
        {
            if (window.IsAlive())
                Destroy(window.sceneObject);
        }
    }

    public Flow ShowStoryCoroutine(DataPath dataPath, bool withBackBlack, EventID bgmEventID = EventID.None, EventID afterBgmEventID = EventID.None) =>
        ShowStoryCoroutine([dataPath], null, withBackBlack, bgmEventID, afterBgmEventID);

    /// <param name="callback">Told after each story with its place in the list.</param>
    /// <param name="withBackBlack">On black instead of the scene.</param>
    /// <param name="bgmEventID">Music while the stories are told; then comes the other one. None changes nothing.</param>
    public async Flow ShowStoryCoroutine(DataPath[] dataPaths, Action<int>? callback, bool withBackBlack, EventID bgmEventID = EventID.None, EventID afterBgmEventID = EventID.None)
    {
        if (bgmEventID != EventID.None)
            SoundManager.instance.PlayBGM(bgmEventID);
        sceneObject.SetActive(true);
        m_windowGradationAnimator.sceneObject.SetActive(true);
        m_windowGradationAnimator.PlayInAnimation();
        await Step.Seconds(SECONDS_BEFORE_TEXT);
        for (var i = 0; i < dataPaths.Length; i++)
        {
            if (withBackBlack)
                PlayInBackFade();
            var pages = messages.LoadData(dataPaths[i])?.numStrings ?? 0;
            for (var page = 0; page < pages; page++)
                await ShowPage(dataPaths[i], (Label)page);
            EventID.Stop_All_SE.Post(sceneObject);
            callback?.Invoke(i);
        }
        m_fadeAnimtor.PlayOutAnimation();
        m_windowGradationAnimator.PlayOutAnimation();
        await Step.UntilNextFrame(() => m_fadeAnimtor.IsFinish(Out) && m_windowGradationAnimator.IsFinish(Out));
        m_fadeAnimtor.sceneObject.SetActive(false);
        sceneObject.SetActive(false);
        if (afterBgmEventID != EventID.None)
            SoundManager.instance.PlayBGM(afterBgmEventID);
    }

    public void PlayInBackFade()
    {
        m_fadeAnimtor.sceneObject.SetActive(true);
        m_fadeAnimtor.PlayInAnimation();
    }

    private async Flow ShowPage(DataPath story, Label page)
    {
        var text = messages.GetMessage(story, page);
        var work = messages.GetStoryWork();
        m_current.gameObject.SetActive(false);
        m_current = work.nameFieldID switch
        {
            1 or NAMELESS_SPEAKER => m_windowParam_Drone,
            2 or 3 => m_windowParam_ThirdSpeaker,
            _ => m_windowParam_Player,
        };
        EventID.Stop_All_SE.Post(sceneObject);
        var isTalking = !PlaySounds(work) && m_current == m_windowParam_Drone;
        m_onPageChange.OnNext(new(story, page));
        // The next text that anybody reads clears the story work, such as the time in the HUD while the page waits.
        var (speaker, name) = (work.nameFieldID, work.nameField);
        if (work.waitSecond > 0)
            await Step.Seconds(work.waitSecond);

        m_current.gameObject.SetActive(true);
        if (isTalking)
            EventID.Play_SE_STORY_TALK_DRONE.Post(sceneObject);
        m_current.text.text = text;
        m_current.nameField.text = name;
        // In the opening the player has no name yet.
        var isNamed = speaker != NAMELESS_SPEAKER && name.Length > 0 && (speaker != PLAYER || name != PlayerData.NO_NAME);
        m_current.namePlate.SetActive(isNamed);
        m_current.uiAnimatorText.PlayInAnimation();
        await Step.UntilNextFrame(() => m_current.uiAnimatorText.IsFinish(In));

        await WaitForTap();
        m_current.uiAnimatorText.PlayOutAnimation();
        await Step.UntilNextFrame(() => m_current.uiAnimatorText.IsFinish(Out));
    }

    /// <summary>The catcher of taps lies over the whole screen: a story that is cut short must not leave it there.</summary>
    private async Flow WaitForTap()
    {
        m_isNext = false;
        TapBackgroundTransparent.instance.Activate(TapType.Press, Get<Canvas>().sortingOrder + 1);
        Sight.Bring();
        using var end = Disposable.Create(static () => TapBackgroundTransparent.instance?.Deactivate());
        await Step.UntilNextFrame(() => m_isNext);
    }

    /// <summary>Returns whether noise drowns the speaker.</summary>
    private bool PlaySounds(StoryWork work)
    {
        var isNoisy = false;
        foreach (var id in work.storySoundEventIDs)
            switch (m_storySoundEventDataSet.GetData(id)?.soundEventID)
            {
                case null:
                    break;
                case EventID.Play_BGM_Story_Emergency:
                    SoundManager.instance.PlayBGM(EventID.Play_BGM_Story_Emergency);
                    break;
                case { } sound:
                    isNoisy |= sound == EventID.Play_SE_STORY_NOISE;
                    sound.Post(sceneObject);
                    break;
            }
        return isNoisy;
    }
}
