namespace Kelvo.CustomMonster;

using Engine;
using Kelvo.GameSystem;
using Kelvo.Message;
using Kelvo.Sound;
using Kelvo.UI;
using R3;
using UILayer = CustomMonsterManager.UILayer;

/// <summary>The mode of the list in which stones are ticked and turned into ingredients.</summary>
public sealed class StoneRecycling : Component
{
    private const int DIALOG_ORDER = 100;

    [Authored] private UIAnimator m_recycleButton = null!;
    [Authored] private SceneObject m_recycleImage = null!;

    /// <summary>On the button instead, once it recycles.</summary>
    [Authored] private SceneObject m_dustObj = null!;

    [Authored] private Text m_recycleCount = null!;
    [Authored] private Text m_recycleMaxCount = null!;
    [Authored] private UIAnimator m_recycleExitButton = null!;

    /// <summary>The way out and the count.</summary>
    [Authored] private SceneObject m_recycleWindow = null!;

    /// <summary>Gives way to it.</summary>
    [Authored] private SceneObject m_wearButtons = null!;

    private readonly RecycleSelection m_selection = new();
    private CustomMonsterManager m_screen = null!;
    private GeneralDialog m_twoButtonTextDialog = null!;
    private GeneralDialog m_oneButtonImageCountTextDialog = null!;

    /// <summary>The player has said yes.</summary>
    private bool m_isRecycle;

    public bool isRecycleState { get; private set; }
    public IEnumerable<UIAnimator> buttons => [m_recycleButton, m_recycleExitButton];

    public void Initialize(CustomMonsterManager screen)
    {
        m_screen = screen;
        screen.Setup(m_recycleButton, () =>
        {
            if (isRecycleState)
                Run(ShowConfirmationRecycle());
            else
                ChangeRecycleMode(true);
        });
        screen.UIAnimatorManager.Regist((int)UILayer.Recycle, m_recycleButton);
        screen.Setup(m_recycleExitButton, () => ChangeRecycleMode(false), UIAnimator.ButtonType.Cancel, UILayer.Recycle);
        m_recycleMaxCount.text = Words.MonsterCustom_012.With(RecycleSelection.RECYCLE_MAX_COUNT, 2);
        ShowCount();
        ShowMode();

        m_twoButtonTextDialog = GeneralDialogWindow.CreateDialog(GeneralDialogWindow.WindowType.TwoButtonText);
        m_twoButtonTextDialog.SetSortingOrder(DIALOG_ORDER);
        m_twoButtonTextDialog.SetupText(Words.MonsterCustom_009.text);
        m_twoButtonTextDialog.SetupButtonText(Words.CommonDialog_004.text, Words.CommonDialog_005.text);
        m_twoButtonTextDialog.SetupButtonSound();
        m_twoButtonTextDialog.OnLeftButtonUpObservable.Subscribe(_ => m_isRecycle = true).AddTo(this);

        m_oneButtonImageCountTextDialog = GeneralDialogWindow.CreateDialog(GeneralDialogWindow.WindowType.OneButtonImageCountText);
        m_oneButtonImageCountTextDialog.SetSortingOrder(DIALOG_ORDER);
        m_oneButtonImageCountTextDialog.SetupText(Words.MonsterCustom_010.text);
        m_oneButtonImageCountTextDialog.SetupButtonText("", Words.CommonDialog_003.text);
        m_oneButtonImageCountTextDialog.SetupButtonSound();
    }

    public bool IsChosen(short stoneStorageID) => m_selection.Contains(stoneStorageID);

    /// <summary>Ticks a stone, or lets it go.</summary>
    public void Select(CellStone cell)
    {
        if (!m_selection.TryToggle(cell.CellParam.stoneStorageID, cell.CellParam.monsterStorageIndex))
            return;
        cell.SetRecycle(IsChosen(cell.CellParam.stoneStorageID));
        SoundManager.instance.PostEvent(EventID.Play_SE_SYS_DECIDE_PRE);
        ShowCount();
    }

    /// <summary>The buttons of either mode, and the stones, answer; the board only outside.</summary>
    private void ChangeRecycleMode(bool isActive)
    {
        isRecycleState = isActive;
        m_selection.Clear();
        ShowCount();
        ShowMode();
        m_screen.RefreshList();
        m_screen.UIAnimatorManager.ActivateWithBroadcast((int)(isActive ? UILayer.Recycle : UILayer.Default));
    }

    private IEnumerator<Step?> ShowConfirmationRecycle()
    {
        if (m_selection.stones.Count == 0)
            yield break;
        using var hold = Controls.Hold(m_screen);
        m_isRecycle = false;
        yield return Step.Run(m_twoButtonTextDialog.InAndFinishCoroutine());
        if (m_isRecycle)
            yield return Step.Run(OnRecycle());
    }

    private IEnumerator<Step?> OnRecycle()
    {
        var materials = StoneRecycler.Recycle(m_selection.stones);
        // Before the game is stored, so that no stone can be touched that is gone.
        m_selection.Clear();
        ShowCount();
        m_screen.SetupStoneCount();
        m_screen.RefreshList();
        yield return Step.Run(GameData.instance.savedata.SaveCoroutine(isForce: false));

        var items = GameData.instance.itemDataSet;
        m_oneButtonImageCountTextDialog.SetupImageCount([.. materials.Select(material => (items.LoadIcon(material.Key)!, material.Value))]);
        // This window brings no veil of its own.
        TapBackgroundManager.instance.OnScreenIn(TapType.None, AnimatorUpdateMode.Normal, DIALOG_ORDER - 1, EventID.None);
        m_oneButtonImageCountTextDialog.WindowIn(soundEventID: EventID.Play_SE_SYS_PSTONE_RECYCLE);
        yield return Step.UntilNextFrame(m_oneButtonImageCountTextDialog.IsFinishDialog);
        TapBackgroundManager.instance.OnScreenOut();
    }

    private void ShowMode()
    {
        m_recycleImage.SetActive(!isRecycleState);
        m_dustObj.SetActive(isRecycleState);
        m_recycleWindow.SetActive(isRecycleState);
        m_wearButtons.SetActive(!isRecycleState);
    }

    private void ShowCount() => m_recycleCount.text = Words.MonsterCustom_013.With(m_selection.stones.Count, 2);
}
