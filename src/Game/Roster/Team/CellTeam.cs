namespace Kelvo.UI;

using SortType = UIGlimbleSortButton.SortType;

/// <summary>
/// A place in a team. Its creature can be dragged onto another place or back into the list; whether that may be, and what it
/// changes, is up to the owner.
/// </summary>
public sealed class CellTeam : CreatureCell
{
    /// <summary>Of the areas of such cells.</summary>
    public const string TAG = "CustomTeam_CellTeam";

    /// <summary>Of a larger area around one, for creatures out of the list.</summary>
    public const string FIELD_TAG = "CustomTeam_TeamField";

    /// <summary>Of the cells of the list, and of the list.</summary>
    private const string STORAGE_TAG = "CustomTeam_CellStorage", STORAGE_FIELD_TAG = "CustomTeam_StorageField";

    /// <summary>What the number is.</summary>
    private static readonly Dictionary<SortType, Words> s_titles = new()
    {
        [SortType.Lv] = Words.GlimStatus_Lv,
        [SortType.Hp] = Words.GlimStatus_Hp,
        [SortType.Atk] = Words.GlimStatus_Atk,
    };

    [Authored] private Text m_titleText;

    /// <summary>The creature as it is carried.</summary>
    [Authored] private Image m_carriedImage;

    /// <summary>Something is about to be dropped here.</summary>
    [Authored] private SceneObject m_targetMarker;

    private Description m_desc;

    /// <summary>What the owner has to say.</summary>
    public sealed class Description
    {
        /// <summary>Where the icon goes while it is dragged.</summary>
        public required Transform operationField;

        internal IButtonGround? ground;

        /// <summary>The creatures of two cells change places.</summary>
        public required Action<CellParam, CellParam> onReplace;

        /// <summary>The creature leaves, and its icon is about to fly into the list.</summary>
        public required Action<CellParam> onRemoveStart;

        /// <summary>It is there.</summary>
        public required Action<CellParam> onRemoveEnd;

        public required Func<bool> canTeamRemove;

        /// <summary>If not, the icon waits where it was dropped until the owner sends it home.</summary>
        public required Func<CellParam, CellParam, bool> canReplace;

        /// <summary>Where in the list a creature belongs.</summary>
        public required Func<int, Vector3> getStoragePosition;
    }

    /// <summary>To be called once.</summary>
    public void Initialize(Description desc)
    {
        m_desc = desc;
        Initialize(desc.operationField, desc.ground);
    }

    /// <summary>Shows a creature, or an empty place.</summary>
    public void Setup(CellParam cellParam)
    {
        if (cellParam.saveCharaData is not { } creature)
        {
            SetupNoneMember(cellParam);
            return;
        }
        CellParam = cellParam;
        m_iconController.SetAsDefaultSibling(isSetPosition: true);
        m_iconImage.sprite = m_carriedImage.sprite = GlimbleDataManager.LoadIconSprite((MonsterNo)creature.monsterNo);
        m_iconController.sceneObject.SetActive(true);
        SetupCountText(hub.customMonsterGameData.m_currentSortType);
    }

    public void SetupNoneMember(CellParam cellParam)
    {
        CellParam = cellParam;
        m_iconController.SetAsDefaultSibling(isSetPosition: true);
        m_iconController.sceneObject.SetActive(false);
        m_titleText.sceneObject.SetActive(false);
        m_countText.sceneObject.SetActive(false);
        m_nameText.sceneObject.SetActive(false);
    }

    public override void SetupCountText(SortType sortType)
    {
        base.SetupCountText(sortType);
        m_titleText.sceneObject.SetActive(CellParam.saveCharaData != null && s_titles.ContainsKey(sortType));
        if (s_titles.TryGetValue(sortType, out var title))
            m_titleText.text = title.text;
    }

    public void ShowTarget(bool isTarget) => m_targetMarker.SetActive(isTarget);

    // ---- Dragging. No button answers until the icon has a place again.

    protected override SceneObject trace => m_selectMarker;

    /// <summary>Any other place.</summary>
    protected override CellTeam? FindTarget(TriggerArea? area) =>
        area?.tag == TAG && area.sceneObject.FindInParents<CellTeam>() is { } cell && cell != this ? cell : null;

    protected override void EndDrag(TriggerArea? area)
    {
        m_buttonAnimator.PlayOnReleaseAnimation();
        if (FindTarget(area) is { } cell)
        {
            if (m_desc.canReplace(CellParam, cell.CellParam))
                Run(ReplaceTeam(cell));
        }
        else if (area?.tag is STORAGE_TAG or STORAGE_FIELD_TAG && m_desc.canTeamRemove())
            Run(RemoveTeamCoroutine());
        else
            ResetDefaultPosition(withSE: true);
    }

    protected override void ComeHome() => Run(ResetPositionAnimation());

    private async Flow ResetPositionAnimation()
    {
        using var hold = Controls.Hold(this);
        await Step.nextFrame;
        m_buttonAnimator.PlayOnReturnAnimation();
        await Step.UntilNextFrame(m_buttonAnimator.IsFinish);
        m_selectMarker.SetActive(false);
    }

    private async Flow ReplaceTeam(CellTeam otherCellTeam)
    {
        using var hold = Controls.Hold(this);
        await ReplaceTweenAnimation(m_iconController, otherCellTeam.m_iconController, CellParam, otherCellTeam.CellParam, isTeam: true);
        await ResetPositionAnimation();
        m_desc.onReplace(CellParam, otherCellTeam.CellParam);
    }

    /// <summary>Sends the creature back into the list.</summary>
    public async Flow RemoveTeamCoroutine()
    {
        using var hold = Controls.Hold(this);
        var position = m_desc.getStoragePosition(CellParam.storageIndex);
        m_desc.onRemoveStart(CellParam);
        await m_iconController.Fly(position, isSetPosition: false);
        await ResetPositionAnimation();
        m_desc.onRemoveEnd(CellParam);
    }

    /// <summary>Has two icons fly to each other's place. They stay there until their cells are filled anew.</summary>
    /// <param name="thisIconController">The one that was dropped.</param>
    /// <param name="otherIconController">The one that makes room.</param>
    /// <param name="thisCellParam">Where the first one comes from.</param>
    /// <param name="otherCellParam">Where it goes.</param>
    /// <param name="isTeam">Both belong to the team; else the other one flies into the list.</param>
    /// <param name="arrived">Called in the very frame in which they arrive.</param>
    public async Flow ReplaceTweenAnimation(
        IconController thisIconController, IconController otherIconController, CellParam thisCellParam, CellParam otherCellParam, bool isTeam,
        Action? arrived = null)
    {
        var isThere = false;
        otherIconController.PlayTweenAnimation(isTeam ? thisCellParam.position : m_desc.getStoragePosition(otherCellParam.storageIndex), isLocal: false, null, isSetPosition: false);
        thisIconController.PlayTweenAnimation(otherCellParam.position, isLocal: false, () =>
        {
            isThere = true;
            arrived?.Invoke();
        }, isSetPosition: false);
        await Step.UntilNextFrame(() => isThere);
    }
}
