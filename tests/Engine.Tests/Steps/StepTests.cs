namespace Engine.Tests.Steps;

using Xunit;

public sealed class StepTests : EngineFixture
{
    private readonly List<string> m_calls = [];

    private sealed class Owner : Component;

    [Fact]
    public void NestedSequenceLetsItsCallerGoOnInTheSameFrame()
    {
        StepRunner.Start(Outer());
        m_calls.Add("returned");
        Step();
        Assert.Equal(["outer", "empty", "inner", "returned", "inner end", "outer end 7"], m_calls);

        IEnumerator<Step?> Outer()
        {
            m_calls.Add("outer");
            yield return Engine.Step.Run(Empty());
            yield return Engine.Step.Run(Inner(), out var inner);
            m_calls.Add($"outer end {inner.result}");
        }

        IEnumerator<Step?> Empty()
        {
            m_calls.Add("empty");
            yield break;
        }

        IEnumerator<Step?> Inner()
        {
            m_calls.Add("inner");
            yield return null;
            m_calls.Add("inner end");
            yield return Engine.Step.Result(7);
        }
    }

    [Fact]
    public void CancellingUndoesInnermostFirst()
    {
        var sequence = StepRunner.Start(Outer());
        sequence.Dispose();
        Step(2);
        Assert.Equal(["undo inner", "undo outer"], m_calls);

        IEnumerator<Step?> Outer()
        {
            try { yield return Engine.Step.Run(Inner()); }
            finally { m_calls.Add("undo outer"); }
        }

        IEnumerator<Step?> Inner()
        {
            try { yield return Engine.Step.Seconds(10); }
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
        Assert.Equal(expectedSteps, steps);
        owner.sceneObject.SetActive(true);
        EngineObject.Destroy(owner.sceneObject);
        Step(3);
        Assert.True(sequence.isDone);
        Assert.False(sequence.isCompleted);

        IEnumerator<Step?> Count()
        {
            while (true)
            {
                steps++;
                yield return null;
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

        IEnumerator<Step?> Hide()
        {
            try
            {
                yield return null;
                self!.Dispose();
                m_calls.Add("after");
                yield return null;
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

        IEnumerator<Step?> Caller()
        {
            yield return Engine.Step.Try(Fail(), out var attempt);
            m_calls.Add(attempt.error!.Message);
            yield return Engine.Step.Run(Fail());
            m_calls.Add("never");
        }

        IEnumerator<Step?> Fail()
        {
            if (m_calls.Count > 0)
                throw new InvalidOperationException("unguarded StepTests.Fail");
            try
            {
                yield return Engine.Step.Run(Deeper());
            }
            finally { m_calls.Add("undone"); }
        }

        static IEnumerator<Step?> Deeper() => throw new InvalidOperationException("full");
    }

    [Fact]
    public void LoopThatNeverWaitsIsStoppedAndNamed()
    {
        Assert.True(StepRunner.Start(Spin()).isDone);
        Assert.Contains("StepTests.Spin", Assert.Single(complaints));

        static IEnumerator<Step?> Spin()
        {
            while (true)
                yield return Engine.Step.Until(static () => true);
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
        Assert.Equal(new() { ["until"] = 0, ["until next"] = 1, ["0 s"] = 1, ["real"] = 5, ["0.1 s"] = 10 }, frames);

        void Note(string name, Step wait)
        {
            StepRunner.Start(Wait());

            IEnumerator<Step?> Wait()
            {
                yield return wait;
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
        Assert.True(sequence.isCompleted);

        IEnumerator<Step?> Both()
        {
            yield return Engine.Step.All(After("a", 1), After("b", 0), After("c", 2));
        }

        IEnumerator<Step?> After(string name, int frames)
        {
            for (var i = 0; i < frames; i++)
                yield return null;
            m_calls.Add(name);
        }
    }
}
