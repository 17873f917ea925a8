/*
 * Puts small skills, built in code, into an arena and watches the objects that come out of them.
 * The first tests check the pure calculations for rows, rings and fans; the others run the arena
 * for a set time and then look at positions, hits or the list of running objects. Most use Skill,
 * whose entries give a start, a duration and a command, so the expected values follow from time,
 * speed and distance. The last tests cover pushes, decoys and the memory that a long fight takes.
 */
namespace Kelvo.Battle.Skill;

using Xunit;
using static Kelvo.Battle.Skill.SkillSequenceTests;
using Extend = SkillObjectBase.ExtendType;

/// <summary>What a skill puts into the field, where it goes and whom it hits.</summary>
public sealed class SkillObjectTests
{
    private readonly Arena m_arena = new();

    [Theory]
    [InlineData(Extend.Depth, 2, 4, "0,0 0,2 0,4 0,6")]
    [InlineData(Extend.Width, 2, 3, "0,0 2,0 -2,0")]
    [InlineData(Extend.Width, 2, 4, "1,0 -1,0 3,0 -3,0")]
    [InlineData(Extend.Radius, 2, 1, "0,0")]
    [InlineData(Extend.Radius, 2, 2, "0,2.7 0,-2.7")]
    [InlineData(Extend.Radius, 1, 7, "0,1.2 1.1,-0.6 -1.1,-0.6 0,-2.5 -2.5,0 0,2.5 2.5,0")] // a ring within a ring
    public void CopiesStandInOrder(Extend type, float size, int num, string expected)
    {
        // The place lies at the origin without any turn, so the offsets can be read as plain X and
        // Z.
        var place = new SceneObject("place").transform;
        var places = Enumerable.Range(0, num).Select(i => SkillObjectLayout.GetOffset(type, i, num, size, place));
        Assert.Equal(expected, string.Join(" ", places.Select(static at => FormattableString.Invariant($"{Round(at.X)},{Round(at.Z)}"))));

        // Adding zero turns a negative zero into a positive one, which would otherwise be printed
        // as -0 and not match.
        static float Round(float value) => MathF.Round(value, 1) + 0f;
    }

    /// <summary>
    /// The step is the width divided by the added ones: 90 / 2 = 45. A full circle is divided by
    /// all of them, 360 / 3 = 120, because otherwise the first and the last would fly the same way.
    /// </summary>
    [Theory]
    [InlineData(90, 2, "-45 0 45")]
    [InlineData(100, 3, "-50 -17 16 49")]
    [InlineData(360, 2, "-180 -60 60")] // the last gap lies between last and first
    [InlineData(90, 0, "0")]
    [InlineData(90, -1, "")]
    public void AFanOpensEvenly(int width, int plusNum, string expected)
    {
        var set = resources.GetAsset<NWayDataSet>("datas_skill", "NwayDataSet");
        set.datas[0].p1AngleWidth = width;
        var rot = Quaternion.Identity;
        var count = ExtentionISkillCommand.CalculateNwayParam(NWayType.All20, plusNum, potentialNWayValue: 1, isPotentialEnable: false, out var deg, ref rot);
        var start = (int)MathF.Round(rot.ToEuler().Y);
        // A start of -45 can come back as 315, so 360 is taken off; 180 and -180 are the same turn
        // and written as the latter. The step is cut to a whole number, which is why a width of
        // 100 ends at 49: -50 + 3 * 33. A count below zero becomes an empty row.
        Assert.Equal(expected, string.Join(" ", Enumerable.Range(0, Math.Max(count, 0)).Select(i => (start > 180 ? start - 360 : start == 180 ? -180 : start) + i * (int)deg)));
    }

    [Theory] // its picture grows as much
    [InlineData(0, 6)]
    [InlineData(1, 7)]
    [InlineData(3, 9)]
    public void WideStonesEnlargeABall(int stones, float radius)
    {
        var user = m_arena.Add(Side.Self, default, stones: result => result.passivePotentialParameter.skillObjectExtendNum = stones);
        m_arena.Use(user, Skill((0, 1, new SkillCommandData_CreateSkillObject_Continue
        {
            effectID_Loop = Types.E_BC_Ember, sizeExtendType = Extend.Radius, colliderVolume = new SphereColliderVolume { radius = 4 },
        })));
        m_arena.Run(0.1f);
        var ball = Assert.Single(SkillObjectManager.instance.running);
        Assert.Equal(radius, ball.Get<SphereCollider>().radius, 0.01f);
        // The picture has its normal size at radius 6, the one without stones. Three stones make
        // it 9, so the picture has to be 1.5 times as large.
        Assert.Equal(radius / 6, Assert.Single(ball.controlEffects).transform.localScale.X, 0.01f);
    }

    [Fact]
    public void AreasHitAgainWhoeverStays()
    {
        var (user, victim) = (m_arena.Add(Side.Self, default), m_arena.Add(Side.Enemy, new(0, 0, 20), level: 100));
        var hits = 0;
        victim.onDamage.Subscribe(_ => hits++);
        m_arena.Use(user, Skill((0, 5, new SkillCommandData_CreateSkillObject_Continue { damageInterval = 0.5f, colliderVolume = new SphereColliderVolume { radius = 4 } })));
        // The victim stands at 20, outside the radius of 4, so time spent near no area must not
        // lead to a hit.
        m_arena.Run(0.5f);
        Assert.Equal(0, hits);
        victim.transform.position = new(0, 0, 3);
        m_arena.Run(0.6f);
        Assert.Equal(2, hits); // at once, and after half a second
        victim.transform.position = new(0, 0, 20);
        // Longer than the interval, so the return is hit at once again and the count goes from 2
        // to 3.
        m_arena.Run(1);
        victim.transform.position = new(0, 0, 3);
        m_arena.Run(0.1f);
        Assert.Equal(3, hits);
    }

    [Theory]
    [InlineData(15)]
    [InlineData(60)]
    [InlineData(240)]
    public void SlowFramesChangeNeitherHitsNorWays(int framesPerSecond)
    {
        m_arena.frame = 1f / framesPerSecond;
        var (user, victim) = (m_arena.Add(Side.Self, default), m_arena.Add(Side.Enemy, new(0, 0, 3), level: 100));
        var hits = 0;
        victim.onDamage.Subscribe(_ => hits++);
        m_arena.Use(user, Skill((0, 5, new SkillCommandData_CreateSkillObject_Continue { damageInterval = 0.35f, colliderVolume = new SphereColliderVolume { radius = 4 } })));
        // Hits come at 0, 0.35, 0.7 and so on up to 3.15 s, which makes 10. Slow frames have to
        // make up for the moments that fall between them.
        m_arena.Run(3.4f);
        Assert.Equal(10, hits);

        var other = m_arena.Add(Side.Self, new(20, 0, 0));
        m_arena.Use(other, Skill((0, 5, Box(1)), (0, 2, new SkillCommandData_Move { distance = 20, easing = EasingType.linear, angularSpeedY = 0.05f, angularSpeedYMax = 3 })));
        m_arena.Run(1);
        // The area of the first user lasts 5 s and is still running, so the new box is the last in
        // the list.
        var ball = SkillObjectManager.instance.running[^1].transform;
        // The angle between the box's heading and the Z axis, in degrees. The turning speed grows
        // over time, so adding it up once per frame would give another angle at 15 frames than at
        // 240.
        Assert.InRange(MathF.Atan2(ball.forward.X, ball.forward.Z) * 180 / MathF.PI, 35, 55);
    }

    [Fact]
    public void AHitObjectEndsOverAWall()
    {
        var wall = new SceneObject("wall") { layer = LayerIndex.Wall };
        wall.transform.position = new(0, 0, 10);
        // The wall is 2 deep around Z = 10, so its near side is at 9. The box has to get there and
        // must not come out behind it.
        wall.Add<BoxCollider>().size = new(20, 1, 2);
        var user = m_arena.Add(Side.Self, default);
        m_arena.Use(user, Skill(
            (0, 3, Box(3)),
            (0, 2, new SkillCommandData_Move { distance = 40, easing = EasingType.linear })));
        var farthest = 0f;
        for (var frame = 0; frame < 60; frame++)
        {
            m_arena.Run(Arena.FRAME);
            // The object is gone in the end, so the farthest place is noted frame by frame.
            // Appending the old value carries it on and keeps Max from throwing when nothing is
            // running.
            farthest = SkillObjectManager.instance.running.Select(static running => running.transform.position.Z).Append(farthest).Max();
        }
        Assert.InRange(farthest, 8.5f, 10);
        Assert.Empty(SkillObjectManager.instance.running);
    }

    /// <summary>Then copies still come while the first ones end.</summary>
    [Fact]
    public void ARowOfCopiesEndsInSlowFramesToo()
    {
        // Six copies at intervals of 0.06 s: the last one comes after 0.3 s, in the second frame
        // of 0.2 s, while each stays for only 0.5 s.
        m_arena.Use(m_arena.Add(Side.Self, default), Skill((0, 0.5f, new SkillCommandData_CreateSkillObject_Continue
        {
            effectID_Loop = Types.E_BW_Ember, effectNum = 6, delaySecond = 0.06f, colliderVolume = new BoxColliderVolume { sizeX = 1, sizeY = 1, sizeZ = 1 },
        })));
        // Steps the loop directly to get frames of 0.2 s. Fifteen of them make 3 s, far more than
        // the row needs.
        for (var frame = 0; frame < 15; frame++)
            GameLoop.Step(0.2f);
        Assert.Empty(SkillObjectManager.instance.running);
    }

    [Fact]
    public void CommandsWithoutALinkKeepTheirObjectsApart()
    {
        // The same user, slot and link: an area after a blow, and a ball where a box was before.
        var (user, victim) = (m_arena.Add(Side.Self, default), m_arena.Add(Side.Enemy, new(0, 0, 6), level: 100));
        // The box reaches 10 to each side and so covers the victim at 6. These hits are not
        // counted, as nobody listens yet.
        m_arena.Use(user, Skill((0, 0.1f, Box(20))));
        m_arena.Run(1);
        var hits = 0;
        victim.onDamage.Subscribe(_ => hits++);
        // A ball with radius 0.5 cannot reach the victim, so a hit would mean that the box from
        // before is still at work.
        m_arena.Use(user, Skill((0, 0.1f, new SkillCommandData_CreateSkillObject_Onetime { colliderVolume = new SphereColliderVolume { radius = 0.5f } })));
        m_arena.Run(1);
        Assert.Equal(0, hits);
        // Now the victim is inside again. More than one hit shows that the area repeats its blows
        // and does not remember the victim as already hit by the earlier objects.
        m_arena.Use(user, Skill((0, 0.9f, new SkillCommandData_CreateSkillObject_Continue { damageInterval = 0.4f, colliderVolume = new SphereColliderVolume { radius = 8 } })));
        m_arena.Run(1);
        Assert.True(hits > 1);
    }

    [Fact]
    public void WhatHasEndedIsNotMovedAgain()
    {
        var user = m_arena.Add(Side.Self, default);
        // The box ends after 0.1 s, but its move only begins at 0.3 s and would run for 5 s at 80
        // per second.
        var file = Skill((0, 0.1f, Box(1)), (0.3f, 5, new SkillCommandData_Move { distance = 400, easing = EasingType.linear }));
        var sequence = m_arena.Use(user, file);
        m_arena.Run(0.5f);
        sequence.Clear();
        sequence.Start(); // gets the same object again
        m_arena.Run(0.05f);
        // In the new run the move has not begun after 0.05 s. A move left over from the first run
        // would have carried the object at least 4 ahead, past the limit of 2.
        Assert.InRange(Assert.Single(SkillObjectManager.instance.running).transform.position.Z, 0, 2);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(6, false)]
    public void HomingWaitsAtItsTarget(float homing, bool flyPast)
    {
        var user = m_arena.Add(Side.Self, default);
        m_arena.Add(Side.Enemy, new(4, 0, 8));
        // The box has to be there after 1.5 s to be measured, so neither a hit nor the end of its
        // move at 1 s may remove it.
        m_arena.Use(user, Skill(
            (0, 5, Box(0.1f, isHitOff: false)),
            (0, 1, new SkillCommandData_Move { distance = 30, easing = EasingType.linear, homingAngularSpeedY = homing, isDelete = false })));
        m_arena.Run(1.5f);
        // Height is left out, because only the way over the ground is compared. Without homing the
        // box goes 30 straight ahead and ends far from the target.
        var end = SkillObjectManager.instance.running[0].transform.position with { Y = 0 };
        Assert.Equal(flyPast, Vector3.Distance(end, new(4, 0, 8)) > 1);
    }

    [Fact]
    public void ThrowsInAnArcWhereverTheUserLooks()
    {
        var user = m_arena.Add(Side.Self, default);
        m_arena.Use(user, Skill(
            (0, 5, Box(1)),
            (0, 1, new SkillCommandData_MoveDirection
            {
                distance = 10, easing = EasingType.linear, directionType = SkillCommandData_MoveDirection.DirectionType.Absolute, angle = 90, jumpSpeed = 0.2f, gravity = 0.4f, isDelete = false,
            })));
        // The object only exists once the skill has run for a moment, so the start is measured
        // after two frames and the rest is compared with it.
        m_arena.Run(2 * Arena.FRAME);
        var start = SkillObjectManager.instance.running[0].transform.position;
        m_arena.Run(0.5f);
        var top = SkillObjectManager.instance.running[0].transform.position;
        // It rises at 6 per second and loses 12 per second each second, so after half a second it
        // is at the top: 3 - 1.5 = 1.5 above the start. Both numbers are 30 times those in the
        // command.
        Assert.Equal(start.Y + 6 * 0.5f - 12 * 0.5f * 0.5f / 2, top.Y, 0.2f);
        m_arena.Run(0.5f);
        var end = SkillObjectManager.instance.running[0].transform.position;
        // After the whole second, 6 - 6 = 0: it is back at its first height and has gone 10 along
        // X, although the user looks along Z.
        Assert.Equal((10, 0, 0), ((int)MathF.Round(end.X - start.X), (int)MathF.Round(end.Z - start.Z), (int)MathF.Round(end.Y - start.Y)));
    }

    [Fact]
    public void ARunStopsWhereTheGroundEnds()
    {
        var user = m_arena.Add(Side.Self, new(0, 0, 45));
        // From 45 the first run alone would lead to 65, but the ground ends at 50. The second one
        // begins while the first is still going.
        m_arena.Use(user, Skill((0, 0.5f, new SkillCommandData_CharaMove { distance = 20 }), (0.1f, 0.5f, new SkillCommandData_CharaMove { distance = 10 })));
        m_arena.Run(0.55f);
        Assert.InRange(user.transform.position.Z, 49, 50);
        m_arena.Run(0.2f);
        Assert.InRange(user.transform.position.Z, 49, 50);
        // The id has to be given back even though the run was stopped short, so that the body does
        // not seem to be moving still.
        Assert.Equal(CharacterComponent.TWEEN_UNUSE_ID, user.moveTweenID);
    }

    [Fact]
    public void PushesAwayFromTheAttackerOnceAtATime()
    {
        var (attacker, victim) = (m_arena.Add(Side.Self, default), m_arena.Add(Side.Enemy, new(3, 0, 0), stones: static result => result.passivePotentialParameter.knockBackDistancePercent = 0.5f));
        var coefficient = m_arena.game.miscData.battle.knockbackCoefEnemy;
        var push = new SkillAdditionalEffect_Knockback();
        push.Initialize(new(new AdditionalEffectCommandData_Knockback { distance = 2, second = 0.5f }, attacker.parameter.potentialResult!, 1, attacker.parameter));
        Push();
        m_arena.Run(0.25f);
        // Comes halfway through the first push and must add nothing, so the distance below is that
        // of one push: 2, times 1.5 for the victim's stones, times the coefficient for enemies.
        Push();
        m_arena.Run(1);
        Assert.Equal(new Vector3(3 + 2 * 1.5f * coefficient, 0, 0), victim.transform.position, (a, b) => Vector3.Distance(a, b) < 0.01f);
        Push();
        m_arena.Run(1);
        // The earlier push is over by then, so this one counts in full and the distance is
        // doubled.
        Assert.Equal(3 + 4 * 1.5f * coefficient, victim.transform.position.X, 0.01f);
        victim.transform.position = new(49.5f, 0, 0);
        Push();
        m_arena.Run(0.4f);
        Assert.InRange(victim.transform.position.X, 49.5f, 50); // the ground ends here

        // The prepared effect is used four times, and each use gets a copy of its own. The
        // attacker goes along, since the push leads away from where it stands.
        void Push() => victim.ApplyAdditionalEffect(new() { effect = push.CloneShallow(), kicker = attacker.sceneObject });
    }

    [Fact]
    public void DecoysDrawTheOtherSideUntilTheyFall()
    {
        var (user, friend, enemy) = (m_arena.Add(Side.Self, default, [SkillID.SoftSwat, SkillID.Decoy]), m_arena.Add(Side.Self, new(3, 0, 0)), m_arena.Add(Side.Enemy, new(0, 0, 8)));
        user.parameter.calc.hp = user.parameter.max.hp = 100;
        user.RunSkill((int)SkillIndex.Uniq_0);
        m_arena.Run(2);
        var decoy = SkillObjectManager.instance.running.OfType<SkillObject_Decoy>().Single();
        // The decoy takes a quarter of the user's 100 as its own life.
        Assert.Equal((75, 25), (user.parameter.calc.hp, decoy.hp));
        m_arena.Run(2);
        // The enemy goes for the decoy, while the user's friend still goes for the enemy: a decoy
        // only draws the side it was not made by.
        Assert.Equal(decoy.sceneObject.id, TargetOf(enemy));
        Assert.Equal(enemy.sceneObject.id, TargetOf(friend));

        // Turns the enemy towards negative Z, where the decoy is then put 2 in front of it, and
        // makes it strong enough to bring down a life of 25 in one attack.
        enemy.transform.rotation = Rotations.Euler(0, 180, 0);
        enemy.parameter.calc.attack = 1000;
        decoy.transform.position = enemy.transform.position - Vector3.UnitZ * 2;
        enemy.RunSkill((int)SkillIndex.Normal);
        m_arena.Run(1.5f);
        Assert.NotEqual(decoy.sceneObject.id, TargetOf(enemy));
        Assert.Empty(SkillObjectManager.instance.running);
        // The life given to the decoy is not returned when it falls, and the blow does not pass on
        // to the user.
        Assert.Equal(75, user.parameter.calc.hp);

        static int TargetOf(CharacterComponent body) => Blackboard.instance.GetObjectData(body.sceneObject.id)!.targetGameObjectID;
    }

    /// <summary>Three against twelve, areas on the ground and things in the air: as long as nothing new appears, there is no garbage.</summary>
    [Fact]
    public void AFightGoesOnWithoutGarbage()
    {
        for (var i = 0; i < 15; i++)
        {
            var body = m_arena.Add(i < 3 ? Side.Self : Side.Enemy, new(i * 3 - 20, 0, i < 3 ? -10 : 0));
            body.ApplyCondition(Glimble.Condition.ConditionID.SpeedUp, 1, isForce: true, null, -1, 0);
            // The first enemy sends out an area that follows its target; the other enemies walk on
            // towards Z = 45. So moving, homing and hitting all go on while memory is measured.
            if (i == 3)
                m_arena.Use(body, Skill(
                    (0, 9, new SkillCommandData_CreateSkillObject_Continue { effectID_Loop = Types.E_BG_Wool, colliderVolume = new SphereColliderVolume { radius = 4 } }),
                    (0, 9, new SkillCommandData_Move { distance = 10, easing = EasingType.linear, homingAngularSpeedY = 1 })));
            else if (i > 3)
                body.navMeshAgent.destination = new(i * 3 - 20, 0, 45);
        }
        // Lets everything appear and the lists fill before the first measurement.
        m_arena.Run(2);
        // A list may still grow now and then, to the size that it needs; most seconds leave nothing.
        var garbage = Enumerable.Range(0, 5).Select(_ =>
        {
            // Counts what this thread allocates, so other tests running at the same time do not
            // disturb it.
            var before = GC.GetAllocatedBytesForCurrentThread();
            m_arena.Run(1);
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }).ToArray();
        // The middle one of five sorted values: two of the seconds may allocate, the other three
        // must not allocate a single byte.
        Assert.Equal(0, garbage.Order().ElementAt(2));
        // The area lasts 9 s and only 7 have passed. If it had ended early, the seconds without
        // garbage would prove little.
        Assert.Single(SkillObjectManager.instance.running);
    }

    /// <summary>
    /// A cube that hits once. With isHitOff set to false it stays in the field after a hit.
    /// </summary>
    private static SkillCommandData_CreateSkillObject_Onetime Box(float size, bool isHitOff = true) =>
        new() { isHitOff = isHitOff, colliderVolume = new BoxColliderVolume { sizeX = size, sizeY = size, sizeZ = size } };
}
