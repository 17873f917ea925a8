namespace Engine.Tests.Objects;

using System.Numerics;
using R3;
using Xunit;

public sealed class FrameTests : EngineFixture
{
    private static readonly List<string> s_calls = [];

    public FrameTests() => s_calls.Clear();

    private sealed class Probe : Component
    {
        [Authored] public string m_label = "";
        [Authored] public Component? m_friend;
        [Authored] public int[] m_numbers = [];

        protected override void OnCreated() => Note("created");
        protected override void OnEnabled() => Note("enabled");
        protected override void OnStart() => Note("start");
        protected override void OnUpdate() => Note("update");
        protected override void OnLateUpdate() => Note("late");
        protected override void OnDisabled() => Note("disabled");
        protected override void OnDestroyed() => Note("destroyed");
        private void Note(string hook) => s_calls.Add(m_label + hook);
    }

    [Fact]
    public void PhasesOfAFrameComeInOrder()
    {
        var owner = new SceneObject("owner").Add<Probe>();
        Observable.EveryUpdate().Subscribe(_ => s_calls.Add("stream")).AddTo(owner);
        Observable.EveryUpdate(Frames.lateUpdate).Subscribe(_ => s_calls.Add("late stream")).AddTo(owner);
        Observable.Timer(TimeSpan.Zero).Subscribe(_ => s_calls.Add("timer")).AddTo(owner);
        owner.Run(Sequence());
        Tweens.Value(owner, 0, 1, 1, _ => s_calls.Add("tween"));
        Step();
        Assert.Equal(["created", "enabled", "first step", "start", "update", "stream", "timer", "next step", "tween", "late", "late stream"], s_calls);

        static async Flow Sequence()
        {
            s_calls.Add("first step");
            await Engine.Step.nextFrame;
            s_calls.Add("next step");
        }
    }

    [Fact]
    public void NothingReachesAComponentBeforeItsStart()
    {
        var first = new SceneObject("first").Add<Probe>();
        first.Run(CreateAnother());
        Step();
        s_calls.Clear();
        Step();
        Assert.Equal(["update", "2.created", "2.enabled", "late"], s_calls);
        s_calls.Clear();
        Step();
        Assert.Equal(["2.start", "update", "2.update", "late", "2.late"], s_calls);

        static async Flow CreateAnother()
        {
            await Engine.Step.nextFrame;
            await Engine.Step.nextFrame;
            new SceneObject("second").Add<Probe>().m_label = "2.";
            s_calls[^2] = "2." + s_calls[^2];
            s_calls[^1] = "2." + s_calls[^1];
        }
    }

    [Fact]
    public void SleepingObjectIsCreatedAtItsFirstActivation()
    {
        var sleeper = new SceneObject("sleeper");
        sleeper.SetActive(false);
        sleeper.Add<Probe>();
        Step();
        Assert.Empty(s_calls);
        sleeper.SetActive(true);
        Step();
        Assert.Equal(["created", "enabled", "start", "update", "late"], s_calls);
    }

    [Fact]
    public void DestructionWaitsForTheEndOfTheFrame()
    {
        var parent = new SceneObject("parent");
        var child = new SceneObject("child", parent.transform);
        var probe = child.Add<Probe>();
        var disposed = false;
        probe.Own(Disposable.Create(() => disposed = true));
        Step();
        s_calls.Clear();
        EngineObject.Destroy(child);
        Assert.Equal(1, parent.transform.childCount);
        Assert.True(child.IsAlive() && probe.IsAlive());
        Step();
        Assert.Equal(0, parent.transform.childCount);
        Assert.False(child.IsAlive() || probe.IsAlive());
        Assert.True(disposed);
        Assert.Equal(["update", "late", "disabled", "destroyed"], s_calls);
    }

    /// <summary>Tidies up in its last moment.</summary>
    private sealed class Last : Component
    {
        public Action<Last> does = static _ => { };
        protected override void OnDestroyed() => does(this);
    }

    [Fact] // Pools take back what they have lent to somebody who goes; left half dead, it would keep its scene from ever ending.
    public void WhatACleanUpTakesAwayLivesOn()
    {
        var dying = new SceneObject("dying");
        var owner = new SceneObject("owner", dying.transform).Add<Last>();
        var lent = new SceneObject("lent", dying.transform);
        owner.does = _ => lent.transform.SetParent(null);
        Step();
        EngineObject.Destroy(dying);
        Step();
        Assert.True(lent.IsAlive() && lent.isActiveInHierarchy);
        Assert.Same(lent.transform, Assert.Single(Scenes.AllRoots()));
    }

    [Fact]
    public void FlowOfALastMomentEndsWithItsComponent()
    {
        var last = new SceneObject("last").Add<Last>();
        StepSequence? flow = null;
        last.does = self => flow = self.Run(Wait());
        Step();
        EngineObject.Destroy(last.sceneObject);
        Step();
        Assert.True(flow!.isDone);

        static async Flow Wait() => await Engine.Step.Seconds(10);
    }

    [Fact]
    public void WhatIsDestroyedBeforeItStartsNeverStarts()
    {
        EngineObject.Destroy(new SceneObject("brief").Add<Probe>().sceneObject);
        Step(2);
        Assert.Equal(["created", "enabled", "disabled", "destroyed"], s_calls);
    }

    [Fact]
    public void CopyPointsIntoItselfAndSharesNothingThatChanges()
    {
        var root = SceneObject.CreatePrototype("root", new Transform(), null);
        var child = SceneObject.CreatePrototype("child", new Transform(), root);
        child.transform.localPosition = new(1, 2, 3);
        var (one, other) = (root.Add<Probe>(), child.Add<Probe>());
        one.m_friend = other;
        other.m_friend = one;
        one.m_numbers = [1, 2];
        var outsider = new SceneObject("outsider").Add<Probe>();
        var second = root.Add<Probe>();
        second.m_friend = outsider;
        Assert.Equal(2, s_calls.Count);

        var copy = SceneObject.Copy(new Template(root));
        var copied = copy.Get<Probe>();
        copied.m_numbers[0] = 9;
        Assert.Equal("root(Clone)", copy.name);
        Assert.Same(copy.transform.Child(0).sceneObject.Get<Probe>(), copied.m_friend);
        Assert.Same(copied, ((Probe)copied.m_friend!).m_friend);
        Assert.Same(outsider, ((Probe)copy.components[1]).m_friend);
        Assert.Equal(1, one.m_numbers[0]);
        Assert.Equal(new Vector3(1, 2, 3), copy.transform.Child(0).position);
    }

    [Fact]
    public void SceneIsCreatedWholeBeforeAnythingStarts()
    {
        var prototypes = new[] { "a.", "b." }.Select(static label =>
        {
            var prototype = SceneObject.CreatePrototype(label, new Transform(), null);
            prototype.Add<Probe>().m_label = label;
            return prototype;
        }).ToArray();
        Scenes.Register(new SceneAsset("Scene/Test", prototypes));
        Scenes.wasLoaded.Subscribe(static _ => s_calls.Add("loaded"));
        Scenes.wasUnloaded.Subscribe(static _ => s_calls.Add("unloaded"));
        var load = Scenes.LoadAsync("Scene/Test", isAllowed: false)!;
        Step(3);
        Assert.True(load.isReady);
        Assert.Empty(s_calls);
        load.isAllowed = true;
        Step();
        Assert.Equal(["a.created", "b.created", "a.enabled", "b.enabled", "loaded", "a.start", "b.start"], s_calls[..7]);

        Scenes.Keep(load.scene.roots[0].sceneObject);
        s_calls.Clear();
        Scenes.UnloadAsync(load.scene);
        Step();
        Assert.Equal(["b.disabled", "b.destroyed", "unloaded"], s_calls[^3..]);
        Assert.Equal("DontDestroyOnLoad", Scenes.AllRoots().Single().sceneObject.scene!.name);
    }

    [Fact]
    public void FaultInOneHookStopsNobodyElse()
    {
        new SceneObject("broken").Add<Broken>();
        new SceneObject("sound").Add<Probe>();
        Step();
        Assert.Contains("update", s_calls);
        Assert.Contains("Broken of 'broken'", Assert.Single(complaints));
    }

    private sealed class Broken : Component
    {
        protected override void OnUpdate() => throw new InvalidOperationException("broken");
    }

    [Fact]
    public void TimeStandsStillWhileFramesGoOn()
    {
        var owner = new SceneObject("owner").Add<Probe>();
        var (scaled, unscaled) = (0f, 0f);
        Tweens.Value(owner, 0, 1, 0.1f, value => scaled = value);
        Tweens.Value(owner, 0, 1, 0.1f, value => unscaled = value, isUnscaled: true);
        Time.scale = 0;
        Step(10);
        Assert.Equal(0, scaled);
        Assert.Equal(1, unscaled);
        Assert.Equal(10, s_calls.Count(static call => call == "update"));
    }

    [Theory]
    [InlineData(0, 90, 0)]
    [InlineData(30, 200, 10)]
    [InlineData(350, 0, 0)]
    public void TurnsGoToAnglesAndBack(float x, float y, float z)
    {
        var turn = Rotations.Euler(x, y, z);
        var angles = turn.ToEuler();
        Assert.Equal(1, MathF.Abs(Quaternion.Dot(turn, Rotations.Euler(angles))), 4);
        if (y == 90)
            Assert.True(Vector3.Distance(Vector3.UnitX, Vector3.Transform(Vector3.UnitZ, turn)) < 1e-5f);
    }
}
