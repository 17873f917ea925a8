/*
 * Checks the nodes of the behaviour tree and the recorder of its steps. Leaves with a fixed list
 * of answers are put under composites, the tree is ticked a few times, and the shared log shows
 * which leaf had a turn and in what order. That order matters as much as the result, because a
 * node that is running must go on where it waited. The recorder is tested apart from the tree,
 * through the lines it writes to the log.
 */
namespace Kelvo.Tests.Skill;

using Xunit;

public sealed class BehaviourTreeTests
{
    private readonly List<string> m_log = [];

    [Fact]
    public void RunningChildIsNotPreemptedUntilItEnds()
    {
        // The answers are used up in order. First fails and second runs; then second alone goes on
        // and fails; then the selector starts over and first succeeds.
        var first = new Leaf("first", m_log, Status.Failure, Status.Success);
        var second = new Leaf("second", m_log, Status.Running, Status.Failure, Status.Running);
        var root = new RootNode(Composite(new SelectorNode(), first, second));

        Assert.Equal(Status.Running, root.Step());
        Assert.Equal(Status.Failure, root.Step()); // second went on and failed; first had no turn
        Assert.Equal(Status.Success, root.Step());
        Assert.Equal(["first:Failure", "second:Running", "second:Failure", "first:Success"], m_log);
    }

    [Fact]
    public void SequenceGoesOnWhereItWaited()
    {
        var sequence = Composite(new SequenceNode(),
            new Leaf("a", m_log, Status.Success), new Leaf("b", m_log, Status.Running, Status.Success), new Leaf("c", m_log, Status.Failure));
        var root = new RootNode(sequence);
        root.Tick();
        // The second step resumes at b, so a appears only once in the log, and c follows within
        // the same step.
        Assert.Equal(Status.Failure, root.Step());
        Assert.Equal(["a:Success", "b:Running", "b:Success", "c:Failure"], m_log);
    }

    [Fact]
    public void EmptyCompositesHaveAnAnswer()
    {
        // A sequence without children has none that could fail, and a selector has none that could
        // succeed.
        Assert.Equal(Status.Success, new SequenceNode().Tick());
        Assert.Equal(Status.Failure, new SelectorNode().Tick());
    }

    [Fact]
    public void ConditionIsOnlyAskedAtTheStart()
    {
        var holds = true;
        // The lambda reads the variable at each call, so the change below reaches the node. While
        // the child runs it is not asked; the fourth tick starts anew, asks, and fails without
        // touching the child.
        var node = new ConditionalNode(new Leaf("child", m_log, Status.Running, Status.Running, Status.Success), () => holds);
        Assert.Equal(Status.Running, node.Tick());
        holds = false;
        Assert.Equal(Status.Running, node.Tick());
        Assert.Equal(Status.Success, node.Tick());
        Assert.Equal(Status.Failure, node.Tick());
        Assert.Equal(3, m_log.Count);
    }

    /// <summary>
    /// In the first row the finished child rests while the other is ticked again. In the third, one
    /// success and one failure meet neither "All", so the node stays Running with nothing left to
    /// tick. In the last, the first success is enough and the second child never gets a turn.
    /// </summary>
    [Theory] // what a success and a running or failing neighbour lead to, and how often each was ticked in two steps
    [InlineData(ParallelNode.Policy.All, ParallelNode.Policy.One, Status.Running, false, Status.Running, 1, 2)]
    [InlineData(ParallelNode.Policy.All, ParallelNode.Policy.One, Status.Running, true, Status.Running, 2, 2)] // the tree's first node readies its children
    [InlineData(ParallelNode.Policy.All, ParallelNode.Policy.All, Status.Failure, false, Status.Running, 1, 1)]
    [InlineData(ParallelNode.Policy.One, ParallelNode.Policy.One, Status.Running, false, Status.Success, 1, 0)]
    public void ParallelWaitsForWhatItsPoliciesAsk(
        ParallelNode.Policy success, ParallelNode.Policy failure, Status neighbour, bool isFirstNode, Status expected, int firstTicks, int secondTicks)
    {
        var first = new Leaf("first", m_log, Status.Success, Status.Success);
        var second = new Leaf("second", m_log, neighbour, neighbour);
        BehaviourNode top = Composite(new ParallelNode(success, failure), first, second);
        // The two composites put the parallel node deeper in the tree, where its children are not
        // readied again for the second step.
        if (!isFirstNode)
            top = Composite(new SelectorNode(), Composite(new SequenceNode(), top));
        var root = new RootNode(top);

        root.Tick();
        Assert.Equal(expected, root.Step());
        Assert.Equal((firstTicks, secondTicks), (first.ticks, second.ticks));
    }

    [Fact]
    public void ParallelThatEndsAbortsWhatStillRuns()
    {
        var running = new Leaf("running", m_log, Status.Running);
        // The running leaf stands first so that it has begun before the other one's success ends
        // the node.
        Composite(new ParallelNode(ParallelNode.Policy.One, ParallelNode.Policy.One), running, new Leaf("done", m_log, Status.Success)).Tick();
        Assert.Equal(Status.Aborted, running.stauts);
        Assert.Equal("running terminated: Aborted", m_log[^1]);
    }

    [Fact]
    public void RecorderKeepsTheLastDifferentSteps()
    {
        using var session = Session.Begin();
        var lines = new List<string>();
        void Write(LogLevel level, string line) => lines.Add(line);
        // The event outlives the test, so the handler is taken off in the finally block even when
        // an assertion fails.
        Log.written += Write;
        try
        {
            var recorder = new Recorder();
            recorder.SetName("owl");
            // Runs one step more than the recorder holds: 0 to RecordMax. Step 0 must therefore
            // have dropped out.
            for (var step = 0; step <= Recorder.RecordMax; step++)
            {
                recorder.Clear();
                recorder.Add($"step {step};");
                recorder.Save();
            }
            recorder.Clear();
            recorder.Add($"step {Recorder.RecordMax};");
            // Were it kept, step 1 would be pushed out as well and the dump would not begin with
            // it.
            recorder.Save(); // the same as before: not kept again
            recorder.DumpQueue();
        }
        finally
        {
            Log.written -= Write;
        }
        var dump = Assert.Single(lines);
        Assert.DoesNotContain("step 0;", dump);
        Assert.StartsWith("----- Dump AI Log Queue -----\n\n----- owl tick start -----\nstep 1;\n\n", dump);
        // Splitting at a text that occurs n times gives n + 1 pieces, hence the 1 taken off.
        Assert.Equal(Recorder.RecordMax, dump.Split("tick start").Length - 1);
    }

    private static CompositeNode Composite(CompositeNode node, params BehaviourNode[] children)
    {
        // The order of the arguments becomes the order in which the children have their turns. The
        // node is returned so that calls can be nested.
        foreach (var child in children)
            node.AddChild(child);
        return node;
    }

    /// <summary>Answers with the given results, one a tick.</summary>
    private sealed class Leaf(string name, List<string> log, params Status[] results) : BehaviourNode
    {
        public int ticks { get; private set; }

        public override Status Update()
        {
            // ticks is both the count and the index of the next answer. One update more than there
            // are answers throws, so a superfluous tick does not go unnoticed.
            var result = results[ticks++];
            log.Add($"{name}:{result}");
            return result;
        }

        public override void OnTerminate(Status status)
        {
            // Only an abort is logged. Ordinary endings would add lines to the logs that the tests
            // compare as a whole.
            if (status == Status.Aborted)
                log.Add($"{name} terminated: {status}");
        }
    }
}
