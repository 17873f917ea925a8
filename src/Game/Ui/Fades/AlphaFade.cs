/*
 * Colours the image on the first child through one tween at a time; Initialize has to find that
 * image before a fade is requested.
 */
namespace Kelvo.Fade;

/// <summary>Covers the screen with a colour.</summary>
public sealed class AlphaFade : Component, IFade
{
    public static readonly Color OUT_START_WHITE = new(1, 1, 1, 0);
    public static readonly Color OUT_END_WHITE = new(1, 1, 1, 1);
    public static readonly Color OUT_START_BLACK = new(0, 0, 0, 0);
    public static readonly Color OUT_END_BLACK = new(0, 0, 0, 1);
    public const float DefaultTime = 0.7f;

    private Image m_image;
    private Tween? m_tween;

    public void Initialize() => m_image = transform.Child(0).sceneObject.Get<Image>();

    public void RequestOut(Color start, Color end, float time)
    {
        m_image.color = start;
        Begin(0, 1, time, progress => m_image.color = Color.Lerp(start, end, progress));
    }

    /// <summary>
    /// Starts from the alpha reached so far: a fade out turned back at 0.4 runs from 0.4 to 0
    /// without a jump.
    /// </summary>
    public void RequestIn(float time) => Begin(m_image.color.a, 0, time, alpha => m_image.color = m_image.color.WithAlpha(alpha));

    /// <summary>
    /// Also true before the first request, while there is no tween.
    /// </summary>
    public bool IsFinished() => m_tween is not { isRunning: true };

    private void Begin(float from, float to, float time, Action<float> step)
    {
        // Without this, an unfinished tween would go on writing the colour against the new one.
        m_tween?.Cancel();
        m_tween = Tweens.Value(this, from, to, time, step, isUnscaled: true);
    }
}
