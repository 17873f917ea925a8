namespace Kelvo.UI;

using static UIAnimator.AnimationType;

/// <summary>
/// What the benches for stones and for patches have in common: three works to choose from, a window with the price and the chance of
/// the one that was chosen, and how it turns out. What the works are is up to the screen.
/// </summary>
public sealed class Bench : Component
{
    private const Ingredient ITEM_ID = Ingredient.Rare;

    /// <summary>Seconds without a press after which the next one is meant again: nobody clicks away a picture more slowly.</summary>
    private const double PATIENCE = 1.3;

    private static readonly Dictionary<UIAnimation, int> s_effectStates = new()
    {
        [In] = Crc32.Of("bench_in"),
        [SuccessInterval] = Crc32.Of("bench_success"),
        [FailedInterval] = Crc32.Of("bench_failure"),
        [Out] = Crc32.Of("bench_out"),
    };

    [Authored] private UIAnimator m_exitButton;
    [Authored] private SceneObject m_choices;
    [Authored] private Choice[] m_works = [];
    [Authored] private UIAnimator m_window;
    [Authored] private Text m_workName;
    [Authored] private UIAnimator m_customButton;
    [Authored] private ButtonLook m_customButtonLook;
    [Authored] private Text m_useItemCountText;
    [Authored] private Text m_storageItemCountText;
    [Authored] private SceneObject m_chance;
    [Authored] private Text m_chanceText;
    [Authored] private Text m_warningText;
    [Authored] private SceneObject m_change;
    [Authored] private Text m_beforeText;
    [Authored] private Text m_afterText;
    [Authored] private UIAnimator m_customEffect;
    [Authored] private Image m_effectPicture;

    private IBenchWork m_screen;

    /// <summary>The chosen work; 0 for none.</summary>
    private int m_work;

    public sealed class Choice
    {
        public required UIAnimator button;
        public required Text nameText;
        public required Text priceText;
    }

    /// <summary>For the screen's own buttons, too, before it opens. They answer whenever nothing else is going on.</summary>
    public UIAnimatorManager buttons { get; } = new(1);

    /// <summary>What icons stand on.</summary>
    internal IButtonGround? ground => buttons.GetGround(0);

    /// <summary>To be run once, by the screen. Ends when the player can choose.</summary>
    public async Flow Open(IBenchWork screen, HowToType guide)
    {
        m_screen = screen;
        using (Controls.Hold(this))
        {
            SetupButtons();
            m_window.Initialize(ButtonStates.window);
            m_customEffect.Initialize(s_effectStates);
            await Step.nextFrame;
            await scenes.FadeIn();
        }
        hub.howToManager.ShowIfNeeded(guide, this);
    }

    private void SetupButtons()
    {
        for (var i = 0; i < m_works.Length; i++)
        {
            var work = i + 1;
            m_works[i].priceText.text = Number(m_screen.GetOffer(work).price);
            buttons.Add(m_works[i].button, () => Run(Choose(work)));
        }
        buttons.Add(m_customButton, () => Run(Work()));
        buttons.AddExit(m_exitButton, GoBack);
        var list = m_window.sceneObject.GetInChildren<UIPageScroll>(includeInactive: true);
        // Where what lies on the bench isn't on the page that is seen, one press too many shall not bring something else.
        buttons.BeginAt(0, () => Pressables.FindFirst(m_works[0].button) ?? m_screen.chosen ?? list.turnButton ?? Pressables.FindFirst(list));
        buttons.Activate(0);
    }

    // ---- Which work

    private async Flow Choose(int work)
    {
        using var hold = Controls.Hold(this);
        m_work = work;
        m_workName.text = m_works[work - 1].nameText.text;
        m_window.sceneObject.SetActive(true);
        await m_screen.Prepare(work);
        Refresh();
        m_choices.SetActive(false);
        m_window.PlayInAnimation();
        await Step.UntilNextFrame(() => m_window.IsFinish(In));
    }

    private async Flow CloseWindow()
    {
        using var hold = Controls.Hold(this);
        m_work = 0;
        m_screen.Rest();
        m_window.PlayOutAnimation();
        await Step.UntilNextFrame(() => m_window.IsFinish(Out));
        m_window.sceneObject.SetActive(false);
        m_choices.SetActive(true);
    }

    private void GoBack()
    {
        if (m_screen.TryClose())
            return;
        if (m_work != 0)
            Run(CloseWindow());
        else
            scenes.Back(FadeType.Wipe);
    }

    // ---- Price and chance

    /// <summary>Shows what the work would cost and do now.</summary>
    public void Refresh()
    {
        var offer = m_screen.GetOffer(m_work);
        m_useItemCountText.text = Number(offer.price);
        m_storageItemCountText.text = Number(save.itemStorage.GetNum(ITEM_ID));
        m_chanceText.text = offer.isPossible ? Words.Training_Chance.With((int)MathF.Round(offer.chance * 100), 3) : "–";
        m_chance.SetActive(offer.warning == null);
        m_warningText.text = offer.warning?.text ?? "";
        m_change.SetActive(offer.isPossible && offer.before != offer.after);
        (m_beforeText.text, m_afterText.text) = (Number(offer.before), Number(offer.after));
        m_customButton.IsActiveButton = CanPay(offer);
        m_customButtonLook.isOff = !CanPay(offer);
    }

    private static bool CanPay(BenchOffer offer) => offer.isPossible && save.itemStorage.GetNum(ITEM_ID) >= offer.price;

    private static string Number(int value) => Words.MiscSystem_ItemNum.With(value, 3);

    // ---- The work

    private async Flow Work()
    {
        using var hold = Controls.Hold(this);
        var answer = await m_screen.Ask();
        var offer = m_screen.GetOffer(m_work);
        if (m_work == 0 || !answer || !CanPay(offer))
            return;

        // Paid and done in one step: whatever ends the game now, the save holds both or neither.
        save.itemStorage.UpdateNum(ITEM_ID, (short)-offer.price);
        m_effectPicture.sprite = m_screen.picture;
        var isSuccess = m_screen.Work(m_work);
        save.StartSave(isForce: false);

        await ShowEffect(isSuccess);
    }

    private async Flow ShowEffect(bool isSuccess)
    {
        m_customEffect.sceneObject.SetActive(true);
        m_customEffect.PlayInAnimation();
        await Step.UntilNextFrame(() => m_customEffect.IsFinish(In));

        (isSuccess ? EventID.Play_SE_BASE_CHARM_SUCCESS : EventID.Play_SE_BASE_CHARM_FAILED).Post();
        if (isSuccess)
            m_customEffect.PlaySuccessIntervalAnimation();
        else
            m_customEffect.PlayFailedIntervalAnimation();
        m_screen.ShowResult(isSuccess);
        m_effectPicture.sprite = m_screen.picture;
        Refresh();
        await Step.UntilNextFrame(m_customEffect.IsFinish);

        // Whoever goes on clicking wants to see the outcome sooner, not to pay for another one.
        await Step.While(static () => Sight.idleSeconds < PATIENCE);
        m_customEffect.PlayOutAnimation();
        await Step.UntilNextFrame(() => m_customEffect.IsFinish(Out));
        m_customEffect.sceneObject.SetActive(false);
    }
}
