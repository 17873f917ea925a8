/*
 * Compares by hash, as Animator does at run time, and turns names that lead nowhere into content
 * faults. Parameters are gathered per controller but states per layer, since a transition only
 * finds states of its own layer.
 */
namespace Engine;

internal static class AnimatorControllerCheck
{
    /// <summary>What a controller calls for by name has to be in it.</summary>
    [ContentCheck]
    private static void AnimatorFits(IReadOnlyList<AnimatorController> controllers, ContentFaults faults)
    {
        foreach (var controller in controllers)
        {
            var parameters = controller.parameters.Select(static parameter => parameter.hash).ToHashSet();
            foreach (var layer in controller.layers)
            {
                var states = new Dictionary<int, AnimatorState>();
                foreach (var state in layer.states)
                {
                    // AnimatorLayer.Find builds a dictionary from the same hashes, which throws on
                    // a duplicate.
                    if (!states.TryAdd(state.hash, state))
                        faults.Add(state, $"Layer '{layer.name}' has two states with the id of '{state.name}'. Rename one or give it another id.");
                    // An unknown parameter reads as 0, and speed times 0 would stop the state's
                    // time. A parameter with its own id matches only if that id equals the CRC-32
                    // of the name.
                    if (state.speedParameter != "" && !parameters.Contains(Crc32.Of(state.speedParameter)))
                        faults.Add(state, $"The speed of '{state.name}' hangs on '{state.speedParameter}', which is no parameter of this controller. Add it there.");
                }
                foreach (var transition in layer.anyState.Concat(layer.states.SelectMany(static state => state.transitions)))
                {
                    // Animator would enter a missing state without a warning, as 0.2 seconds
                    // without motion.
                    if (!states.ContainsKey(transition.toHash))
                        faults.Add(transition, $"Layer '{layer.name}' has no state '{transition.to}'. It has {string.Join(", ", layer.states.Select(static state => state.name))}.");
                    // Read as 0, an unknown parameter would let IsNotSet hold at once and IsSet
                    // never.
                    foreach (var condition in transition.conditions)
                        if (!parameters.Contains(condition.hash))
                            faults.Add(condition, $"'{condition.parameter}' is no parameter of this controller. It has {string.Join(", ", controller.parameters.Select(static parameter => parameter.name))}.");
                }
            }
        }
    }
}
