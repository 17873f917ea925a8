/*
 * Lets agents walk over a small ground and checks their paths, where they end up and how they
 * treat each other. CreateGround lays two squares with a wall between them, and CreateAgent puts a
 * walker on it. The tests then set goals or write positions, step the engine and look at the
 * agent. The ground is built first, so that paths can be asked for as soon as a goal is set.
 */
namespace Engine.Tests.Navigation;

using System.Numerics;
using Xunit;

public sealed class AgentTests : EngineFixture
{
    /// <summary>Two squares side by side, joined by a gate in the wall between them.</summary>
    private static void CreateGround(bool hasGate = true)
    {
        for (var i = 0; i < 2; i++)
        {
            var chip = new SceneObject($"chip {i}");
            // The squares are 20 wide with centres at 0 and 20, so they meet at x = 10. A quarter
            // turn leaves a square's ground as it is.
            chip.transform.SetPose(new(i * 20, 0, 0), Rotations.Euler(0, 90 * i, 0));
            chip.Add<NavigationArea>().m_outlines = [[new(-10, -10), new(10, -10), new(10, 10), new(-10, 10)]];
        }
        var wall = new SceneObject("wall").Add<NavigationArea>();
        // The wall is a hole from x = 9 to 11. It leaves a gate between z = 7 and the rim at 10,
        // or reaches past both rims and closes the way.
        wall.m_holes = hasGate ? [[new(9, -10), new(11, -10), new(11, 7), new(9, 7)]] : [[new(9, -11), new(11, -11), new(11, 11), new(9, 11)]];
    }

    private static NavigationAgent CreateAgent(Vector3 position, float speed = 5)
    {
        var agent = new SceneObject("agent").Add<NavigationAgent>();
        agent.transform.position = position;
        agent.speed = speed;
        agent.acceleration = 100;
        agent.angularSpeed = 720;
        return agent;
    }

    [Fact]
    public void WalksThroughTheGateAndArrives()
    {
        CreateGround();
        var agent = CreateAgent(new(0, 0, -5));
        agent.destination = new(20, 0, -5);
        Assert.True(agent.hasPath);
        Assert.Equal(NavigationPathStatus.Complete, agent.pathStatus);
        // The way bends around the wall's corners at z = 7: about 15 to the gate, 2 through it and
        // 15 back, so 32.
        Assert.InRange(agent.remainingDistance, 28, 36);
        for (var i = 0; i < 600 && agent.hasPath; i++)
        {
            Step();
            Assert.True(agent.isOnField, $"left the ground at {agent.transform.position}");
        }
        Assert.False(agent.hasPath);
        Assert.True(Vector3.Distance(agent.transform.position, new(20, 0, -5)) < 0.2f);
    }

    /// <summary>Who swung behind an edge pressed against it, until somebody sent it on its way anew.</summary>
    [Theory]
    [InlineData(FRAME)]
    [InlineData(0.1f)]
    public void NobodyGetsCaughtAtAnEdge(float frame)
    {
        CreateGround();
        var agent = CreateAgent(Vector3.Zero, speed: 7.5f);
        agent.acceleration = 30;
        for (var way = 1; way <= 200; way++)
        {
            // Goals change sides on every way. They stay within 7 of a square's centre in x and 9
            // in z, so none falls into the wall.
            agent.destination = new(way % 2 * 20 + 7 * MathF.Sin(way), 0, 9 * MathF.Cos(1.7f * way));
            // Read after the goal is set, as the limit depends on the new path: 30 to go at speed
            // 7.5 allows 5.5 seconds.
            var (start, longest) = (agent.transform.position, agent.remainingDistance / agent.speed + 1.5f);
            // The way ends 3 before the goal, so the next one starts while the agent is still
            // moving.
            for (var time = 0f; agent.hasPath && agent.remainingDistance > 3; time += Time.delta)
            {
                GameLoop.Step(frame);
                Assert.True(time < longest, $"On way {way} from {start} to {agent.destination} it hangs at {agent.transform.position}.");
            }
        }
    }

    [Fact]
    public void GoesAsFarAsItCan()
    {
        CreateGround(hasGate: false);
        var agent = CreateAgent(Vector3.Zero);
        agent.destination = new(20, 0, 0);
        Assert.Equal(NavigationPathStatus.Partial, agent.pathStatus);
        Step(300);
        Assert.False(agent.hasPath);
        // The agent stops on its own side, just before the wall at 9.
        Assert.InRange(agent.transform.position.X, 8, 9);
    }

    /// <summary>A gap between rocks that leads nowhere: whoever was thrown there could never come back.</summary>
    [Fact]
    public void NobodyStandsInAPocket()
    {
        CreateGround();
        // Four blocks form a closed frame from -8 to -2 around a gap from -6 to -4. Warp aims at
        // the middle of that gap and must put the agent outside the whole frame.
        new SceneObject("rocks").Add<NavigationArea>().m_holes = [[new(-8, -8), new(-2, -8), new(-2, -6), new(-8, -6)], [new(-8, -4), new(-2, -4), new(-2, -2), new(-8, -2)], [new(-8, -8), new(-6, -8), new(-6, -2), new(-8, -2)], [new(-4, -8), new(-2, -8), new(-2, -2), new(-4, -2)]];
        var agent = CreateAgent(new(5, 0, 5));
        agent.Warp(new(-5, 0, -5));
        Assert.True(agent.SetDestination(new(5, 0, 5)));
        Assert.Equal(NavigationPathStatus.Complete, agent.pathStatus);
        Assert.Equal(NavigationPathStatus.Complete, agent.path.status);
        Assert.True(agent.transform.position.X is < -8 or > -2 || agent.transform.position.Z is < -8 or > -2);
    }

    [Fact]
    public void AdoptsAWrittenPositionAndGoesOnFromThere()
    {
        CreateGround();
        var agent = CreateAgent(Vector3.Zero);
        agent.destination = new(0, 0, 5);
        agent.transform.position = new(0, 3, -30); // thrown off the ground
        agent.isStopped = true;
        Step(10);
        // Stepping leaves a written position alone, even off the ground; only Warp brings the
        // agent back, to the rim at z = -10.
        Assert.Equal(new Vector3(0, 3, -30), agent.transform.position);
        Assert.True(agent.Warp(agent.transform.position));
        Assert.True(agent.isOnField);
        Assert.InRange(agent.transform.position.Z, -10, -9);
    }

    [Fact]
    public void TwoWhoMeetPassEachOther()
    {
        CreateGround();
        var (one, other) = (CreateAgent(new(-8, 0, 0)), CreateAgent(new(8, 0, 0)));
        (one.destination, other.destination) = (other.transform.position, one.transform.position);
        var nearest = float.MaxValue;
        for (var i = 0; i < 400 && (one.hasPath || other.hasPath); i++)
        {
            Step();
            nearest = MathF.Min(nearest, Vector3.Distance(one.transform.position, other.transform.position));
        }
        Assert.False(one.hasPath || other.hasPath);
        // The lower bound shows that they did not walk through each other, the upper one that they
        // did pass close by.
        Assert.InRange(nearest, 0.5f, 3);
    }

    [Fact]
    public void WhoeverStandsInTheSamePlaceMakesWay()
    {
        CreateGround();
        // All three start in one point, where the gap between them gives no direction to part in.
        // The radii 1 and 2 push the solid two about 3 apart, while the ghost is not moved.
        var (one, other, ghost) = (CreateAgent(new(1, 0, 0)), CreateAgent(new(1, 0, 0)), CreateAgent(new(1, 0, 0)));
        (one.radius, other.radius, ghost.isSolid) = (1, 2, false);
        Step(120);
        Assert.InRange(Vector3.Distance(one.transform.position, other.transform.position), 2.9f, 3);
        Assert.Equal(new Vector3(1, 0, 0), ghost.transform.position);
    }

    [Fact]
    public void GoalInsideAnObstacleIsReachedBesideIt()
    {
        CreateGround();
        var agent = CreateAgent(Vector3.Zero);
        agent.destination = new(9.4f, 0, 0);
        // The goal lies inside the wall, yet the path counts as complete, unlike one to ground
        // that is cut off.
        Assert.Equal(NavigationPathStatus.Complete, agent.pathStatus);
        Step(200);
        Assert.InRange(agent.transform.position.X, 8, 9);
    }

    [Fact]
    public void StraightLineEndsAtTheWall()
    {
        CreateGround();
        // The name is written in full because Navigation alone would mean this namespace. The last
        // free point lies near the wall's edge at 9.
        Assert.True(Engine.Navigation.IsBlocked(Vector3.Zero, new(20, 0, 0), out var last));
        Assert.InRange(last.X, 8.4f, 9.1f);
        Assert.False(Engine.Navigation.IsBlocked(Vector3.Zero, new(5, 0, 5), out _));
    }
}
