namespace Kelvo.UI;

internal static class GrowthFlash
{
    /// <summary>Switches an effect on and plays one of its states to the end.</summary>
    public static async Flow Flash(this Animator effect, int state, EventID sound)
    {
        sound.Post();
        effect.sceneObject.SetActive(true);
        effect.Play(state);
        await Step.UntilNextFrame(() => effect.IsFinished(0, state));
    }
}
