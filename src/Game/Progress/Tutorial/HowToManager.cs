namespace Kelvo.Tutorial;

using Engine;
using Kelvo.GameSystem;
using Kelvo.Message;
using Kelvo.Scene;
using Kelvo.Sound;
using Kelvo.UI;
using R3;

/// <summary>Explains each thing once, page by page, while the game holds its breath.</summary>
public sealed class HowToManager
{
    // How a page that is turned goes, and, played backwards, how the next one comes.
    private static readonly int TURN_RIGHT = Crc32.Of("guide_page_right");
    private static readonly int TURN_LEFT = Crc32.Of("guide_page_left");

    private static readonly int s_speed = Crc32.Of("Speed");

    /// <summary>These pages have got another text since they were written.</summary>
    private static readonly Dictionary<int, int> s_newTexts = new() { [24] = 78, [25] = 79, [48] = 80 };

    private int m_pageNow;
    private int m_pageMax;

    private enum SetPageType { Set, Left, Right }

    /// <summary>No guide is being shown or about to be.</summary>
    public bool isFinished { get; private set; } = true;

    /// <summary>Ends at once if the player has seen this guide. The buttons keep quiet until <see cref="isFinished"/>.</summary>
    public void ShowIfNeeded(HowToType type, SceneObject owner, UIAnimatorManager uiAnimatorManager, float openWaitSecond)
    {
        isFinished = false;
        owner.Find<Component>()!.Run(StartHowTo(type, owner, openWaitSecond));
    }

    /// <summary>The same for a sequence that goes on when the player has read it.</summary>
    public IEnumerator<Step?> Explain(HowToType type, SceneObject owner, UIAnimatorManager uiAnimatorManager, float openWaitSecond = 0)
    {
        ShowIfNeeded(type, owner, uiAnimatorManager, openWaitSecond);
        yield return Step.UntilNextFrame(() => isFinished);
    }

    private IEnumerator<Step?> StartHowTo(HowToType type, SceneObject owner, float openWaitSecond)
    {
        using var hold = Controls.Open(owner.Find<Component>()!);
        using var end = Disposable.Create(() => isFinished = true);
        var request = ResourceManager.instance.LoadAssetBundleAsync<TutorialDataSet>("resident", "TutorialDataSet");
        yield return Step.UntilNextFrame(() => request.isDone);
        var flags = GameData.instance.savedata.flagWork;
        if ((request.asset as TutorialDataSet)?.GetData((int)type) is not { } data || flags.CheckFlag(data.viewFlagNo))
            yield break;

        var dialog = Create(owner, type);
        m_pageMax = data.pageNum;
        m_pageNow = 1;
        SetPage(dialog, type, SetPageType.Set);
        yield return Step.Run(SceneChanger.instance.WaitFadeCoroutine());
        yield return Step.Seconds(openWaitSecond);

        using var time = Controls.Hold(dialog, Held.Time);
        dialog.WindowIn(AnimatorUpdateMode.UnscaledTime);
        yield return Step.UntilNextFrame(dialog.IsFinishDialog);
        flags.SetFlag(data.viewFlagNo);
    }

    private GeneralDialog Create(SceneObject owner, HowToType type)
    {
        var dialog = GeneralDialogWindow.CreateDialog(GeneralDialogWindow.WindowType.TutorialImageText, isActive: true, AnimatorUpdateMode.UnscaledTime);
        dialog.SetupButtonSound(EventID.None, EventID.None, EventID.Play_SE_SYS_DECIDE); // the page sounds as it turns
        dialog.SetPauseButtonByWindowIn(false);
        dialog.SetupCloseButtonText(Words.CommonDialog_003.text);

        var life = owner.Find<Component>()!;
        dialog.OnRightButtonUpObservable.Subscribe(_ => Turn(dialog, type, SetPageType.Right)).AddTo(life);
        dialog.OnLeftButtonUpObservable.Subscribe(_ => Turn(dialog, type, SetPageType.Left)).AddTo(life);
        // A quick player may have turned to the last page while the window was still coming in.
        dialog.OnFinishIn.Subscribe(_ => dialog.SetCloseButtonActive(m_pageNow == m_pageMax)).AddTo(life);
        return dialog;
    }

    private void Turn(GeneralDialog dialog, HowToType type, SetPageType way)
    {
        var next = m_pageNow + (way == SetPageType.Right ? 1 : -1);
        if (next < 1 || next > m_pageMax)
            return;
        m_pageNow = next;
        SetPage(dialog, type, way);
    }

    private void SetPage(GeneralDialog dialog, HowToType type, SetPageType way)
    {
        if (way != SetPageType.Set)
            TurnOver(dialog.transform.Child(0).Child(1).Child(2), way);
        // All guides stand in one file, one after the other.
        var label = (int)Enum.Parse<Label>($"MsgHowtoplayTopic_howtoplay_topic_{(int)type:D3}_000") + m_pageNow - 1;
        var picture = LanguageTexture.Load("textures_tutorial", $"Tutorial_{(int)type}_{m_pageNow - 1}", GameData.instance.language);
        dialog.SetHowToPage(m_pageNow, m_pageMax, DataPath.HOWTOPLAY_TOPIC.At(label).text,
            DataPath.HOWTOPLAY.At(s_newTexts.GetValueOrDefault(label, label)).text, picture);
    }

    /// <summary>The second page takes what the first one shows and is turned away with it; the first comes back with the new page.</summary>
    private static void TurnOver(Transform pages, SetPageType way)
    {
        var (page, old) = (pages.Child(0), pages.Child(1));
        old.sceneObject.SetActive(true);
        old.Child(0).sceneObject.Get<Image>().sprite = page.Child(0).sceneObject.Get<Image>().sprite;
        foreach (var text in new[] { 4, 5 })
            old.Child(text).sceneObject.Get<Text>().text = page.Child(text).sceneObject.Get<Text>().text;
        SoundManager.instance.PostEvent(EventID.Play_SE_SYS_CHANGE);
        var (goes, comes) = way == SetPageType.Right ? (TURN_RIGHT, TURN_LEFT) : (TURN_LEFT, TURN_RIGHT);
        Play(old, goes, speed: 1, from: 0);
        Play(page, comes, speed: -1, from: 1);
    }

    private static void Play(Transform page, int state, float speed, float from)
    {
        var animator = page.sceneObject.Get<Animator>();
        animator.Rebind();
        animator.SetFloat(s_speed, speed);
        animator.Play(state, 0, from);
    }
}
