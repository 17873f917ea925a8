namespace Kelvo.Battle.UI;

/// <summary>
/// The menu of a paused battle, and of a lost one: what was found so far, and the ways out. Game time stands still until it has closed.
/// </summary>
public sealed class BattlePause : Component
{
    private const float OPEN_SECOND = 0.1f;
    private const float BUY_SECOND = 1;

    private const int LAYER_PAUSE = (int)BattleManager.UILayer.Pause;

    private static readonly int s_backOpen = Crc32.Of("pause_back_open");
    private static readonly int s_backClose = Crc32.Of("pause_back_close");
    private static readonly int s_menuOpen = Crc32.Of("pause_menu_open");
    private static readonly int s_menuClose = Crc32.Of("pause_menu_close");

    [Authored] private DropWindow m_dropWindow;
    [Authored] private UIAnimator m_collectAnimator;
    [Authored] private Text m_collectText;
    [Authored] private Text m_collectUseNumText;
    [Authored] private ButtonLook m_collectLook;
    [Authored] private UIAnimator m_forgoAnimator;
    [Authored] private Text m_forgoText;
    [Authored] private ButtonLook m_forgoLook;
    [Authored] private UIAnimator m_exitAnimator;
    [Authored] private Text m_exitText;
    [Authored] private Animator m_backAnimator;
    [Authored] private Animator m_menuAnimator;
    [Authored] private Text m_ticketNumText;

    /// <summary>What is kept and what is lost by leaving now.</summary>
    [Authored] private Text? m_noteText;

    private UIAnimatorManager m_uiAnimatorManager;

    private Mode m_mode;

    /// <summary>How the player has left the menu.</summary>
    private EndMode? m_choice;

    /// <summary>The menu has opened, and nothing has been chosen yet.</summary>
    private bool m_isWaiting;

    public enum Mode { Pause, GameOver }

    /// <summary>How the player left the menu. Stored by value: never renumber.</summary>
    public enum EndMode { Continue, Retire, Collect }

    /// <summary>The menu is open.</summary>
    public bool isRunning { get; private set; }

    private static int collectUseTicketNum => hub.miscData.battle.gameOver.GetCollectUseTicketNum(hub.battleData.stageData.StageLevel);

    public async Flow Initialize(UIAnimatorManager uiAnimatorManager)
    {
        m_uiAnimatorManager = uiAnimatorManager;
        m_backAnimator.updateMode = m_menuAnimator.updateMode = AnimatorUpdateMode.UnscaledTime;
        SetupGiftTicket();
        InitializeExitButton();
        InitializeCollectButton();
        InitializeForGoButton();
        uiAnimatorManager.BeginAt(LAYER_PAUSE, m_exitAnimator, m_forgoAnimator);
        await InitializeDropWindow();
        sceneObject.SetActive(false);
    }

    /// <summary>Opens the menu, one at a time. Returns what the player has chosen, once it has closed.</summary>
    public async Flow<EndMode> StartPause(Mode mode)
    {
        isRunning = true;
        using var hold = Controls.Hold(this, Held.Player | Held.Time);
        using var end = Disposable.Create(() => isRunning = m_isWaiting = false);
        (m_mode, m_choice) = (mode, null);
        m_exitAnimator.sceneObject.SetActive(mode == Mode.Pause);
        EventID.Pause_SE.Post();
        await Step.RealSeconds(OPEN_SECOND);
        await Open(mode);
        m_isWaiting = true;
        using (Controls.Cover(this, m_uiAnimatorManager, LAYER_PAUSE))
            await Step.Until(() => m_choice != null);
        m_isWaiting = false;
        await Close();
        sceneObject.SetActive(false);
        EventID.Resume_SE.Post();
        if (m_choice == EndMode.Continue)
            EventID.Play_SE_BATTLE_PAUSE_01.Post();
        return m_choice!.Value;
    }

    private async Flow Open(Mode mode)
    {
        EventID.Play_SE_BATTLE_PAUSE.Post();
        sceneObject.SetActive(true);
        m_exitAnimator.IsActiveButton = mode == Mode.Pause;
        SetActiveCollectButton(IsActiveCollectButton());
        // Whoever has lost needs a way out, even if the time ran out before the player has learnt to leave.
        SetActiveForgoButton(IsActiveForgoBuggon() || mode == Mode.GameOver);
        // Whoever has lost has nothing left to give up.
        var (state, leave, note) = mode == Mode.GameOver ? (BattleManager.FinishState.Gameover, Words.Battle_GoHome, Words.Battle_GoHomeLosesFinds)
            : (BattleManager.FinishState.Break, Words.Battle_GiveUp, Words.Battle_GiveUpLosesFinds);
        m_forgoText.text = leave.text;
        var share = (int)MathF.Round(100 * BattleEnding.GetExpRatio(state, BattleManager.instance.waveIndex));
        m_noteText?.text = (hub.battleData.dropStore.IsEmpty() ? Words.Battle_LosesNothing : note).With(share, 3);
        m_backAnimator.Play(s_backOpen, 0, 0);
        m_menuAnimator.Play(s_menuOpen, 0, 0);
        await m_dropWindow.Setup();
        await m_dropWindow.In();
        await m_dropWindow.ApplyGetEffectFast();
    }

    private async Flow Close()
    {
        EventID.Play_SE_SYS_MENU_BACK.Post();
        if (m_choice == EndMode.Collect)
        {
            EventID.Play_SE_BASE_BUY.Post();
            await Step.RealSeconds(BUY_SECOND);
        }
        await m_dropWindow.Out();
        m_backAnimator.Play(s_backClose, 0, 0);
        m_menuAnimator.Play(s_menuClose, 0, 0);
        await Step.nextFrame;
        await Step.Until(() => m_backAnimator.IsFinished(0, s_backClose));
    }

    private void End(EndMode endMode) => m_choice ??= endMode;

    private void SetupGiftTicket() => m_ticketNumText.text = GetNumberText(save.misc.fsGiftTicketNum);

    private void InitializeExitButton()
    {
        m_exitText.text = Words.Battle_GoOn.text;
        m_exitAnimator.SetSoundEventID(EventID.None);
        SetupButton(m_exitAnimator, () => End(EndMode.Continue), UIAnimator.ButtonType.Cancel);
        // What opens the menu on a pad closes it, too.
        if (InputManager.instance is { } pad)
            pad.GetButtonUpObservable(Button.Start).Merge(pad.GetButtonUpObservable(Button.Select)).Subscribe(_ =>
            {
                if (m_isWaiting && m_exitAnimator is { IsActiveButton: true, IsActiveButtonBC: true })
                    m_exitAnimator.PlayOnReleaseAnimation();
            }).AddTo(this);
    }

    private void InitializeCollectButton()
    {
        m_collectText.text = Words.Battle_TakeHome.text;
        m_collectUseNumText.text = GetNumberText(collectUseTicketNum);
        SetupButton(m_collectAnimator, () => Run(Confirm(EndMode.Collect)));
    }

    private void InitializeForGoButton() => SetupButton(m_forgoAnimator, () => Run(Confirm(EndMode.Retire)));

    private void SetupButton(UIAnimator button, Action submitted, UIAnimator.ButtonType key = UIAnimator.ButtonType.None)
    {
        button.SetUpdateMode(AnimatorUpdateMode.UnscaledTime);
        m_uiAnimatorManager.Add(button, () =>
        {
            if (m_isWaiting)
                submitted();
        }, key, LAYER_PAUSE);
    }

    private async Flow InitializeDropWindow()
    {
        var drops = hub.battleData.dropStore;
        await m_dropWindow.Initialize(new()
        {
            itemDictionary = drops.itemDictionary,
            stoneDatas = drops.stones,
            sortingOrder = Get<Canvas>().sortingOrder,
            m_animatorUpdateMode = AnimatorUpdateMode.UnscaledTime,
            isSecretMode = true,
        });
    }

    private async Flow Confirm(EndMode endMode)
    {
        var hasFinds = !hub.battleData.dropStore.IsEmpty();
        var question = (endMode, m_mode) switch
        {
            (EndMode.Collect, _) => Words.Battle_TakeHomeForTickets.With(collectUseTicketNum, 2),
            (_, Mode.GameOver) => Words.Battle_GoHomeAsk.text,
            _ => (hasFinds ? Words.Battle_GiveUpAsk : Words.Battle_GiveUpFoundNothingAsk).text,
        };
        // Whoever has lost and found nothing can only go home, and loses nothing by it.
        var isOnlyWay = m_mode == Mode.GameOver && !hasFinds;
        if ((isOnlyWay || await Dialog.Ask(question, leadsToNo: true)) && m_isWaiting)
            End(endMode);
    }

    private static bool IsActiveForgoBuggon() => save.flagWork.CheckFlag(Flag.OpenBattleRetire);

    private static bool IsActiveCollectButton() =>
        IsActiveForgoBuggon() && save.misc.fsGiftTicketNum >= collectUseTicketNum && !hub.battleData.dropStore.IsEmpty();

    private void SetActiveCollectButton(bool isActive) => SetActive(m_collectAnimator, m_collectLook, isActive);
    private void SetActiveForgoButton(bool isActive) => SetActive(m_forgoAnimator, m_forgoLook, isActive);

    private static void SetActive(UIAnimator button, ButtonLook look, bool isActive)
    {
        button.IsActiveButton = isActive;
        look.isOff = !isActive;
    }

    private static string GetNumberText(int number) => Words.MiscSystem_GiftTicketNum.With(number, 5);
}
