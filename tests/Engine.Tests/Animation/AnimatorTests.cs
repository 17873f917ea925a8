/*
 * Checks how an animator changes states, counts their time and treats unknown ones. Each test gets
 * a new animator from Create, sets it going with Play or a trigger, and advances it with Step
 * before it reads GetState. The expected times rest on steps of 0.02 s, of which the first after a
 * change shows time zero.
 */
namespace Engine.Tests.Animation;

using Xunit;

public sealed class AnimatorTests : EngineFixture
{
    private static readonly int s_in = Crc32.Of("in");
    private static readonly int s_out = Crc32.Of("out");

    private sealed class Recorder : Motion
    {
        /// <summary>
        /// Starts below zero, so that a 0 proves that Apply was called with time zero.
        /// </summary>
        public float shown = -1;
        public override void Apply(Animator animator, float seconds) => shown = seconds;
    }

    private readonly Recorder m_motion = new() { length = 0.1f };

    private Animator Create()
    {
        var controller = new AnimatorController
        {
            name = "test",
            parameters = [new() { name = "go" }],
            layers =
            [
                new()
                {
                    // The first state is the default, to which a switched-off animator returns. No
                    // transition leads out of "out", so its time can run past the end.
                    states =
                    [
                        new() { name = "idle", length = 1, isLooping = true, transitions = [new() { to = "in", conditions = [new() { parameter = "go" }] }] },
                        new() { name = "in", motion = m_motion, transitions = [new() { to = "idle", atEnd = true }] },
                        new() { name = "out", length = 0.1f },
                    ],
                },
            ],
        };
        var animator = new SceneObject("animated").Add<Animator>();
        animator.controller = controller;
        return animator;
    }

    [Fact]
    public void PlaySwitchesAtOnceAndDoesNotRestartWhatIsCurrent()
    {
        var animator = Create();
        animator.Play(s_out);
        Assert.Equal(s_out, animator.GetState().shortNameHash);
        Step(4);
        // Without a time, playing the current state changes nothing: four steps show 0, 0.02, 0.04
        // and 0.06 s, and 0.06 / 0.1 = 0.6.
        animator.Play(s_out);
        Assert.Equal(0.6f, animator.GetState().normalizedTime, 2);
        animator.Play(s_out, 0, 0);
        Assert.Equal(0, animator.GetState().normalizedTime);
        animator.Play(0);
        Step(20);
        Assert.True(animator.GetState().normalizedTime > 1.5f);
    }

    [Fact]
    public void TriggerLeadsOnceAndTheEndIsSeenBeforeTheNextState()
    {
        var animator = Create();
        animator.SetTrigger(Crc32.Of("go"));
        Step();
        Assert.Equal(s_in, animator.GetState().shortNameHash);
        Assert.Equal(0, m_motion.shown);
        // Five steps are just the 0.1 s of the motion. The transition waits one step more, so that
        // a reader can see the 1.
        Step(5);
        Assert.Equal(1, animator.GetState().normalizedTime, 3);
        Assert.Equal(s_in, animator.GetState().shortNameHash);
        Step();
        Assert.Equal(Crc32.Of("idle"), animator.GetState().shortNameHash);
        Step(5);
        Assert.Equal(Crc32.Of("idle"), animator.GetState().shortNameHash);
    }

    [Fact]
    public void MissingStateEndsByItselfAndIsReportedOnce()
    {
        var animator = Create();
        animator.Play(12345);
        // Another state must come between, or the second request would be for the current state
        // and prove nothing about repeated reports.
        animator.Play(s_out);
        animator.Play(12345);
        Assert.Single(complaints);
        Step(11);
        Assert.Equal(12345, animator.GetState().shortNameHash);
        Assert.True(animator.GetState().normalizedTime >= 1);
    }

    [Fact]
    public void SwitchingOffAndOnReturnsToTheDefaultState()
    {
        var animator = Create();
        animator.Play(s_out);
        animator.sceneObject.SetActive(false);
        animator.Play(s_in);
        animator.sceneObject.SetActive(true);
        Assert.Equal(Crc32.Of("idle"), animator.GetState().shortNameHash);
    }

    /// <summary>
    /// The hash is a signed int, hence the negative number. A changed hash would leave stored
    /// numbers without a state.
    /// </summary>
    [Theory]
    [InlineData("Start", 1589148299)]
    [InlineData("Stop", 426031496)]
    [InlineData("button_general_press", 780122707)]
    [InlineData("button_general_return", -528528458)]
    public void StatesAreCalledByTheNumbersThatContentUses(string name, int id) => Assert.Equal(id, Crc32.Of(name));
}
