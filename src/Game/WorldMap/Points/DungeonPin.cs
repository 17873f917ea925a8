namespace Kelvo.Worldmap;

using static Kelvo.UI.UIAnimator.AnimationType;
using static Kelvo.Worldmap.MapStaff;
using PointState = WorldMapDungeonPoint.PointState;

/// <summary>The pin that floats above a place, with its label and what is seen when the place opens or is cleared.</summary>
public sealed class DungeonPin : Component
{
    private static readonly Dictionary<UIAnimation, int> s_effectStates = new() { [In] = Crc32.Of("point_effect_in") };

    [Authored] private UIAnimatorInScrollRect m_button;
    [Authored] private UIAnimator m_appearEffect;
    [Authored] private UIAnimator m_clearEffect;
    [Authored] private SceneObject m_bossPin;
    [Authored] private SceneObject m_clearPin;
    [Authored] private SceneObject m_normalPin;

    /// <summary>Nobody has been there yet.</summary>
    [Authored] private SceneObject m_newMark;

    /// <summary>All that has the colour of the place.</summary>
    [Authored] private Image[] m_iconColorImages = [];

    /// <summary>Comes in by itself whenever it is switched on.</summary>
    [Authored] private SceneObject m_label;
    [Authored] private Text m_stageNumberText;
    [Authored] private Text m_stageBossText;
    [Authored] private Text m_levelTitleText;
    [Authored] private Text m_levelValueText;

    public Observable<Unit> OnSubmit => m_button.OnSubmit;

    public void Initialize(Color color)
    {
        var lesson = new UIAnimator.ButtonInterrupt.UseData.SeqData(isForce: false);
        m_appearEffect.Initialize(s_effectStates);
        m_clearEffect.Initialize(s_effectStates);
        m_button.Initialize(ButtonStates.general);
        m_button.SetSoundEventID(EventID.None);
        m_button.RegistButtonAnimation();
        m_button.SetupButtonInterrupt(new() { seqDataDictionary = { [TutorialSeq.Seq_1500_Guide_Worldmap] = lesson, [TutorialSeq.Seq_3900_Guide_Worldmap] = lesson, [TutorialSeq.Finish] = lesson } });
        ui.UIAnimatorManager.Regist((int)WorldMapUIManager.UILayer.Default, m_button);
        foreach (var image in m_iconColorImages)
            image.color = color;
    }

    /// <param name="isFirstClear">The boss has just been beaten, and the map has not shown it yet.</param>
    public void Show(PointState state, bool isFirstClear)
    {
        m_appearEffect.sceneObject.SetActive(state == PointState.AppearEffect);
        m_clearEffect.sceneObject.SetActive(state == PointState.ClearEffect);
        m_bossPin.SetActive(state == PointState.Boss || isFirstClear);
        m_clearPin.SetActive(state == PointState.Clear);
        m_normalPin.SetActive(state == PointState.Normal);
    }

    public void ShowNewMark(bool isNew) => m_newMark.SetActive(isNew);
    public void ShowLabel(bool isActive) => m_label.SetActive(isActive);

    public void Write(string stage, bool isBoss, string powerTitle, string power)
    {
        m_stageBossText.sceneObject.SetActive(isBoss);
        m_stageNumberText.sceneObject.SetActive(!isBoss);
        m_stageBossText.text = m_stageNumberText.text = stage;
        m_levelTitleText.text = powerTitle;
        m_levelValueText.text = power;
    }

    public Flow PlayAppear() => Play(m_appearEffect);
    public Flow PlayClear() => Play(m_clearEffect);

    private static async Flow Play(UIAnimator effect)
    {
        effect.PlayInAnimation();
        await Step.UntilNextFrame(() => effect.IsFinish(In));
    }
}
