namespace Kelvo.UI;

/// <summary>Describes a skill beside the cell that was touched, until the next touch anywhere.</summary>
public sealed class SkillStatus : Component
{
    private const int BACKGROUND_ORDER = 90, CATCHER_ORDER = 500;

    /// <summary>Between the pop-up and the edges of the screen.</summary>
    private const float MARGIN = 24;

    [Authored] private UIParam m_uiParam;

    public sealed class UIParam
    {
        public required SceneObject statusObj;
        public required Text nameTextArea;
        public required Image iconImage;
        public required Image typeImage;
        public required Text typeTextArea;
        public required Text atkTitleTextArea;
        public required Text atkTextArea;
        public required Text cdTitleTextArea;
        public required Text cdTextArea;
        public required Transform attachStoneParent;
        public required Text attachStoneTextArea;

        /// <summary>Copied for each kind of stone; it stands outside their parent.</summary>
        public required Image attachStoneImage;
        public required Text skillInfoText;
    }

    private Hold? m_hold;

    /// <summary>To be called once.</summary>
    public void Initialize()
    {
        m_uiParam.atkTitleTextArea.text = Words.GlimStatus_Atk.text;
        m_uiParam.cdTitleTextArea.text = Words.GlimStatus_Cd.text;
        m_uiParam.attachStoneTextArea.text = Words.GlimStatus_FittingStones.text;
        TapBackgroundManager.instance.Initialize();
        TapBackgroundTransparent.instance.OnPointerDownObservable.Subscribe(_ =>
        {
            if (IsActive())
                Hide();
        }).AddTo(this);
    }

    /// <summary>Fills it with what holds for the skill itself, whoever knows it.</summary>
    public void Setup(PotentialConnectMap potentialConnectMap, int index, SkillID skillID)
    {
        m_uiParam.nameTextArea.text = SkillUtility.GetSkillName(skillID);
        m_uiParam.iconImage.sprite = SkillUtility.GetSkillIcon(skillID);
        var header = SkillUtility.GetSkillHeader(skillID);
        var resource = hub.skillDataResourceSet.datas[(int)skillID];
        m_uiParam.typeImage.sprite = GlimbleDataManager.LoadTypeSprite(header.type);
        m_uiParam.typeTextArea.text = hub.glimbleDataManager.GetTypeName(header.type);
        var attack = SkillUtility.GetSkillAttackValue(header, resource, potentialConnectMap, index);
        m_uiParam.atkTextArea.text = resource.hits > 1 ? Words.GlimStatus_AtkValueTimes.WithNumbers(6, attack, resource.hits) : Words.GlimStatus_AtkValue.With(attack, 6);
        m_uiParam.cdTextArea.text = Words.GlimStatus_CdValue.With((int)SkillUtility.GetCoolTimeValue(resource, potentialConnectMap, index), 6);
        ShowStones(resource);
        m_uiParam.skillInfoText.text = SkillUtility.GetSkillInfo(skillID);
    }

    /// <summary>Opens it at a place on the screen, or as near to it as the screen allows. Meanwhile no button answers.</summary>
    public void Show(float x, float y, float z)
    {
        EventID.Play_SE_SYS_WINDOW.Post();
        m_uiParam.statusObj.SetActive(true);
        var element = (RectTransform)m_uiParam.statusObj.transform;
        element.position = new(x, y, z);
        var area = element.screenRect;
        element.position += new Vector3(Inside(area.x, area.xMax, Screen.width), Inside(area.y, area.yMax, Screen.height), 0);

        m_hold ??= Controls.Cover(this);
        TapBackgroundManager.instance.OnScreenIn(TapType.Press, AnimatorUpdateMode.Normal, BACKGROUND_ORDER, EventID.Play_SE_SYS_WINDOW);
        TapBackgroundTransparent.instance.Activate(TapType.Press, CATCHER_ORDER, isLeftByKey: true);
    }

    public void Hide()
    {
        EventID.Play_SE_SYS_WINDOW.Post();
        m_uiParam.statusObj.SetActive(false);
        m_hold?.Dispose();
        m_hold = null;
        TapBackgroundManager.instance.OnScreenOut();
        TapBackgroundTransparent.instance.Deactivate();
    }

    public bool IsActive() => m_uiParam.statusObj.isActive;

    /// <summary>How far to move so that nothing lies outside.</summary>
    private static float Inside(float from, float to, float length) => MathF.Max(0, MARGIN - from) - MathF.Max(0, to + MARGIN - length);

    private void ShowStones(SkillDataResource resource)
    {
        foreach (var old in m_uiParam.attachStoneParent.children.ToArray())
            Destroy(old.sceneObject);
        for (var kind = StoneGraphicType.Attack; kind < StoneGraphicType.Max; kind++)
        {
            if (!resource.IsEnablePotentialGraphicType(kind))
                continue;
            var image = SceneObject.Copy(m_uiParam.attachStoneImage, m_uiParam.attachStoneParent);
            image.sceneObject.SetActive(true);
            image.sprite = hub.potentialDataManager.stoneGraphicDataSet.LoadIcon(kind, 0, 0);
        }
    }
}
