namespace Kelvo.CustomMonster;

using UILayer = CustomMonsterManager.UILayer;

/// <summary>The mode of the list in which stones are ticked and turned into ingredients.</summary>
public sealed class StoneRecycling : Component
{
    /// <summary>Begins the ticking.</summary>
    [Authored] private UIAnimator m_openButton;

    /// <summary>On that button while there is no room for another stone.</summary>
    [Authored] private SceneObject m_fullMark;

    /// <summary>Recycles what is ticked.</summary>
    [Authored] private UIAnimator m_recycleButton;

    [Authored] private Text m_recycleCount;
    [Authored] private Text m_recycleMaxCount;
    [Authored] private UIAnimator m_recycleExitButton;

    /// <summary>Seen only while stones are ticked.</summary>
    [Authored] private SceneObject[] m_recycleParts = [];

    /// <summary>Gives way to them.</summary>
    [Authored] private SceneObject m_wearButtons;

    private readonly RecycleSelection m_selection = new();

    private CustomMonsterManager m_screen;

    private static CustomMonsterMessageManager texts => CustomMonsterMessageManager.instance;

    public bool isRecycleState { get; private set; }

    /// <summary>The player has come only to recycle: the way out leads back at once.</summary>
    public bool isErrand { get; private set; }

    public IEnumerable<UIAnimator> buttons => [m_openButton, m_recycleButton, m_recycleExitButton];

    public void Initialize(CustomMonsterManager screen)
    {
        m_screen = screen;
        screen.UIAnimatorManager.Add(m_openButton, () => ChangeRecycleMode(true));
        screen.UIAnimatorManager.Add(m_recycleButton, () => Run(ShowConfirmationRecycle()), layer: (int)UILayer.Recycle);
        screen.UIAnimatorManager.Add(m_recycleExitButton, Leave, layer: (int)UILayer.Recycle);
        m_recycleMaxCount.text = Words.MonsterCustom_MostToRecycle.With(RecycleSelection.RECYCLE_MAX_COUNT, 2);
        ShowCount();
        ShowMode();
    }

    /// <summary>For who was told elsewhere to recycle: the screen opens with it.</summary>
    public void Open()
    {
        ChangeRecycleMode(true);
        isErrand = true;
    }

    public void Leave() => ChangeRecycleMode(false);

    public void ShowNeed(bool isFull) => m_fullMark.SetActive(isFull);

    public bool IsChosen(short stoneStorageID) => m_selection.Contains(stoneStorageID);

    /// <summary>Ticks a stone, or lets it go.</summary>
    public void Select(CellStone cell)
    {
        if (!m_selection.TryToggle(cell.CellParam.stoneStorageID, cell.CellParam.monsterStorageIndex))
            return;
        Sight.Renew(); // two taps put a stone on outside: here, out of habit, they tick it
        cell.SetRecycle(IsChosen(cell.CellParam.stoneStorageID));
        EventID.Play_SE_SYS_DECIDE_PRE.Post();
        ShowCount();
    }

    /// <summary>The buttons of either mode, and the stones, answer; the board only outside.</summary>
    private void ChangeRecycleMode(bool isActive)
    {
        (isRecycleState, isErrand) = (isActive, false);
        m_selection.Clear();
        ShowCount();
        ShowMode();
        Explain();
        m_screen.RefreshList();
        m_screen.UIAnimatorManager.ActivateWithBroadcast((int)(isActive ? UILayer.Recycle : UILayer.Default));
    }

    /// <summary>Says what can be done now, in place of a stone that was touched before: it may be gone.</summary>
    private void Explain()
    {
        m_screen.ForgetChoice();
        if (isRecycleState)
            CustomMonsterStatusManager.instance.Describe(texts.RecycleButtonText, Words.MonsterCustom_RecycleHint.With(RecycleSelection.RECYCLE_MAX_COUNT, 1));
        else
            CustomMonsterStatusManager.instance.Describe(texts.SetStoneTitleText, texts.SetStoneDescText);
    }

    private async Flow ShowConfirmationRecycle()
    {
        if (m_selection.stones.Count == 0)
            return;
        using var hold = Controls.Hold(m_screen);
        var question = texts.RecycleDescText;
        if (StoneRecycler.MayOverflow(m_selection.stones, GameData.instance))
            question += "\n\n" + Words.MonsterCustom_RecycleFull.With(ItemStorage.MOST, 3);
        if (await Dialog.Ask(question, leadsToNo: true))
            await OnRecycle();
    }

    private async Flow OnRecycle()
    {
        var materials = StoneRecycler.Recycle(m_selection.stones, hub);
        // Before the game is stored, so that no stone can be touched that is gone.
        m_selection.Clear();
        ShowCount();
        Explain();
        m_screen.SetupStoneCount();
        m_screen.RefreshList();
        await save.SaveCoroutine(isForce: false);

        var items = hub.itemDataSet;
        // This window brings no veil of its own.
        TapBackgroundManager.instance.OnScreenIn(TapType.None, AnimatorUpdateMode.Normal, GeneralDialog.DEFAULT_SORT_ORDER - 1, EventID.None);
        await Dialog.Show(GeneralDialogWindow.WindowType.OneButtonImageCountText, dialog =>
        {
            dialog.SetupText(texts.RecycleCollectionText);
            dialog.SetupButtonText("", texts.CloseText);
            dialog.SetupButtonSound();
            dialog.SetupImageCount([.. materials.Select(material => (items.LoadIcon(material.Key)!, material.Value))]);
        }, sound: EventID.Play_SE_SYS_PSTONE_RECYCLE);
        TapBackgroundManager.instance.OnScreenOut();
    }

    private void ShowMode()
    {
        Array.ForEach(m_recycleParts, part => part.SetActive(isRecycleState));
        m_wearButtons.SetActive(!isRecycleState);
        foreach (var button in m_screen.boardButtons)
            button.Find<ButtonLook>()?.isOff = isRecycleState;
    }

    private void ShowCount()
    {
        m_recycleCount.text = Words.MonsterCustom_ChosenToRecycle.With(m_selection.stones.Count, 2);
        m_recycleButton.Get<ButtonLook>().isOff = m_selection.stones.Count == 0;
    }
}
