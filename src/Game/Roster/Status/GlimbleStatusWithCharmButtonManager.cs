namespace Kelvo.UI;

using static UIAnimator.AnimationType;

/// <summary>
/// The panel below the team and the training: first a few words on what to do there, then the creature that was touched last,
/// with the way to its stones.
/// </summary>
public sealed class GlimbleStatusWithCharmButtonManager : SingletonMonoBehaviourBase<GlimbleStatusWithCharmButtonManager>
{
    [Authored] private DescriptionStatus m_descriptionStatus;
    [Authored] private UIAnimator m_glimblStatusParent;
    [Authored] private UIAnimator m_customMonsterButton;
    [Authored] private Text m_setCountText;
    [Authored] private Text m_openCountText;
    [Authored] private SceneType m_sceneType;

    private readonly UIAnimatorManager m_uiAnimatorManager = new((int)UILayer.Length);
    private GlimbleStatus m_glimbleStatus;

    public enum SceneType { CustomTeam, SpecialTraining }
    private enum UILayer { Default, Length }

    public sealed class DescriptionStatus
    {
        public required UIAnimator statusAnim;
        public required Text titleText;
        public required Text descText;
    }

    /// <summary>Shows the words; the button waits for a creature.</summary>
    public async Flow Initialize()
    {
        m_glimbleStatus = GlimbleStatusManager.instance.GetGlimbleStatus();
        m_glimbleStatus.SetupStatus(new() { parent = m_glimblStatusParent.transform });
        m_descriptionStatus.statusAnim.Initialize(ButtonStates.status);
        m_glimblStatusParent.Initialize(ButtonStates.status);
        m_uiAnimatorManager.Add(m_customMonsterButton, OpenStones);
        m_uiAnimatorManager.DeactivateAll();
        if (!TutorialProgress.IsFinished())
        {
            var lessons = new UIAnimator.ButtonInterrupt.UseData();
            lessons.seqDataDictionary.Add(TutorialSeq.Finish, new(isForce: false));
            m_customMonsterButton.SetupButtonInterrupt(lessons);
        }

        m_descriptionStatus.statusAnim.sceneObject.SetActive(true);
        m_descriptionStatus.statusAnim.ComeIn();
        await Step.UntilNextFrame(m_descriptionStatus.statusAnim.IsFinish);
    }

    public void SetupDescriptionText(string title, string desc)
    {
        m_descriptionStatus.titleText.text = title;
        m_descriptionStatus.descText.text = desc;
    }

    /// <summary>Brings a stored creature in, in place of the words.</summary>
    public async Flow ShowGlimbleStatus(SaveCharacterData saveCharacterData)
    {
        await SetupStatus(saveCharacterData);
        m_descriptionStatus.statusAnim.PlayOutAnimation();
        await Step.UntilNextFrame(m_descriptionStatus.statusAnim.IsFinish);
        m_descriptionStatus.statusAnim.sceneObject.SetActive(false);
        m_glimblStatusParent.PlayInAnimation();
        await Step.UntilNextFrame(() => m_glimblStatusParent.IsFinish(In));
    }

    /// <summary>Shows what has become of a stored creature.</summary>
    public async Flow SetupStatus(SaveCharacterData saveCharacterData)
    {
        var parameter = StoredCreature.Read(saveCharacterData.storageIndex);
        SetupCharmButtonText(parameter.potentialConnectMap);
        await m_glimbleStatus.UpdateStatus(parameter);
    }

    private void SetupCharmButtonText(PotentialConnectMap potentialConnectMap)
    {
        m_openCountText.text = Words.TeamCustom_StonesFit.With(potentialConnectMap.CalculateActiveSlotNum(), 1);
        m_setCountText.text = Words.TeamCustom_StonesWorn.With(potentialConnectMap.CalculateSetPassiveStoneSlotNum(), 1);
        m_uiAnimatorManager.ActivateWithBroadcast((int)UILayer.Default);
    }

    public void DeactivateButtonAll() => m_uiAnimatorManager.DeactivateButtonAll();
    public void ActivateButton() => m_uiAnimatorManager.ActivateButtonWithBroadcast((int)UILayer.Default);

    private void OpenStones()
    {
        hub.customMonsterGameData.isReturning = true;
        hub.exitSceneGameData.Push(
            m_sceneType == SceneType.SpecialTraining ? ScenePath.SPECIALTRAINING_SPECIALTRAINING : ScenePath.CUSTOMTEAM_CUSTOMTEAM);
        scenes.Next(ScenePath.CUSTOMMONSTER_CUSTOMMONSTER, FadeType.Wipe_M);
    }
}
