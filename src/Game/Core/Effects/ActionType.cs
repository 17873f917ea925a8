namespace Kelvo.Effect;

/// <summary>How an effect is put together.</summary>
public enum ActionType
{
    /// <summary>One template that plays once.</summary>
    Normal,

    /// <summary>Nothing is built for it.</summary>
    Touch,

    /// <summary>A picture that faces the camera.</summary>
    GUI,

    /// <summary>Three templates: it comes, goes on until it is told to end, and goes.</summary>
    Loop,
}
