namespace Engine;

/// <summary>How a movement runs from start to goal. Skill files and tables store the numbers, so they never change.</summary>
public enum EasingType
{
    notUsed = 0, linear = 1,
    easeOutQuad = 2, easeInQuad = 3, easeInOutQuad = 4,
    easeInCubic = 5, easeOutCubic = 6, easeInOutCubic = 7,
    easeInQuart = 8, easeOutQuart = 9, easeInOutQuart = 10,
    easeInQuint = 11, easeOutQuint = 12, easeInOutQuint = 13,
    easeInSine = 14, easeOutSine = 15, easeInOutSine = 16,
    easeInExpo = 17, easeOutExpo = 18, easeInOutExpo = 19,
    easeInCirc = 20, easeOutCirc = 21, easeInOutCirc = 22,
    easeInBounce = 23, easeOutBounce = 24, easeInOutBounce = 25,
    easeInBack = 26, easeOutBack = 27, easeInOutBack = 28,
    easeInElastic = 29, easeOutElastic = 30, easeInOutElastic = 31,
    easeSpring = 32, easeShake = 33, punch = 34, once = 35, clamp = 36, pingPong = 37, animationCurve = 38,
}

public static class Easing
{
    private const float OVERSHOOT = 1.70158f;

    /// <summary>The share of the way that is done after a share of the time; both run from 0 to 1. Kinds without a curve of their own are linear.</summary>
    public static float Evaluate(this EasingType type, float t) => type switch
    {
        EasingType.easeInQuad => Power(t, 2),
        EasingType.easeOutQuad => Out(t, 2),
        EasingType.easeInOutQuad => InOut(t, 2),
        EasingType.easeInCubic => Power(t, 3),
        EasingType.easeOutCubic => Out(t, 3),
        EasingType.easeInOutCubic => InOut(t, 3),
        EasingType.easeInQuart => Power(t, 4),
        EasingType.easeOutQuart => Out(t, 4),
        EasingType.easeInOutQuart => InOut(t, 4),
        EasingType.easeInQuint => Power(t, 5),
        EasingType.easeOutQuint => Out(t, 5),
        EasingType.easeInOutQuint => InOut(t, 5),
        EasingType.easeInSine => 1 - MathF.Cos(t * MathF.PI / 2),
        EasingType.easeOutSine => MathF.Sin(t * MathF.PI / 2),
        EasingType.easeInOutSine => (1 - MathF.Cos(t * MathF.PI)) / 2,
        EasingType.easeInExpo => InExpo(t),
        EasingType.easeOutExpo => 1 - InExpo(1 - t),
        EasingType.easeInOutExpo => Halves(t, InExpo),
        EasingType.easeInCirc => InCirc(t),
        EasingType.easeOutCirc => 1 - InCirc(1 - t),
        EasingType.easeInOutCirc => Halves(t, InCirc),
        EasingType.easeInBounce => 1 - OutBounce(1 - t),
        EasingType.easeOutBounce => OutBounce(t),
        EasingType.easeInOutBounce => Halves(t, static half => 1 - OutBounce(1 - half)),
        EasingType.easeInBack => InBack(t),
        EasingType.easeOutBack => 1 - InBack(1 - t),
        EasingType.easeInOutBack => Halves(t, InBack),
        EasingType.easeInElastic => 1 - OutElastic(1 - t),
        EasingType.easeOutElastic => OutElastic(t),
        EasingType.easeInOutElastic => Halves(t, static half => 1 - OutElastic(1 - half)),
        EasingType.easeSpring => Spring(t),
        // Both swing about the start and come back to it.
        EasingType.easeShake or EasingType.punch => t is <= 0 or >= 1 ? 0 : MathF.Pow(2, -10 * t) * MathF.Sin(t * MathF.Tau / 0.3f),
        _ => t,
    };

    private static float Power(float t, int exponent)
    {
        var result = t;
        for (var i = 1; i < exponent; i++)
            result *= t;
        return result;
    }

    private static float Out(float t, int exponent) => 1 - Power(1 - t, exponent);
    private static float InOut(float t, int exponent) => t < 0.5f ? Power(2 * t, exponent) / 2 : 1 - Power(2 - 2 * t, exponent) / 2;
    private static float Halves(float t, Func<float, float> easeIn) => t < 0.5f ? easeIn(2 * t) / 2 : 1 - easeIn(2 - 2 * t) / 2;
    private static float InExpo(float t) => t <= 0 ? 0 : MathF.Pow(2, 10 * (t - 1));
    private static float InCirc(float t) => 1 - MathF.Sqrt(MathF.Max(0, 1 - t * t));
    private static float InBack(float t) => t * t * ((OVERSHOOT + 1) * t - OVERSHOOT);
    private static float OutElastic(float t) => t is <= 0 or >= 1 ? t : MathF.Pow(2, -10 * t) * MathF.Sin((t - 0.075f) * MathF.Tau / 0.3f) + 1;

    private static float Spring(float t) =>
        (MathF.Sin(t * MathF.PI * (0.2f + 2.5f * t * t * t)) * MathF.Pow(1 - t, 2.2f) + t) * (1 + 1.2f * (1 - t));

    private static float OutBounce(float t)
    {
        const float HEIGHT = 7.5625f;
        const float WIDTH = 2.75f;
        return t switch
        {
            < 1 / WIDTH => HEIGHT * t * t,
            < 2 / WIDTH => HEIGHT * (t -= 1.5f / WIDTH) * t + 0.75f,
            < 2.5f / WIDTH => HEIGHT * (t -= 2.25f / WIDTH) * t + 0.9375f,
            _ => HEIGHT * (t -= 2.625f / WIDTH) * t + 0.984375f,
        };
    }
}
