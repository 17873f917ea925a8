namespace Server;

/// <summary>An HTTP status and a JSON text.</summary>
public sealed record ServerReply(int status, byte[] body);
