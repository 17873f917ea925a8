namespace Kelvo.Intro.Sequence;

/// <summary>What all steps of the opening share.</summary>
public sealed class ControlData
{
    /// <summary>Goes with the scene: what has to last until then is bound to it.</summary>
    public required SceneObject owner;
    public required TextWindow textWindow;
    public IUserData? userData;

    /// <summary>What the steps of the sequence that runs now share.</summary>
    public T Get<T>() where T : class, IUserData =>
        userData as T ?? throw new InvalidOperationException($"The steps share {userData?.GetType().Name ?? "nothing"}, not {typeof(T).Name}. Put this step into the sequence that it is written for.");
}

/// <summary>What only the steps of one sequence share.</summary>
public interface IUserData;
