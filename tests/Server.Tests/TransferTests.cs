namespace Server.Tests;

using Xunit;

public sealed class TransferTests
{
    private static readonly byte[] s_image = [1, 2, 3];

    [Fact]
    public void GameGoesOnElsewhereAndComesBack()
    {
        using var at = new ServerFixture();
        var (old, other) = (at.CreateGame(), at.CreateGame());
        Assert.Equal(at.clock.now.ToUnixTimeMilliseconds(), old.Backup("Pip1", s_image).Number("BackupDate"));
        var key = old.backupKey;

        Assert.Equal(s_image, other.StartTransfer("pIP1", key.ToLowerInvariant()).binary);
        Assert.Equal(0, other.CompleteTransfer("Pip1", key));
    }
}
