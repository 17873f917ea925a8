namespace Server.Wire;

/// <summary>How a call has ended, and what the game gets if it went well.</summary>
/// <param name="fields">A record; each property becomes a field.</param>
internal sealed record Result(Code code, object fields, byte[]? binary = null)
{
    public static Result done { get; } = new(Code.Done, new());

    public static Result Done(object fields, byte[]? binary = null) => new(Code.Done, fields, binary);
    public static implicit operator Result(Code code) => new(code, new());
}
