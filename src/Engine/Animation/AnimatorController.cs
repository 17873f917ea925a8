namespace Engine;

/// <summary>Layers of states and the rules by which one follows the other. Shared by all animators that use it.</summary>
public sealed class AnimatorController : DataAsset
{
    public AnimatorParameter[] m_parameters = [];
    public AnimatorLayer[] m_layers = [];

    private readonly HashSet<int> m_reported = [];

    /// <summary>Logs once what is called for but not there.</summary>
    internal void Report(int id, string what)
    {
        if (m_reported.Add(id))
            Log.Warning($"Animator controller '{name}' has no {what} {id} (0x{id:X8}). Add it to the controller, or give the state that id.");
    }
}

public enum AnimatorParameterKind { Trigger, Bool, Float }

public sealed class AnimatorParameter
{
    public string m_name = "";

    /// <summary>Worked out from the name if 0.</summary>
    public int m_id;

    public AnimatorParameterKind m_kind;
    public float m_value;

    public int id => m_id != 0 ? m_id : m_id = Crc32.Of(m_name);
}

public sealed class AnimatorLayer
{
    public string m_name = "";

    /// <summary>The first state is the default.</summary>
    public AnimatorState[] m_states = [];

    /// <summary>Tested in every state, before the state's own.</summary>
    public AnimatorTransition[] m_anyState = [];

    private Dictionary<int, AnimatorState>? m_byId;

    public AnimatorState? Find(int id)
    {
        m_byId ??= m_states.ToDictionary(static state => state.id);
        return m_byId.GetValueOrDefault(id);
    }
}

public sealed class AnimatorState
{
    public string m_name = "";

    /// <summary>The id by which code calls the state; worked out from the name if 0.</summary>
    public int m_id;

    public Motion? m_motion;

    /// <summary>Seconds of a state without a motion.</summary>
    public float m_length;

    public bool m_isLooping;
    public float m_speed = 1;

    /// <summary>The name of a float parameter that scales the speed, also backwards.</summary>
    public string m_speedParameter = "";

    public AnimatorTransition[] m_transitions = [];

    private int m_speedParameterId;

    public int id => m_id != 0 ? m_id : m_id = Crc32.Of(m_name);
    internal int speedParameterId => m_speedParameterId != 0 ? m_speedParameterId : m_speedParameterId = Crc32.Of(m_speedParameter);
    public float length => m_motion?.length ?? m_length;
    public bool isLooping => m_motion?.isLooping ?? m_isLooping;
}

/// <summary>Leads to another state when all its conditions hold, and, if asked, only after the end of the present one.</summary>
public sealed class AnimatorTransition
{
    public string m_to = "";
    public bool m_atEnd;
    public AnimatorCondition[] m_conditions = [];

    private int m_toId;
    public int toId => m_toId != 0 ? m_toId : m_toId = Crc32.Of(m_to);
}

public enum AnimatorTest { IsSet, IsNotSet, Above, Below }

public sealed class AnimatorCondition
{
    public string m_parameter = "";
    public AnimatorTest m_test;
    public float m_value;

    private int m_id;
    public int id => m_id != 0 ? m_id : m_id = Crc32.Of(m_parameter);
}
