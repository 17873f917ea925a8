namespace Benchmarks;

using System.Diagnostics;

/// <summary>Three against twelve, all with three unique skills that they use as often as they can. Without drawing and HUD.</summary>
internal static class FightBenchmark
{
    private const int FRAMES = 3600;

    public static void Run()
    {
        var arena = new Arena();
        Rng.Seed(1);
        var bodies = new List<CharacterComponent>();
        for (var i = 0; i < 15; i++)
        {
            var side = i < 3 ? Side.Self : Side.Enemy;
            SkillID[] skills = [(SkillID)Rng.Range(0, 36), Draw(), Draw(), Draw()];
            var body = arena.Add(side, new(i % 5 * 5 - 10, 0, i < 3 ? -8 : 5 + i / 5 * 5), skills, (MonsterNo)Rng.Range(1, 152));
            // Nobody falls, so that the fight stays as it is.
            body.parameter.max.hp = body.parameter.calc.hp = 1_000_000_000;
            body.SetupBehaviourTree(new(new Fighter(body)));
            bodies.Add(body);
        }

        var (times, quiet, quietBytes) = (new double[FRAMES], 0, 0L);
        for (var frame = -FRAMES; frame < FRAMES; frame++)
        {
            var (bytes, start) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
            GameLoop.Step(Arena.FRAME);
            if (frame < 0)
                continue;
            times[frame] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
            quiet += bytes == 0 ? 1 : 0;
            quietBytes += bytes;
        }
        Array.Sort(times);
        Measure.Print("a fight of 3 against 12", $"{times[FRAMES / 2]:0.000} ms (95 of 100 below {times[FRAMES * 95 / 100]:0.000}, worst {times[^1]:0.000}), {quietBytes / FRAMES} bytes", "below 1 ms");
        Measure.Print("... frames in which nothing was allocated", $"{quiet * 100 / FRAMES} %", "those without a new hit or effect");

        static SkillID Draw() => (SkillID)Rng.Range(36, 241);
    }

    /// <summary>Uses whatever it can on its target and runs after it.</summary>
    private sealed class Fighter(CharacterComponent body) : BehaviourNode
    {
        public override Status Update()
        {
            if (Blackboard.instance.GetObjectData(body.sceneObject.id) is not { } own || !own.IsTargetting() || body.skill.isSkillRunningBind)
                return Status.Failure;
            for (var slot = (int)SkillIndex.UniqMax; slot >= 0; slot--)
                if (body.CanRunSkill(slot) && body.IsNearSkillDistance(own.targetGameObjectID, slot))
                {
                    var target = Blackboard.instance.GetObjectData(own.targetGameObjectID)!.gameObject.transform.position;
                    body.transform.rotation = Rotations.Look((target - body.transform.position) with { Y = 0 });
                    body.RunSkill(slot);
                    return Status.Success;
                }
            if (!body.IsNearSkillDistance(out var place, own.targetGameObjectID, 0, isAddSelfPos: true))
                body.navMeshAgent.destination = place;
            return Status.Running;
        }
    }
}
