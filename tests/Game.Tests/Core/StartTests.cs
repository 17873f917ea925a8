/*
 * Starts the whole game twice on the same in-memory files and keys, so that the second run has to
 * live with what the first one saved.
 */
namespace Kelvo.Tests.Core;

using Engine.Platform;
using Kelvo.GameSystem;
using Kelvo.Scene;
using Xunit;

public sealed class StartTests
{
    [Fact]
    public void GameStartsSavesAndStartsAgain()
    {
        var (files, keys) = (new MemoryFiles(), new MemoryKeyStore());
        using (var game = new GameHost(files, keys))
        {
            game.WaitForScene(ScenePath.TITLE_TITLE);
            Assert.Equal(1, GameData.instance.savedata.characterStorage.GetDataCount());
            Assert.Empty(game.errors);
        }
        // The first host is disposed by now; the count must still be 1, neither lost nor doubled.
        using var again = new GameHost(files, keys);
        again.WaitForScene(ScenePath.TITLE_TITLE);
        Assert.Equal(1, GameData.instance.savedata.characterStorage.GetDataCount());
        Assert.Empty(again.errors);
    }
}
