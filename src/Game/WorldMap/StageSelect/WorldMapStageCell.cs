namespace Kelvo.Worldmap;

using static Kelvo.UI.UIAnimator.AnimationType;
using static Kelvo.Worldmap.MapStaff;

/// <summary>A stage in the list: its number or that of the boss, how strong its enemies are, whether it is cleared or still closed.</summary>
public sealed class WorldMapStageCell : Component
{
    private static readonly Dictionary<UIAnimation, int> s_states = new(ButtonStates.general)
    {
        [In] = Crc32.Of("cell_in"),
        [Out] = Crc32.Of("cell_out"),
        [SelectOut] = Crc32.Of("cell_select_out"),
        [StartBattle] = Crc32.Of("cell_start_battle"),
        [Select] = Crc32.Of("cell_select"),
        [UnSelect] = Crc32.Of("cell_unselect"),
        [SelectRelease] = Crc32.Of("cell_nod"),
    };

    [Authored] private UIAnimator m_animator;
    [Authored] private Text m_stageNumberText;
    [Authored] private Text m_bossText;
    [Authored] private Image m_stageNumberPlate;
    [Authored] private Text m_levelTitleText;
    [Authored] private Text m_levelValueText;
    [Authored] private SceneObject m_clearImage;

    /// <summary>Covers a stage that is not open yet.</summary>
    [Authored] private SceneObject m_offImage;
    [Authored] private Text m_offText;

    /// <summary>Stands on the cell while it is selected.</summary>
    [Authored] private Text m_startText;

    private readonly Subject<int> m_OnPointerUpSubject = new();
    private readonly Subject<int> m_OnPointerDownSubject = new();
    private int m_index;
    private bool m_isOpen;
    private bool m_isSelect;
    private StepSequence? m_selecting;

    /// <summary>The selected stage has been confirmed.</summary>
    public Observable<int> OnPointerUpObservable => m_OnPointerUpSubject;

    /// <summary>An open stage has been pressed.</summary>
    public Observable<int> OnPointerDownObservable => m_OnPointerDownSubject;

    /// <param name="index">The place in the list, from 0.</param>
    /// <param name="workValue">How many stages are open; the last of them is not cleared yet unless all are.</param>
    /// <param name="isKept">Closed all the same.</param>
    public void Setup(int index, int workValue, StageSettingData stageSettingData, Color dungeonColor, bool isLastStage, bool isKept)
    {
        m_index = index;
        m_isOpen = index < workValue && !isKept;
        SetupButton();
        SetupIcon(stageSettingData, index < workValue - 1, dungeonColor, isLastStage);
    }

    private void SetupButton()
    {
        m_animator.Initialize(s_states, isPlayIdle: false, UIAnimator.ButtonType.Decide);
        m_animator.SetSoundEventID(EventID.None);
        m_animator.IsActiveButton = m_isOpen;
        m_animator.OnPress.Subscribe(_ =>
        {
            if (m_isSelect)
                m_animator.PlayOnPressAnimation();
            m_OnPointerDownSubject.OnNext(m_index);
        }).AddTo(this);
        m_animator.OnReturn.Where(_ => m_isSelect).Subscribe(_ => m_animator.PlayOnReturnAnimation()).AddTo(this);
        m_animator.OnRelease.Where(_ => m_isSelect).Subscribe(_ => m_animator.PlayOnReleaseAnimation()).AddTo(this);
        m_animator.OnSubmit.Where(_ => m_isSelect).Subscribe(_ => m_OnPointerUpSubject.OnNext(m_index)).AddTo(this);
        buttons.Regist((int)WorldMapUIManager.UILayer.Stage, m_animator);
    }

    private void SetupIcon(StageSettingData stage, bool isClear, Color dungeonColor, bool isLastStage)
    {
        m_stageNumberPlate.color = dungeonColor;
        m_bossText.sceneObject.SetActive(isLastStage);
        m_stageNumberText.sceneObject.SetActive(!isLastStage);
        var name = isLastStage ? texts.StageIconBossText : texts.GetStageNumber((int)stage.dungeonID + 1, stage.stageNo + 1);
        m_bossText.text = m_stageNumberText.text = m_offText.text = name;
        m_levelTitleText.text = texts.EnemyPowerText;
        m_levelValueText.text = Words.Worldmap_EnemyPower.With(stage.enemyPower, 5);
        m_startText.text = texts.StartText;
        m_clearImage.SetActive(stage.dungeonID == DungeonID.extra1 ? map.SaveData.battleData.isExistHighScore(stage.stageNo) : isClear);
        m_offImage.SetActive(!m_isOpen);
    }

    public void OnScreenIn() => m_animator.PlayInAnimation();

    /// <summary>The selected one leaves in its own way.</summary>
    public void OnScreenOut()
    {
        if (m_isSelect)
            m_animator.PlaySelectScreenOutAnimation();
        else
            m_animator.PlayOutAnimation();
    }

    public void OnStartBattle() => m_animator.PlayStartBattleAnimation();

    /// <summary>The words that ask to set out.</summary>
    public RectTransform start => (RectTransform)m_startText.transform.parent!;

    public void ShowStart() => m_animator.PlayOnSelectReleaseAnimation();

    public bool IsFinish() => m_animator.IsFinish();

    public void OnSelect() => m_selecting = Run(SelectWhenStill());

    private async Flow SelectWhenStill()
    {
        await Step.Until(m_animator.IsFinish);
        m_isSelect = true;
        m_animator.words = start;
        m_animator.PlaySelectAnimation();
    }

    /// <summary>A finger that is still on the cell no longer counts: it must not confirm what it has only selected.</summary>
    public void OnUnSelect()
    {
        m_selecting?.Dispose();
        if (m_isSelect)
            m_animator.PlayUnSelectAnimation();
        m_isSelect = false;
        m_animator.words = null;
        m_animator.ResetDown();
    }

    private static UIAnimatorManager buttons => ui.UIAnimatorManager;

    protected override void OnDestroyed()
    {
        if (ui.IsAlive())
            buttons.UnRegist((int)WorldMapUIManager.UILayer.Stage, m_animator);
    }
}
