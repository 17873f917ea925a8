namespace Kelvo.Tutorial;

/// <summary>Explains each thing once, page by page, while the game holds its breath.</summary>
public sealed class HowToManager
{
    // How a page that is turned goes, and, played backwards, how the next one comes.
    private static readonly int TURN_RIGHT = Crc32.Of("guide_page_right");
    private static readonly int TURN_LEFT = Crc32.Of("guide_page_left");

    private static readonly int s_speed = Crc32.Of("Speed");

    /// <summary>These pages have got another text since they were written.</summary>
    private static readonly Dictionary<int, int> s_newTexts = new() { [24] = 78, [25] = 79, [48] = 80 };

    /// <summary>No guide is being shown or about to be.</summary>
    public bool isFinished { get; private set; } = true;

    public static bool IsKnown(HowToType type) => FindNew(type) == null;

    private static TutorialData? FindNew(HowToType type) =>
        new Asset<TutorialDataSet>("resident/TutorialDataSet").Load().GetData((int)type) is { } guide && !save.flagWork.CheckFlag(guide.viewFlagNo) ? guide : null;

    /// <summary>Shows a guide unless the player has seen it. The buttons keep quiet until <see cref="isFinished"/>.</summary>
    public void ShowIfNeeded(HowToType type, Component owner, float openWaitSecond = 0) => owner.Run(StartHowTo(type, owner, openWaitSecond));

    /// <summary>The same for a sequence that goes on when the player has read it.</summary>
    public async Flow StartHowTo(HowToType type, Component owner, float openWaitSecond = 0)
    {
        if (FindNew(type) is not { } guide)
            return;

        isFinished = false;
        using var end = Disposable.Create(() => isFinished = true);
        using var hold = Controls.Cover(owner);
        await scenes.WaitFadeCoroutine();
        await Step.Seconds(openWaitSecond);

        using var time = Controls.Hold(owner, Held.Time);
        await Dialog.Show(GeneralDialogWindow.WindowType.TutorialImageText, dialog => Fill(dialog, type, guide.pageNum));
        save.flagWork.SetFlag(guide.viewFlagNo);
        save.StartSave(isForce: false); // who leaves the game now has read it all the same
    }

    private static void Fill(GeneralDialog dialog, HowToType type, int pageMax)
    {
        var pageNow = 1;
        dialog.SetupButtonSound(EventID.None, EventID.None, EventID.Play_SE_SYS_DECIDE); // the page sounds as it turns
        dialog.SetupCloseButtonText(Words.CommonDialog_Ok.text);
        dialog.OnRightButtonUpObservable.Subscribe(_ => Turn(1)).AddTo(dialog);
        dialog.OnLeftButtonUpObservable.Subscribe(_ => Turn(-1)).AddTo(dialog);
        // A quick player may have turned to the last page while the window was still coming in.
        dialog.OnFinishIn.Subscribe(_ => dialog.SetCloseButtonActive(pageNow == pageMax)).AddTo(dialog);
        ShowPage();

        void Turn(int way)
        {
            if (pageNow + way < 1 || pageNow + way > pageMax)
                return;
            pageNow += way;
            TurnOver(dialog.transform.Child(0).Child(1).Child(2), isForward: way > 0);
            ShowPage();
            Sight.Renew(); // a double click turns one page
        }

        void ShowPage()
        {
            // All guides stand in one file, one after the other.
            var label = (int)Enum.Parse<Label>($"MsgHowtoplayTopic_howtoplay_topic_{(int)type:D3}_000") + pageNow - 1;
            var picture = LanguageTexture.Load("textures_tutorial", $"Tutorial_{(int)type}_{pageNow - 1}", hub.language);
            dialog.SetHowToPage(pageNow, pageMax, DataPath.HOWTOPLAY_TOPIC.At(label).text,
                DataPath.HOWTOPLAY.At(s_newTexts.GetValueOrDefault(label, label)).text, picture);
        }
    }

    /// <summary>The second page takes what the first one shows and is turned away with it; the first comes back with the new page.</summary>
    private static void TurnOver(Transform pages, bool isForward)
    {
        var (page, old) = (pages.Child(0), pages.Child(1));
        old.sceneObject.SetActive(true);
        old.Child(0).sceneObject.Get<Image>().sprite = page.Child(0).sceneObject.Get<Image>().sprite;
        foreach (var text in new[] { 4, 5 })
            old.Child(text).sceneObject.Get<Text>().text = page.Child(text).sceneObject.Get<Text>().text;
        EventID.Play_SE_SYS_CHANGE.Post();
        var (goes, comes) = isForward ? (TURN_RIGHT, TURN_LEFT) : (TURN_LEFT, TURN_RIGHT);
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
