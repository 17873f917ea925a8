namespace Content.Sound;

/// <summary>The echo of a small wooden room: combs that ring side by side, blurred by all-pass filters.</summary>
internal static class Room
{
    private static readonly int[] s_combs = [1116, 1188, 1277, 1356, 1422, 1491, 1557, 1617];
    private static readonly int[] s_blurs = [556, 441, 341, 225];
    private const int OTHER_EAR = 23;
    private const float DAMPING = .35f, BLUR = .5f;

    /// <param name="size">From 0, a cupboard, to 1, a cave.</param>
    public static Recording Answer(float[] sound, float size)
    {
        float[] left = [], right = [];
        Parallel.Invoke(() => left = Hear(sound, size, 0), () => right = Hear(sound, size, OTHER_EAR));
        return new(left, right);
    }

    private static float[] Hear(float[] sound, float size, int shift)
    {
        var feedback = .7f + .28f * size;
        var answer = new float[sound.Length];
        foreach (var length in s_combs)
        {
            var line = new float[length + shift];
            var (at, soft) = (0, 0f);
            for (var i = 0; i < sound.Length; i++)
            {
                var value = line[at];
                answer[i] += value;
                soft = value * (1 - DAMPING) + soft * DAMPING;
                line[at] = sound[i] * .03f + soft * feedback;
                at = at + 1 == line.Length ? 0 : at + 1;
            }
        }
        foreach (var length in s_blurs)
        {
            var line = new float[length + shift];
            var at = 0;
            for (var i = 0; i < answer.Length; i++)
            {
                var value = line[at];
                line[at] = answer[i] + value * BLUR;
                answer[i] = value - answer[i];
                at = at + 1 == line.Length ? 0 : at + 1;
            }
        }
        return answer;
    }
}
