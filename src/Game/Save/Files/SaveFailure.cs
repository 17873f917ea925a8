namespace Kelvo.Save;

/// <summary>An error on its way to the <see cref="SaveResult"/>, with the operation in which it happened.</summary>
internal sealed class SaveFailure(string operation, Exception cause, params SaveResult.Detail[] details) : Exception(cause.Message, cause)
{
    public string operation { get; } = operation;
    public SaveResult.Detail[] details { get; } = details;

    public static T Name<T>(Func<T> work, string operation, params SaveResult.Detail[] details)
    {
        try
        {
            return work();
        }
        catch (Exception cause) when (cause is not SaveFailure)
        {
            throw new SaveFailure(operation, cause, details);
        }
    }

    public static void Name(Action work, string operation, params SaveResult.Detail[] details) => Name(() =>
    {
        work();
        return true;
    }, operation, details);
}
