/*
 * The first look lays out the corners around the body; later looks send the agent to the next
 * corner once its path has run out, and success follows the last. A target ends the walk with
 * success and clears the state, so the next round is laid around the new place. OnInitialize and
 * OnTerminate both start the index over.
 */
namespace Kelvo.Battle.AI.BehaviourTree;

/// <summary>Walks once around the place where it stood, until a target shows up.</summary>
public sealed class ActionNode_MoveCircle(int instanceID, float radius, ActionNode_MoveCircle.Accuracy accuracy) : ActionNode_Base(instanceID)
{
    private readonly Vector3[] m_points = new Vector3[(int)accuracy];
    private readonly NavigationPath m_path = new();
    private State m_state;
    private int m_pointIndex;

    /// <summary>The number of corners.</summary>
    public enum Accuracy { _4 = 4, _8 = 8, _16 = 16 }
    public enum State { None, Running }

    public override Status Update()
    {
        if (self.targetGameObjectID != AIStatus.TARGET_ID_NONE)
        {
            m_state = State.None;
            return Status.Success;
        }
        if (m_state == State.None)
        {
            // With four corners they lie at 0, 90, 180 and 270 degrees.
            for (var i = 0; i < m_points.Length; i++)
                m_points[i] = position + radius * Turn(Vector3.UnitZ, 360f / m_points.Length * i);
            m_state = State.Running;
            return Status.Running;
        }
        if (agent.hasPath)
            return Status.Running;
        if (m_pointIndex >= m_points.Length)
            return Status.Success;
        // The index moves on even when no path is found, so such a corner is passed over instead
        // of being tried for ever.
        if (agent.CalculatePath(m_points[m_pointIndex++], m_path))
            agent.SetPath(m_path);
        return Status.Running;
    }

    public override void OnInitialize() => Restart();
    public override void OnTerminate(Status status) => Restart();

    private void Restart()
    {
        m_pointIndex = 0;
        agent.ResetPath();
    }
}
