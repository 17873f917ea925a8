namespace Engine;

/// <summary>Layers of states and the rules by which one follows the other. Shared by all animators that use it.</summary>
public sealed class AnimatorController : DataAsset
{
    public AnimatorParameter[] parameters = [];
    public AnimatorLayer[] layers = [];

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
    public string name = "";

    /// <summary>Worked out from the name if 0.</summary>
    public int id;

    public AnimatorParameterKind kind;
    public float value;

    internal int hash => id != 0 ? id : id = Crc32.Of(name);
}

public sealed class AnimatorLayer
{
    public string name = "";

    /// <summary>The first state is the default.</summary>
    public AnimatorState[] states = [];

    /// <summary>Tested in every state, before the state's own.</summary>
    public AnimatorTransition[] anyState = [];

    private Dictionary<int, AnimatorState>? m_byId;

    public AnimatorState? Find(int id)
    {
        m_byId ??= states.ToDictionary(static state => state.hash);
        return m_byId.GetValueOrDefault(id);
    }
}

public sealed class AnimatorState
{
    public string name = "";

    /// <summary>The id by which code calls the state; worked out from the name if 0.</summary>
    public int id;

    public Motion? motion;

    /// <summary>Seconds of a state without a motion.</summary>
    public float length;

    public bool isLooping;
    public float speed = 1;

    /// <summary>The name of a float parameter that scales the speed, also backwards.</summary>
    public string speedParameter = "";

    public AnimatorTransition[] transitions = [];

    private int m_speedParameterId;

    internal int hash => id != 0 ? id : id = Crc32.Of(name);
    internal int speedParameterId => m_speedParameterId != 0 ? m_speedParameterId : m_speedParameterId = Crc32.Of(speedParameter);
    internal float duration => motion?.length ?? length;
    internal bool repeats => motion?.isLooping ?? isLooping;
}

/// <summary>Leads to another state when all its conditions hold, and, if asked, only after the end of the present one.</summary>
public sealed class AnimatorTransition
{
    public string to = "";
    public bool atEnd;
    public AnimatorCondition[] conditions = [];

    private int m_toHash;
    internal int toHash => m_toHash != 0 ? m_toHash : m_toHash = Crc32.Of(to);
}

public enum AnimatorTest { IsSet, IsNotSet, Above, Below }

public sealed class AnimatorCondition
{
    public string parameter = "";
    public AnimatorTest test;
    public float value;

    private int m_hash;
    internal int hash => m_hash != 0 ? m_hash : m_hash = Crc32.Of(parameter);
}
