/*
 * Checks the register in which bodies find each other by object ID, and the status each entry
 * carries. The register refers to the status object of the body, so a change there shows without
 * registering again.
 */
namespace Kelvo.Tests.Skill;

using Xunit;

public sealed class BlackboardTests
{
    [Fact]
    public void FirstEntryOfAnObjectStaysAndOnlyTheLivingAreAlive()
    {
        using var session = Session.Begin();
        var blackboard = new SceneObject("blackboard").Add<Blackboard>();
        var owl = new SceneObject("owl");
        var status = new AIStatus();
        var entry = new BlackboardObjectData(owl, status, radius: 1);

        Assert.False(blackboard.IsAliveObject(owl.id));
        Assert.True(blackboard.RegistObjectData(owl.id, entry));
        // A second entry under the same ID is refused, not put in place of the first, and the
        // return value tells so.
        Assert.False(blackboard.RegistObjectData(owl.id, new(owl, new(), radius: 2)));
        Assert.Same(entry, Blackboard.instance.GetObjectData(owl.id));

        Assert.True(blackboard.IsAliveObject(owl.id));
        status.lifeState = AIStatus.LifeState.DeadReserve; // changed by the body, seen by all
        Assert.False(blackboard.IsAliveObject(owl.id));

        Assert.True(blackboard.UnregistObjectData(owl.id));
        Assert.False(blackboard.UnregistObjectData(owl.id));
        Assert.Null(blackboard.GetObjectData(owl.id));
    }

    [Fact]
    public void TargetingNeedsATarget()
    {
        var status = new AIStatus { actionState = AIStatus.ActionState.Targeting };
        Assert.True(status.IsInAction());
        Assert.False(status.IsTargetting());
        // 0 counts as a target, so "no target" must be a different value.
        status.targetGameObjectID = 0;
        Assert.True(status.IsTargetting());
    }
}
