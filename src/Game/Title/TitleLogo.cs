namespace Kelvo.UI;

/// <summary>The name of the game, sewn on cloth. It outlives the scene that brings it in.</summary>
public sealed class TitleLogo : KvMonoBehaviour
{
    private const string BUNDLE = "textures_titlelogo";

    /// <summary>What surrounds the name.</summary>
    public enum Type { Intro, Normal }

    private static readonly Dictionary<UIAnimation, int> s_states = new()
    {
        [UIAnimation.In] = Crc32.Of("title_logo_in"),
        [UIAnimation.Out] = Crc32.Of("title_logo_out"),
    };

    [Authored] private UIAnimator m_logo;
    [Authored] private Image m_logoImage;
    [Authored] private SceneObject m_normalRoot;
    [Authored] private SceneObject m_introRoot;

    public async Flow Initialize()
    {
        Scenes.Keep(sceneObject);
        await Step.nextFrame;
        m_logo.Initialize(s_states);
    }

    public async Flow LoadSprite(Language language)
    {
        await resources.LoadBundleAsyncWithCache(BUNDLE, AssetBundleLoadType.Retention);
        m_logoImage.sprite = await LanguageTexture.LoadAsync(BUNDLE, "TitleLogo", language);
    }

    public async Flow In(Type type)
    {
        m_normalRoot.SetActive(type == Type.Normal);
        m_introRoot.SetActive(type == Type.Intro);
        EventID.Play_ME_TITLE.Post();
        m_logo.PlayInAnimation();
        await Step.UntilNextFrame(() => m_logo.IsFinish(UIAnimation.In));
    }

    public async Flow Out()
    {
        m_logo.PlayOutAnimation();
        await Step.UntilNextFrame(() => m_logo.IsFinish(UIAnimation.Out));
    }

    /// <summary>Its picture is as large as the screen, and hardly ever needed again.</summary>
    public static void Unload() => resources.UnloadAssetBundle(BUNDLE, unloadAllLoadedObject: true);
}
