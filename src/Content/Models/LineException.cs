namespace Content.Models;

/// <summary>Something in a description that cannot be read.</summary>
public sealed class LineException(string file, int line, string message, Exception? cause = null) : Exception(message, cause)
{
    public readonly string file = file;
    public readonly int line = line;
}
