namespace Kelvo.Fade;

/// <summary>What covers the screen and uncovers it again.</summary>
public interface IFade
{
    void Initialize();
    void RequestOut(Color start, Color end, float time);
    void RequestIn(float time);

    /// <summary>The screen is covered, or so far uncovered that nobody waits for the rest.</summary>
    bool IsFinished();

    /// <summary>Nothing of it is to be seen any more.</summary>
    bool isGone => IsFinished();

    SceneObject sceneObject { get; }
}
