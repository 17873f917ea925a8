/*
 * Checks how StepRunner runs flows: when they go on, in which order they are undone, and where
 * their errors land. A test starts a flow, moves the frames on with Step where it needs to, and
 * compares what the flow left in m_calls, a counter or a table. Start runs a flow at once up to
 * its first real wait, so expected lists mix entries from before and after the first Step. Errors
 * that no flow catches are looked for in complaints.
 */
namespace Engine.Tests.Steps;

using Xunit;

public sealed class StepTests : EngineFixture
{
    /// <summary>
    /// xUnit builds a new instance for each test case, so the list begins empty; some flows below
    /// branch on its count.
    /// </summary>
    private readonly List<string> m_calls = [];

    private sealed class Owner : Component;

    [Fact]
    public void NestedSequenceLetsItsCallerGoOnInTheSameFrame()
    {
        StepRunner.Start(Outer());
        m_calls.Add("returned");
        Step();
        // "returned" follows "inner" because Start comes back at the nextFrame in Inner. The
        // single Step then brings both "inner end" and "outer end 7", so a caller doesn't lose a
        // frame when the flow it awaits ends.
        Assert.Equal(["outer", "empty", "inner", "returned", "inner end", "outer end 7"], m_calls);

        async Flow Outer()
        {
            m_calls.Add("outer");
            await Empty();
            m_calls.Add($"outer end {await Inner()}");
        }

        async Flow Empty() => m_calls.Add("empty");

        async Flow<int> Inner()
        {
            m_calls.Add("inner");
            await Engine.Step.nextFrame;
            m_calls.Add("inner end");
            return 7;
        }
    }

    [Fact]
    public void CancellingUndoesInnermostFirst()
    {
        var sequence = StepRunner.Start(Outer());
        sequence.Dispose();
        // Two steps can't use up the wait of 10 s, so the finally blocks run because of Dispose
        // and not because the wait is over.
        Step(2);
        Assert.Equal(["undo inner", "undo outer"], m_calls);

        async Flow Outer()
        {
            try { await Inner(); }
            finally { m_calls.Add("undo outer"); }
        }

        async Flow Inner()
        {
            try { await Engine.Step.Seconds(10); }
            finally { m_calls.Add("undo inner"); }
        }
    }

    [Theory]
    [InlineData(false, 3)]
    [InlineData(true, 1)]
    public void OnlyTheSecondFormEndsWhenItsObjectIsSwitchedOff(bool whileActive, int expectedSteps)
    {
        var owner = new SceneObject("owner").Add<Owner>();
        var steps = 0;
        var sequence = whileActive ? owner.RunWhileActive(Count()) : owner.Run(Count());
        owner.sceneObject.SetActive(false);
        Step(2);
        // Count reaches 1 during the start itself. Run goes on while the owner is off, 1 + 2 = 3;
        // RunWhileActive ends, and the count stays at 1.
        Assert.Equal(expectedSteps, steps);
        owner.sceneObject.SetActive(true);
        EngineObject.Destroy(owner.sceneObject);
        Step(3);
        Assert.True(sequence.isDone);
        // Count has no way out of its loop, so destroying the owner must leave either form done
        // but not completed.
        Assert.False(sequence.isCompleted);

        async Flow Count()
        {
            while (true)
            {
                steps++;
                await Engine.Step.nextFrame;
            }
        }
    }

    [Fact]
    public void SequenceThatEndsItselfIsUndoneOnceWhenItsStepReturns()
    {
        StepSequence? self = null;
        self = StepRunner.Start(Hide());
        Step(3);
        Assert.Equal(["after", "undo"], m_calls);

        async Flow Hide()
        {
            try
            {
                // This wait lets Start return and fill self before the next line uses it; without
                // it, self would still be null.
                await Engine.Step.nextFrame;
                self!.Dispose();
                m_calls.Add("after");
                // Dispose doesn't cut off the code that is running: "after" is still written, and
                // the flow is undone at this wait.
                await Engine.Step.nextFrame;
                m_calls.Add("never");
            }
            finally { m_calls.Add("undo"); }
        }
    }

    [Fact]
    public void GuardedErrorGoesToTheCallerOthersToTheLog()
    {
        StepRunner.Start(Caller());
        Assert.Equal(["undone", "full"], m_calls);
        Assert.Contains("StepTests.Fail", Assert.Single(complaints));

        async Flow Caller()
        {
            m_calls.Add((await Engine.Step.Try(Fail()))!.Message);
            await Fail();
            m_calls.Add("never");
        }

        async Flow Fail()
        {
            // The second call finds "undone" and "full" in the list and throws outside Try, so the
            // error ends Caller and goes to the log.
            if (m_calls.Count > 0)
                throw new InvalidOperationException("unguarded StepTests.Fail");
            try
            {
                await Deeper();
            }
            finally { m_calls.Add("undone"); }
        }

        // Without async this throws while it is being called, before there is a Flow to await. The
        // finally in Fail has to run in that case too.
        static Flow Deeper() => throw new InvalidOperationException("full");
    }

    [Fact]
    public void ErrorReachesTheOutermostFlowWithinItsStep()
    {
        var (undone, failed) = (0L, 0L);
        StepRunner.failed += Note;
        StepRunner.Start(Outer());
        // The event is static and would keep the handler after the test. It can be taken off here
        // because the error arrives before Start returns.
        StepRunner.failed -= Note;
        // The check for undone > 0 proves that the finally ran; two untouched zeros would be equal
        // as well.
        Assert.Equal((undone, true), (failed, undone > 0));

        void Note() => failed = StepRunner.step;

        async Flow Outer() => await Inner();

        async Flow Inner()
        {
            try
            {
                await Engine.Step.Until(static () => true);
                throw new InvalidOperationException("on purpose");
            }
            finally { undone = StepRunner.step; }
        }
    }

    [Fact]
    public void CallerMayCatchAnErrorButNotItsOwnEnd()
    {
        var sequence = StepRunner.Start(Caller());
        Assert.Equal(["late"], m_calls);
        Assert.Empty(complaints);
        sequence.Dispose();
        Step(2);
        Assert.Equal(["late", "A flow has been ended early."], m_calls);
        Assert.Contains("can't wait any more", Assert.Single(complaints));

        async Flow Caller()
        {
            while (true)
                try
                {
                    // Only the first pass fails. Once "late" is noted, the loop rests at
                    // nextFrame, and there Dispose reaches it as an exception with the second
                    // message.
                    if (m_calls.Count == 0)
                        await Fail();
                    await Engine.Step.nextFrame;
                }
                catch (Exception error)
                {
                    m_calls.Add(error.Message);
                }
        }

        async Flow Fail()
        {
            await Engine.Step.Until(static () => true);
            throw new InvalidOperationException("late");
        }
    }

    [Fact]
    public void LoopThatNeverWaitsIsStoppedAndNamed()
    {
        Assert.True(StepRunner.Start(Spin()).isDone);
        Assert.Contains("StepTests.Spin", Assert.Single(complaints));

        static async Flow Spin()
        {
            // A condition that is already true takes no frame, so this loop would hold Start
            // forever if the runner didn't end it.
            while (true)
                await Engine.Step.Until(static () => true);
        }
    }

    [Fact]
    public void WaitsCountAsTold()
    {
        var frames = new Dictionary<string, int>();
        Note("until", Engine.Step.Until(static () => true));
        Note("until next", Engine.Step.UntilNextFrame(static () => true));
        Note("0 s", Engine.Step.Seconds(0));
        Note("0.1 s", Engine.Step.Seconds(0.1f));
        Note("real", Engine.Step.RealSeconds(0.1f));
        Time.scale = 0.5f;
        Step(12);
        // The scale changes after the waits have started and still counts: 0.1 s of game time
        // takes 10 frames at half speed, twice the 5 of real time. Twelve steps cover the longest
        // wait.
        Assert.Equal(new() { ["until"] = 0, ["until next"] = 1, ["0 s"] = 1, ["real"] = 5, ["0.1 s"] = 10 }, frames);

        void Note(string name, Step wait)
        {
            StepRunner.Start(Wait());

            async Flow Wait()
            {
                await wait;
                frames[name] = Time.frame;
            }
        }
    }

    [Fact]
    public void SequencesSideBySideBelongToTheirCaller()
    {
        var sequence = StepRunner.Start(Both());
        Step();
        Assert.Equal(["b", "a"], m_calls);
        Step();
        // "b" ends during Start, "a" in the first step and "c" in the second; Both completes in
        // the same step as its slowest part.
        Assert.True(sequence.isCompleted);

        async Flow Both()
        {
            await Engine.Step.All(After("a", 1), After("b", 0), After("c", 2));
        }

        async Flow After(string name, int frames)
        {
            for (var i = 0; i < frames; i++)
                await Engine.Step.nextFrame;
            m_calls.Add(name);
        }
    }
}
