namespace Kelvo.Battle.AI.BehaviourTree;

/// <summary>Takes the actions of one body on that go on in every frame.</summary>
internal sealed class ActionRunner : Component
{
    private static readonly Predicate<ActionNode_Lasting> s_isOver = static action => !action.Advance();

    private readonly List<ActionNode_Lasting> m_actions = [];

    public static ActionRunner Of(SceneObject body) => body.Find<ActionRunner>() ?? body.Add<ActionRunner>();

    public void Add(ActionNode_Lasting action)
    {
        if (!m_actions.Contains(action))
            m_actions.Add(action);
    }

    protected override void OnUpdate()
    {
        if (m_actions.Count > 0)
            m_actions.RemoveAll(s_isOver);
    }
}
