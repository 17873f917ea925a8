namespace Kelvo.UI;

/// <summary>
/// A creature at a glance: portrait, name, level, elements, life and attack. Screens borrow it from <see cref="GlimbleStatusManager"/>,
/// hang it up with <see cref="SetupStatus"/> and fill it with <see cref="UpdateStatus"/>.
/// </summary>
public sealed class GlimbleStatus : Component
{
    [Authored] private UIAnimator m_uiAnimator;
    [Authored] private Image m_glimbleIconImage;
    [Authored] private SceneObject m_staticNameObj;
    [Authored] private Text m_nameText;
    [Authored] private SceneObject m_publicNameObj;
    [Authored] private InputFieldController m_inputFieldController;
    [Authored] private Text m_levelTitleText;
    [Authored] private Text m_levelValueText;
    [Authored] private Slider m_expSlider;
    [Authored] private Image m_firstTypeImage;
    [Authored] private Image m_secondTypeImage;
    [Authored] private Image m_normalAtkIconImage;
    [Authored] private Text m_hpTitleText;
    [Authored] private Text m_hpValueText;
    [Authored] private Text m_atkTitleText;
    [Authored] private Text m_atkValueText;
    [Authored] private Image m_rareIcon;

    private (RectTransform Part, Place Place)[] m_parts = [];

    /// <summary>Whether the player can change the name.</summary>
    public enum NameType { Static, Public, Length }

    public sealed class Description
    {
        public required Transform parent;
        public Parameter? parameter;
        public NameType nameType;
    }

    /// <summary>As of the last <see cref="SetupStatus"/>.</summary>
    public Description? desc { get; private set; }

    /// <summary>To be called once.</summary>
    public void Initialize()
    {
        m_uiAnimator.Initialize(ButtonStates.status);
        m_inputFieldController.Initialize();
        m_parts = [.. transform.children.OfType<RectTransform>().Prepend((RectTransform)transform).Select(static part => (part, Place.Of(part)))];
    }

    /// <summary>
    /// Hangs it up, still with what it showed before. A parent with a child "Places" arranges it in its own way:
    /// each part takes the place of the one there that has its name.
    /// </summary>
    public void SetupStatus(Description desc)
    {
        this.desc = desc;
        var places = desc.parent.FindChild("Places");
        transform.SetParentClean(desc.parent);
        foreach (var (part, place) in m_parts)
            ((part == transform ? places : places?.FindChild(part.sceneObject.name)) is RectTransform other ? Place.Of(other) : place).Give(part);
        sceneObject.SetActive(true);
    }

    /// <summary>Shows a creature. Everything is there at once; the sequence ends a frame later.</summary>
    public async Flow UpdateStatus(Parameter parameter)
    {
        var desc = this.desc ?? throw new InvalidOperationException("The status hangs nowhere yet. Call SetupStatus first.");
        desc.parameter = parameter;
        m_levelTitleText.text = Words.GlimStatus_Lv.text;
        m_hpTitleText.text = Words.GlimStatus_Hp.text;
        m_atkTitleText.text = Words.GlimStatus_Atk.text;
        m_glimbleIconImage.sprite = GlimbleDataManager.LoadIconSprite(parameter.monsterNo);

        m_staticNameObj.SetActive(desc.nameType == NameType.Static);
        m_publicNameObj.SetActive(desc.nameType == NameType.Public);
        if (desc.nameType == NameType.Public)
            m_inputFieldController.Setup(parameter, parameter.name, hub.glimbleDataManager.GetMonsterName(parameter.monsterNo), name => Rename(parameter, name), NameOf);
        else
            m_nameText.text = NameOf(parameter.name);

        SetupExpGauge(parameter.expProgress);
        SetupLevel(parameter.level);
        m_firstTypeImage.sprite = GlimbleDataManager.LoadTypeSprite(parameter.type1);
        m_secondTypeImage.sceneObject.SetActive(parameter.type2 != parameter.type1);
        m_secondTypeImage.sprite = GlimbleDataManager.LoadTypeSprite(parameter.type2);
        m_normalAtkIconImage.sprite = SkillUtility.GetNormalSkillIcon(SkillUtility.GetSkillRangeType(parameter.potentialConnectMap.GetSkillID(SkillIndex.Normal)));
        SetupParameter(parameter.potential.hp, parameter.potential.attack);
        m_rareIcon.sceneObject.SetActive(parameter.isRare);
        await Step.nextFrame;
    }

    /// <param name="progress">Toward the next level, from 0 to 1.</param>
    public void SetupExpGauge(float progress) => m_expSlider.value = progress;

    public void SetupLevel(int level) => m_levelValueText.text = Words.GlimStatus_LvValue.With(level, 3);

    public void SetupParameter(int hp, int atk)
    {
        m_hpValueText.text = Words.GlimStatus_HpValue.With(hp, 5);
        m_atkValueText.text = Words.GlimStatus_AtkValue.With(atk, 5);
    }

    /// <summary>Whether the name can be edited.</summary>
    public void SetEnabled(bool isEnabled) => m_inputFieldController.SetEnabled(isEnabled);

    /// <summary>A creature without a place in the storage keeps its new name only for itself.</summary>
    private static void Rename(Parameter parameter, string name)
    {
        parameter.SetName(name);
        if (parameter.storageID != -1)
            save.characterStorage.GetData(parameter.storageID)?.SetName(name); // whatever else has changed since stays
    }

    private static string NameOf(string name)
    {
        messages.RegisterNickName(0, name);
        return Words.GlimStatus_Nickname.text;
    }
}
