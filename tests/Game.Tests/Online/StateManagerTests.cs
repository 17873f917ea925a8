/*
 * Runs a machine of two probe states and checks the order in which they start and end, the result
 * of the machine and the last state it was in. Each Probe writes its start and end into the static
 * s_calls and picks its next key by whether it succeeded. The list is shared between the rows of
 * the theory, so the test empties it before the machine is built.
 */
namespace Kelvo.Tests.Core;

using Xunit;

public sealed class StateManagerTests
{
    private static readonly List<string> s_calls = [];

    private sealed class Probe : StateBase
    {
        public bool succeeds = true;

        protected override async Flow OnStartState()
        {
            s_calls.Add($"{name} starts");
            await Step.nextFrame;
            m_StateSucceed = succeeds;
            ChangeState(GetNextStateKey(succeeds));
        }

        protected override async Flow OnEndState()
        {
            s_calls.Add($"{name} ends");
        }
    }

    [Theory]
    [InlineData(true, "a starts, a ends, b starts, b ends, True")]
    [InlineData(false, "a starts, a ends, False")] // the failed state leads to a key that nobody has registered
    public void StatesFollowTheirOutcomes(bool succeeds, string expected)
    {
        using var session = Session.Begin();
        s_calls.Clear();
        var manager = new SceneObject("machine").Add<StateManager>();
        var (a, b) = (new SceneObject("a").Add<Probe>(), new SceneObject("b").Add<Probe>());
        a.succeeds = succeeds;
        a.RegisterStateChangeFunction(static succeeded => succeeded ? "B" : "nowhere");
        b.sceneObject.SetActive(false);
        manager.RegisterState(new("A", a));
        manager.RegisterState(new("B", b));

        var machine = manager.StartStateMachine("A");
        StepRunner.Start(machine);
        // Each state waits a frame before it changes, so the machine needs several steps; it has
        // to be through within these 20.
        for (var i = 0; i < 20; i++)
            GameLoop.Step(0.02f);

        Assert.Equal(expected, string.Join(", ", [.. s_calls, $"{machine.result}"]));
        Assert.False(a.sceneObject.isActive);
        Assert.Equal(succeeds ? "B" : "A", manager.GetLastState());
    }
}
