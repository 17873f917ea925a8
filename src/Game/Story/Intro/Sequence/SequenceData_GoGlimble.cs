/*
 * Needs the friend that SequenceData_SelectGlimble has stored, so it has to come after that step.
 */
namespace Kelvo.Intro.Sequence;

/// <summary>The first friend says something and walks ahead.</summary>
public sealed class SequenceData_GoGlimble : SequenceData
{
    public required Transform m_gotoPoint;

    public override async Flow Execute()
    {
        var friend = meadow.selectedGlimble!;
        friend.glimbleAnimation.Change(Motion.Talk);
        await Step.UntilNextFrame(() => friend.glimbleAnimation.IsStateFinisehd(Motion.Talk));
        friend.navMeshAgent.destination = m_gotoPoint.position;
        // The step ends as the walk begins, so the next one runs while the friend is on its way.
        friend.glimbleAnimation.ChangeMove(1);
    }
}
