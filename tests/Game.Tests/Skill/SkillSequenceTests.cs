/*
 * Runs skills in an Arena and checks when their commands begin, end and start over. The static
 * Skill helper packs timed commands into the first sequence of a SkillFile, Arena.Use starts that
 * file for a user, and Run moves the clock on while the tests watch events or the scene.
 * Subscriptions come before the clock moves, so that no event is missed. A life of -1 sets no
 * fixed length: the command is over when its own work is.
 */
namespace Kelvo.Battle.Skill;

using Xunit;

/// <summary>How a skill runs, command by command.</summary>
public sealed class SkillSequenceTests
{
    private readonly Arena m_arena = new();

    [Fact]
    public void StonesRepeatTheWholeSkill()
    {
        // A loop number of 2 means two repeats after the first pass, so three passes are expected,
        // with the root IDs 0, 256 and 512.
        var user = m_arena.Add(Side.Self, default, stones: static result => result.passivePotentialParameter.skillLoopNum = 2);
        var file = Skill(
            (0, 0.1f, new SkillCommandData_CreateSkillObject_Onetime { colliderVolume = new SphereColliderVolume { radius = 1 } }),
            (0, -1, new SkillCommandData_NotifyMoveEnable()));
        var (ends, frees, passes) = (0, 0, new HashSet<int>());
        var sequence = m_arena.Use(user, file);
        sequence.OnSkillFinished.Subscribe(_ => ends++);
        // The set is filled only after Run returns, so in the frame in which the third pass starts
        // it still holds two IDs. A smaller count here means that moving was allowed too early.
        sequence.onMoveEnabled.Subscribe(_ =>
        {
            frees++;
            // Not before the last pass: the next one would catch up with its user.
            Assert.Equal(2, passes.Count);
        });
        for (var frame = 0; frame < 60; frame++)
        {
            m_arena.Run(Arena.FRAME);
            passes.UnionWith(SkillObjectManager.instance.running.Select(static running => running.description.rootID));
        }
        Assert.Equal((1, 1), (ends, frees));
        Assert.Equal([0, 256, 512], passes.Order());
    }

    /// <summary>
    /// With a life of 0.5 the end is due at 0.2 + 0.5 = 0.7; the tolerance of three frames takes in
    /// the empty sequences.
    /// </summary>
    [Theory]
    [InlineData(0.2f, 0.5f, 0.7f)]
    [InlineData(0.2f, -1, 0.2f + 2 * Arena.FRAME)] // over in the frame after it was done
    public void ACommandHasItsPlaceInTime(float start, float life, float expectedEnd)
    {
        var user = m_arena.Add(Side.Self, default);
        var end = 0d;
        m_arena.Use(user, Skill((start, life, new SkillCommandData_Wait()))).OnSkillFinished.Subscribe(_ => end = Time.now);
        var begin = Time.now;
        m_arena.Run(2);
        // The two empty sequences take a frame each.
        Assert.Equal(expectedEnd, end - begin, 3 * Arena.FRAME);
    }

    [Fact]
    public void AnEffectThatWasBrokenOffIsShownAgain()
    {
        var user = m_arena.Add(Side.Self, default);
        var sequence = m_arena.Use(user, Skill((0, 0.5f, new SkillCommandData_CreateEffect { effectType = Types.E_EF_Charge })));
        // 0.3 lies inside the life of 0.5, so Clear cuts the effect short instead of finding it
        // finished.
        m_arena.Run(0.3f);
        sequence.Clear();
        m_arena.Run(1);
        Assert.Equal(0, CountEffects());
        sequence.Start();
        m_arena.Run(0.1f);
        Assert.Equal(1, CountEffects());

        static int CountEffects() => Scenes.AllRoots().Sum(static root => root.sceneObject.FindAll<EffectBase>().Count);
    }

    [Fact]
    public void AnEffectWithoutATimeLimitPlaysToItsEnd()
    {
        var user = m_arena.Add(Side.Self, default);
        var sequence = m_arena.Use(user, Skill((0, -1, new SkillCommandData_CreateEffect { effectType = Types.E_EF_Heal })));
        m_arena.Run(0.2f);
        Assert.Single(Scenes.AllRoots().SelectMany(static root => root.sceneObject.FindAll<EffectBase>()));
        Assert.True(sequence.isStarted);
        Assert.True(m_arena.RunUntil(() => !sequence.isStarted, 5));
    }

    [Fact]
    public void WhoWearsItselfOutGoesNoFurther()
    {
        var user = m_arena.Add(Side.Self, default, [SkillID.SoftSwat, SkillID.HorseradishHit]);
        // Nobody else is in the arena, so with one hit point left it is the user's own skill that
        // brings it down.
        user.parameter.calc.hp = 1;
        user.RunSkill((int)SkillIndex.Uniq_0);
        Assert.True(m_arena.RunUntil(() => !user.isAlive, 3));
        Assert.False(user.skill.IsRunningAnySkill());
        Assert.False(user.skill.isChargeTime);
    }

    /// <summary>A skill whose first sequence has these commands: when, for how long, what.</summary>
    internal static SkillFile Skill(params (float start, float life, ISkillCommandData data)[] commands)
    {
        var file = new SkillFile { header = new() { id = SkillID.YarnToss } };
        foreach (var (start, life, data) in commands)
        {
            // The command ID is found by the runtime type of the data; First throws if no record
            // has that type.
            var id = SkillRecords.commands.First(pair => pair.Value.type == data.GetType()).Key;
            // All of them belong together.
            file.sequences[0].commands.Add((new() { id = id, startSecond = start, life = life, linkID = 1 }, data));
        }
        return file;
    }
}
