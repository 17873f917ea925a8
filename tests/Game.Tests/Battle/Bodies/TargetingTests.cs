/*
 * Puts bodies into an arena and checks whom they choose, when they let go, how they get there and
 * how far they reach. Most tests place enemies, run the arena for a moment so that the bodies can
 * look around, and then read the chosen id from the blackboard through TargetOf. Others offer a
 * target directly: ApplyTarget answers at once, while ReserveTarget takes effect as time passes.
 * Obstacles come from CreateObstacle, since they are no characters that the arena could add.
 */
namespace Kelvo.Battle.Character;

using Xunit;

/// <summary>Whom a body fights.</summary>
public sealed class TargetingTests
{
    private readonly Arena m_arena = new();

    [Fact]
    public void TakesTheNearestThatItSees()
    {
        var body = m_arena.Add(Side.Self, default);
        m_arena.Add(Side.Enemy, new(0, 0, 40)); // out of sight
        m_arena.Run(0.1f);
        Assert.Equal(AIStatus.TARGET_ID_NONE, TargetOf(body));

        var far = m_arena.Add(Side.Enemy, new(0, 0, 12));
        m_arena.Run(0.1f);
        // At 12 the enemy is seen, while the one at 40 was not.
        Assert.Equal(far.sceneObject.id, TargetOf(body));
        var near = m_arena.Add(Side.Enemy, new(5, 0, 0));
        m_arena.Run(0.1f);
        // A nearer enemy wins although the old one still lives: 5 against 12.
        Assert.Equal(near.sceneObject.id, TargetOf(body));
        near.ApplyDeath();
        m_arena.Run(0.1f);
        // With the near one dead the choice falls back to 12, and still not to 40.
        Assert.Equal(far.sceneObject.id, TargetOf(body));
    }

    [Theory]
    [InlineData(128, 4, 128, 9, false)] // not nearer
    [InlineData(128, 9, 128, 4, true)]
    [InlineData(128, 9, 127, 4, false)] // less wanted
    [InlineData(128, 9, 200, 4, true)]
    [InlineData(128, 4, 255, 30, true)] // forced on it
    [InlineData(255, 30, 254, 4, false)]
    public void AnotherTargetHasToBeBetter(int priority, float distance, int otherPriority, float otherDistance, bool isTaken)
    {
        var body = m_arena.Add(Side.Self, default);
        // The two stand on different axes, each exactly as far from the body at the origin as the
        // row says.
        var (first, second) = (m_arena.Add(Side.Enemy, new(0, 0, distance)), m_arena.Add(Side.Enemy, new(otherDistance, 0, 0)));
        Assert.True(body.ApplyTarget(new() { target = first.sceneObject, priority = priority }));
        // No time passes between the two offers, so the body's own eye cannot mix in. Priority
        // decides first and distance only between equals: 200 beats 128, 255 at 30 beats 128 at 4,
        // but 128 at 9 does not replace 128 at 4.
        Assert.Equal(isTaken, body.ApplyTarget(new() { target = second.sceneObject, priority = otherPriority }));
        Assert.Equal((isTaken ? second : first).sceneObject.id, TargetOf(body));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // no way leads there
    public void LooksForAWayAroundAWallAfterAWhile(bool isClosed)
    {
        // A wall across the field, with or without a gap at its end.
        new SceneObject("Wall").Add<NavigationArea>().m_holes = [[new(isClosed ? -51 : -30, 5), new(51, 5), new(51, 6), new(isClosed ? -51 : -30, 6)]];
        // The body at 0 and its enemy at 10 have the wall between them, at a depth of 5 to 6.
        var body = m_arena.Add(Side.Self, default);
        var target = new Target { target = m_arena.Add(Side.Enemy, new(0, 0, 10)).sceneObject, priority = 128 };
        body.onTargetingCondition += offered => ReferenceEquals(offered, target); // not what the eye offers
        body.ReserveTarget(target);
        m_arena.Run(1.4f);
        // The straight way is blocked, so the target is held back at first. The wait has to end
        // between 1.4 and 1.6 seconds, and then only an open gap lets the target through.
        Assert.Equal(AIStatus.TARGET_ID_NONE, TargetOf(body));
        m_arena.Run(0.2f);
        Assert.Equal(isClosed ? AIStatus.TARGET_ID_NONE : target.target!.id, TargetOf(body));
    }

    /// <summary>Before the boss is met nobody can hurt it or its company; who went for them would stand there for ever.</summary>
    [Fact]
    public void LeavesAloneWhoWaitsForTheBattle()
    {
        var (body, enemy) = (m_arena.Add(Side.Self, default), m_arena.Add(Side.Enemy, new(0, 0, 6)));
        // At 6 the enemy is well in sight, so nothing but this flag can keep the body from it.
        enemy.isUnmet = true;
        m_arena.Run(0.1f);
        Assert.Equal(AIStatus.TARGET_ID_NONE, TargetOf(body));
        enemy.isUnmet = false;
        m_arena.Run(0.1f);
        Assert.Equal(enemy.sceneObject.id, TargetOf(body));
    }

    /// <summary>The nearest point from which a blow would reach lies on this side, and does not.</summary>
    [Fact]
    public void WalksAroundACliffToItsTarget()
    {
        // The cliff reaches 12 to each side and 4 to the front and back. Body and enemy stand one
        // step off opposite edges, so the way leads around an end.
        new SceneObject("Cliff").Add<NavigationArea>().m_holes = [[new(-12, -4), new(12, -4), new(12, 4), new(-12, 4)]];
        var (body, enemy) = (m_arena.Add(Side.Self, new(0, 0, -5)), m_arena.Add(Side.Enemy, new(0, 0, 5)));
        Assert.True(body.ApplyTarget(new() { target = enemy.sceneObject, priority = (int)TargetingPriority.Force }));
        var walk = new ActionNode_MoveTo(body.sceneObject.id, SkillIndex.Normal);
        // The node belongs to no behaviour tree here. The condition itself updates it, and it has
        // 20 seconds to arrive.
        Assert.True(m_arena.RunUntil(() => walk.Update() == Status.Success, 20), $"It stands at {body.transform.position}.");
    }

    [Fact]
    public void LetsGoWhenTheTimeIsOver()
    {
        var body = m_arena.Add(Side.Self, default);
        // The target stands at 40, out of sight, so that the eye cannot choose it again once its
        // one second of life is over.
        body.ReserveTarget(new() { target = m_arena.Add(Side.Enemy, new(0, 0, 40)).sceneObject, priority = 255, life = 1, withEffect = true });
        m_arena.Run(0.9f);
        Assert.NotEqual(AIStatus.TARGET_ID_NONE, TargetOf(body));
        m_arena.Run(0.2f);
        Assert.Equal(AIStatus.TARGET_ID_NONE, TargetOf(body));
    }

    [Fact]
    public void ReachCountsFromEdgeToEdge()
    {
        var (body, other) = (m_arena.Add(Side.Self, default), m_arena.Add(Side.Enemy, default, species: MonsterNo.Draughund));
        // Two bodies touch when their centres are this far apart; the reach of the skill comes on
        // top. The other species is there so that the radii of both have to count.
        var edges = RadiusOf(body) + RadiusOf(other);
        var reach = body.skill.GetDistance(0);
        other.transform.position = new(0, 2, edges + reach - 0.01f); // heights don't count
        Assert.True(body.IsNearSkillDistance(out var place, other.sceneObject.id, 0, isAddSelfPos: true));
        // The place is where the target's centre would be without the two radii. The body stands
        // at the origin, so adding its own position changes nothing in the number.
        Assert.Equal(reach - 0.01f, place.Z, 0.01f);
        other.transform.position = new(0, 0, edges + reach + 0.01f);
        // Just 0.02 further away, the same skill no longer reaches.
        Assert.False(body.IsNearSkillDistance(other.sceneObject.id, 0));
    }

    [Fact]
    public void ObstaclesBreakAndAreNoTargets()
    {
        var obstacle = CreateObstacle();
        var body = m_arena.Add(Side.Self, default);
        // The rock lies at 5, where an enemy would have been chosen.
        m_arena.Run(0.2f);
        Assert.Equal(AIStatus.TARGET_ID_NONE, TargetOf(body));

        obstacle.ApplyDamage(0.5f, isTrueDamage: true);
        // The first damage takes 1 of the 2 points, and a damaged rock still counts as alive.
        Assert.Equal((1, true), (obstacle.hp, Blackboard.instance.IsAliveObject(obstacle.sceneObject.id)));
        obstacle.ApplyDamage(new Blow { value = 1.9f, positon = new(0, 0, 4) });
        // A death on top of a blow that is worth more than the point left must not push the points
        // below 0.
        obstacle.ApplyDeath();
        Assert.Equal((0, false), (obstacle.hp, Blackboard.instance.IsAliveObject(obstacle.sceneObject.id)));

        var pieces = obstacle.transform.FindChild("break00")!.sceneObject;
        m_arena.Run(1.9f);
        Assert.True(pieces.isActive);
        // The blow came from 4 and the rock lies at 5, so its piece has to fly towards higher
        // values.
        Assert.True(pieces.transform.Child(0).position.Z > 5); // away from the blow
        m_arena.Run(0.4f);
        // The pieces stay for about two seconds, seen at 1.9 and gone at 2.3, and only the mark
        // remains.
        Assert.False(pieces.isActive);
        Assert.True(obstacle.transform.FindChild("mark")!.sceneObject.isActive);
    }

    /// <summary>
    /// Reads what the blackboard holds, which other bodies go by as well. The body must have an
    /// entry there, or this throws.
    /// </summary>
    private static int TargetOf(CharacterComponent body) => Blackboard.instance.GetObjectData(body.sceneObject.id)!.targetGameObjectID;
    private static float RadiusOf(CharacterComponent body) => Blackboard.instance.GetObjectData(body.sceneObject.id)!.radius;

    /// <summary>
    /// Builds a rock with 2 points as a prototype and returns a living copy of it. The obstacle
    /// finds its parts by name, so "normal", "break00" and "mark" have to be spelled like this;
    /// only the first is shown at the start.
    /// </summary>
    private static BreakableObstacle CreateObstacle()
    {
        var template = SceneObject.CreatePrototype("rock", new(), null);
        template.layer = LayerIndex.BreakableObstacle;
        template.transform.localPosition = new(0, 0, 5);
        template.Add<BoxCollider>();
        var obstacle = template.Add<BreakableObstacle>();
        foreach (var name in new[] { "normal", "break00", "mark" })
            SceneObject.CreatePrototype(name, new(), template).SetActive(name == "normal");
        SceneObject.CreatePrototype("piece", new(), template.transform.FindChild("break00")!.sceneObject).Add<Body>();
        // The points are private fields, so reflection sets them. It has to happen before the
        // copy, which takes them over.
        foreach (var field in new[] { "m_hp", "m_hpMax" })
            typeof(BreakableObstacle).GetField(field, System.Reflection.BindingFlags.NonPublic | System.Reflection.BindingFlags.Instance)!.SetValue(obstacle, 2);
        return SceneObject.Copy(template).Get<BreakableObstacle>();
    }
}
