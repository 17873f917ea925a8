namespace Kelvo.Fade;

/// <summary>What covers the screen and uncovers it again.</summary>
public interface IFade
{
    void Initialize();
    void RequestOut(Color start, Color end, float time);
    void RequestIn(float time);

    /// <summary>Nothing moves at present.</summary>
    bool IsFinished();

    SceneObject sceneObject { get; }
}
