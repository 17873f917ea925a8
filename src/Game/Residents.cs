namespace Kelvo;

/// <summary>
/// Those who stay for the whole run, under one name each: `hub.miscData`, `scenes.Next(…)`. None of them is there before the
/// start has brought it up, nor after the game has ended.
/// </summary>
public static class Residents
{
    public static GameData hub => GameData.instance;
    public static SaveData save => GameData.instance.savedata;
    public static SceneChanger scenes => SceneChanger.instance;
    public static ResourceManager resources => ResourceManager.instance;
    public static MessageManager messages => MessageManager.instance;
    public static EffectManager effects => EffectManager.instance;
    public static CommonUIManager hud => CommonUIManager.instance;
    public static GlimbleRenderTexture pictures => GlimbleRenderTexture.instance;
    public static WebRequestManagerImpl server => WebRequestManagerImpl.instance;
}
