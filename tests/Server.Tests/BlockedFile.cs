namespace Server.Tests;

/// <summary>Lets the server read a file, but not replace it: as if it had been killed just before.</summary>
internal sealed class BlockedFile : IDisposable
{
    private readonly string m_aside;

    public BlockedFile(string path) => Directory.CreateDirectory(m_aside = path + ".new");

    public void Dispose() => Directory.Delete(m_aside);
}
