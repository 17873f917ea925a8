namespace Kelvo.Logo;

using Engine;
using Kelvo.Scene;
using Kelvo.UI;

/// <summary>Lies between the logo and the game: a place to hear what has changed before going on.</summary>
public sealed class SinceTOSManager : SingletonMonoBehaviourBase<SinceTOSManager>
{
    private static string s_nextScenePath = "";
    private static Color s_nextSceneFadeStartColor;
    private static Color s_nextSceneFadeEndColor;
    private static float s_nextSceneFadeTime;
    private static Fade.Type s_fadeType;

    /// <summary>Goes on at once.</summary>
    [Authored] private bool m_isSkip = true;

    public static void SetNextScene(string i_ScenePath, Color i_FadeStartColor, Color i_FadeEndColor, float i_FadeTime, Fade.Type i_FadeType)
    {
        s_nextScenePath = i_ScenePath;
        s_nextSceneFadeStartColor = i_FadeStartColor;
        s_nextSceneFadeEndColor = i_FadeEndColor;
        s_nextSceneFadeTime = i_FadeTime;
        s_fadeType = i_FadeType;
    }

    protected override void OnStart() => Run(m_isSkip ? Skip() : Main());

    /// <summary>The screen is still covered from the last change: nobody sees this scene.</summary>
    private static IEnumerator<Step?> Skip()
    {
        yield return Step.Until(static () => !SceneChanger.instance.isSceneChangeRunning);
        SceneChanger.instance.Next(s_nextScenePath, isDontSave: true);
    }

    private static IEnumerator<Step?> Main()
    {
        LoadingIcon.instance.Play();
        SceneChanger.instance.RequestFadeIn();
        yield return Step.Run(SceneChanger.instance.WaitFadeCoroutine());
        SceneChanger.instance.RequestFadeOut(s_fadeType, s_nextSceneFadeStartColor, s_nextSceneFadeEndColor, s_nextSceneFadeTime);
        yield return Step.Run(SceneChanger.instance.WaitFadeCoroutine());
        SceneChanger.instance.Next(s_nextScenePath);
    }
}
