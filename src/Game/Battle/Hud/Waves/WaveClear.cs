namespace Kelvo.Battle.UI;

/// <summary>The banners at the end of a wave and of a stage.</summary>
public sealed class WaveClear : Component
{
    private static readonly int STATE_BANNER = Crc32.Of("banner");

    [Authored] private Set m_waveClear;
    [Authored] private Set m_stageClear;

    public enum Type { Wave, Stage }

    public void Initialize()
    {
        foreach (var text in m_waveClear.texts)
            text.text = Words.Battle_WaveClear.text;
        foreach (var text in m_stageClear.texts)
            text.text = Words.Battle_StageClear.text;
    }

    public Animator GetAnimator(Type type) => (type == Type.Stage ? m_stageClear : m_waveClear).animator;

    public void SetActive(Type type, bool isActive)
    {
        sceneObject.SetActive(isActive);
        GetAnimator(type).sceneObject.SetActive(isActive);
    }

    public void Play(Type type) => GetAnimator(type).Play(STATE_BANNER, 0, 0);
    public bool IsFinished(Type type) => GetAnimator(type).IsFinished(0, STATE_BANNER);

    public sealed class Set
    {
        public required Animator animator;
        public Text[] texts = [];
    }
}
