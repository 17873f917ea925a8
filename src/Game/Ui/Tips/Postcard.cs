namespace Kelvo.Tips;

/// <summary>Lies on the fade while a tip is read: the place that the player goes to or comes from.</summary>
public sealed class Postcard : Component
{
    private const float FADE_SECONDS = 0.3f;

    [Authored] private CanvasGroup m_group;
    [Authored] private Image m_picture;
    [Authored] private Image m_label;
    [Authored] private Text m_name;

    // Moved by hand: a change of scene ends all tweens.
    private float m_wanted;
    private float m_speed;

    /// <param name="bundle">Has to stay open until <see cref="Clear"/>.</param>
    public async Flow Show(string bundle, DungeonID place)
    {
        var request = resources.LoadAssetBundleAsync<Sprite>(bundle, $"world_dungeonicon_{place}", loadType: AssetBundleLoadType.Retention);
        await Step.Until(() => request.isDone);
        // The first battle has no picture.
        if (request.asset is not Sprite picture)
            return;
        m_picture.sprite = picture;
        m_label.color = hub.miscData.stageCommon.dungeonColor[(int)place];
        m_name.text = DataPath.DUNGEON_NAME.At((int)place).text;
        m_group.sceneObject.SetActive(true);
        Fade(1, FADE_SECONDS);
    }

    public void Leave(float seconds) => Fade(0, seconds);

    public void Clear()
    {
        m_group.alpha = m_wanted = 0;
        m_group.sceneObject.SetActive(false);
        m_picture.sprite = null;
    }

    private void Fade(float to, float seconds) => (m_wanted, m_speed) = (to, 1 / MathF.Max(seconds, 0.01f));

    protected override void OnUpdate()
    {
        if (m_group.alpha != m_wanted)
            m_group.alpha += Math.Clamp(m_wanted - m_group.alpha, -m_speed * Time.unscaledDelta, m_speed * Time.unscaledDelta);
    }
}
