namespace Kelvo.CustomMonster;

using static Kelvo.UI.UIAnimator.AnimationType;

/// <summary>
/// What stands beside the board: the creature with its values, and a few words on what to do or the stone that was touched last.
/// </summary>
public sealed class CustomMonsterStatusManager : SingletonMonoBehaviourBase<CustomMonsterStatusManager>
{
    [Authored] private DescriptionStatus m_descriptionStatus;
    [Authored] private Transform m_glimblStatusParent;
    [Authored] private StoneStatus m_stoneStatus;

    private GlimbleStatus m_glimbleStatus;

    /// <summary>Of the words and the stone, the one that is seen, and the one that shall be.</summary>
    private UIAnimator m_seen, m_wanted;

    private StepSequence? m_change;
    private (int Hp, int Attack) m_shown;
    private (int Hp, int Attack) m_diffStatus;

    public sealed class DescriptionStatus
    {
        public required UIAnimator statusAnim;
        public required Text titleText;
        public required Text descText;
    }

    public sealed class StoneStatus
    {
        public required UIAnimator statusAnim;
        public required StoneDescription description;
        public required Text from;
    }

    /// <summary>Describes a skill that is touched.</summary>
    public SkillStatus SkillStatus { get; private set; }

    public async Flow Initialize(Parameter parameter)
    {
        SkillStatus = await SkillStatusCreator.Create();

        m_glimbleStatus = GlimbleStatusManager.instance.GetGlimbleStatus();
        m_glimbleStatus.SetupStatus(new() { parent = m_glimblStatusParent, nameType = GlimbleStatus.NameType.Public });
        m_shown = (parameter.potential.hp, parameter.potential.attack);
        await SetupGlimbleStatus(parameter);

        m_descriptionStatus.statusAnim.Initialize(ButtonStates.status);
        m_stoneStatus.statusAnim.Initialize(ButtonStates.status);
        m_seen = m_descriptionStatus.statusAnim;
        Describe(CustomMonsterMessageManager.instance.SetStoneTitleText, CustomMonsterMessageManager.instance.SetStoneDescText);
        m_seen.ComeIn();
        await Step.UntilNextFrame(m_seen.IsFinish);
    }

    /// <summary>Says what can be done with stones, until the next one is touched.</summary>
    public void Describe(string title, string description)
    {
        m_descriptionStatus.titleText.text = title;
        m_descriptionStatus.descText.text = description;
        Show(m_descriptionStatus.statusAnim);
    }

    /// <summary>Shows what has become of the creature.</summary>
    public async Flow SetupGlimbleStatus(Parameter parameter)
    {
        var values = (parameter.potential.hp, parameter.potential.attack);
        m_diffStatus = (values.hp - m_shown.Hp, values.attack - m_shown.Attack);
        m_shown = values;
        await m_glimbleStatus.UpdateStatus(parameter);
    }

    /// <summary>What the last change of the board has done to life and attack.</summary>
    public (int Hp, int Attack) GetDiffStatus() => m_diffStatus;

    /// <summary>Whether the name can be edited. During the lessons it stays as it is.</summary>
    public void SetEnabled(bool isEnabled)
    {
        if (TutorialProgress.IsFinished())
            m_glimbleStatus.SetEnabled(isEnabled);
    }

    /// <summary>Describes a stone.</summary>
    /// <param name="giver">Who has just given it away, if anybody.</param>
    public void ShowStoneStatus(PotentialCalculator.PotentialCommandsExecutor? stone, SaveCharacterData? giver = null)
    {
        if (stone is not { isExist: true })
            return;
        m_stoneStatus.description.Show(stone);
        m_stoneStatus.from.sceneObject.SetActive(giver != null);
        if (giver != null)
            m_stoneStatus.from.text = Words.MonsterCustom_From.With(giver.GetName());
        Show(m_stoneStatus.statusAnim);
    }

    private void Show(UIAnimator panel)
    {
        m_wanted = panel;
        if (m_change is not { isDone: false })
            m_change = Run(Change());
    }

    /// <summary>What is seen makes room for what is wanted by then.</summary>
    private async Flow Change()
    {
        while (m_seen != m_wanted)
        {
            m_seen.PlayOutAnimation();
            await Step.UntilNextFrame(() => m_seen.IsFinish(Out));
            m_seen = m_wanted;
            m_seen.PlayInAnimation();
            await Step.UntilNextFrame(() => m_seen.IsFinish(In));
        }
    }
}
