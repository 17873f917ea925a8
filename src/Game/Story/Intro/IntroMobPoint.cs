/*
 * Puts a creature of the set species and form at this object's place and runs its behaviour as one
 * flow on the model's animation component. CreateCharacter builds the model and starts Live, which
 * awaits Walk if there are route points and then Act. With points and m_isMoveLoop set, Walk never
 * returns, so Act is not reached.
 */
namespace Kelvo.Intro;

/// <summary>Where another creature of the meadow begins its way. It walks its route, then does what it came for.</summary>
public sealed class IntroMobPoint : KvMonoBehaviour
{
    [Authored] private MonsterNo m_monsterNo;
    [Authored] private int m_formNo;
    [Authored] private Motion m_animationType;
    [Authored] private Transform[] m_navMeshPaths = [];
    [Authored] private float m_moveStartDeray;
    [Authored] private bool m_isMoveLoop;
    [Authored] private bool m_isAnimationLoop;
    [Authored] private float m_animationInterval;

    public SceneObject CreateCharacter(GlimbleObjectFactory factory, CharacterSettingParameter.NavMeshAgent navMeshAgentData)
    {
        var model = factory.CreateWithNavMesh(m_monsterNo, (byte)m_formNo, isRare: false, transform.position, transform.rotation,
            Side.Default, navMeshAgentData, addShadow: true, GlimbleObjectFactory.RingType.None);
        var animation = model.Get<GlimbleAnimationComponent>();
        animation.Run(Live(model.Get<NavigationAgent>(), animation));
        return model;
    }

    private async Flow Live(NavigationAgent agent, GlimbleAnimationComponent animation)
    {
        if (m_navMeshPaths.Length > 0)
            await Walk(agent, animation);
        await Act(animation);
    }

    private async Flow Walk(NavigationAgent agent, GlimbleAnimationComponent animation)
    {
        await Step.Seconds(m_moveStartDeray);
        for (var i = 0; ; i = (i + 1) % m_navMeshPaths.Length)
        {
            var goal = m_navMeshPaths[i].position;
            // With three points and no loop, index 2 is the last; with a loop none is, and the
            // index wraps from 2 to 0.
            var isLast = !m_isMoveLoop && i == m_navMeshPaths.Length - 1;
            // Early enough to go round the corner without a stop.
            var margin = isLast ? 0 : Vector3.Distance(goal, m_navMeshPaths[(i + 1) % m_navMeshPaths.Length].position) / 2;
            agent.destination = goal;
            // The check comes after a frame's wait, so a goal just set is not judged in the same
            // frame.
            do
            {
                animation.ChangeMove(agent.velocity.LengthSquared());
                await Step.nextFrame;
            }
            while (agent.hasPath && agent.remainingDistance > margin);
            if (!isLast)
                continue;
            agent.ResetPath();
            animation.ChangeMove(0);
            return;
        }
    }

    private async Flow Act(GlimbleAnimationComponent animation)
    {
        // The motion plays at least once, even without a loop.
        do
        {
            animation.Change(m_animationType);
            await Step.UntilNextFrame(() => animation.IsStateFinisehd(m_animationType));
            await Step.Seconds(m_animationInterval);
        }
        while (m_isAnimationLoop);
    }
}
