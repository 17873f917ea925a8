/*
 * Checks the panel that hands a web address to the browser and stays until it is closed. One panel
 * is used throughout: first for a page that opens, then for two addresses that cannot be shown.
 * The MemoryBrowser records what was opened, so the test can count the pages at the end.
 */
namespace Kelvo.Tests.Ui;

using Xunit;

public sealed class WebviewTests
{
    internal sealed class NoBrowser : IBrowser
    {
        public bool Open(string address) => false;
    }

    [Fact]
    public void PanelShowsOnePageUntilItIsClosed()
    {
        using var game = new GameHost();
        game.WaitForScene(ScenePath.TITLE_TITLE);
        var browser = (MemoryBrowser)Device.browser;
        var panel = SceneObject.Copy(resources.GetAsset<Template>("prefabs_sp_addition", "WebviewManager")).Get<WebviewManager>();
        var canvas = panel.Get<Canvas>();
        // Setup raises the canvas to the given 900, and closing must bring this value back.
        var order = canvas.sortingOrder;

        panel.Setup("https://example.org/some news", 900);
        // Ignored, because the panel is still showing the first page.
        panel.Setup("https://example.org/other");
        GameHost.Step(30);
        Assert.Equal(["https://example.org/some%20news"], browser.opened);
        Assert.Equal((true, 900), (panel.IsRunning, canvas.sortingOrder));
        game.Tap("WebviewManager(Clone)/Window/Close");
        GameHost.Step(3);
        Assert.Equal((false, false, order), (panel.IsRunning, panel.sceneObject.isActive, canvas.sortingOrder));

        // An address that is no page opens nothing, and the player learns of it.
        foreach (var (next, address, key) in new (IBrowser, string, Key)[] { (browser, "file:///etc/passwd", Key.Enter), (new NoBrowser(), "https://example.org/", Key.Escape) })
        {
            Device.browser = next;
            panel.Setup(address);
            GameHost.Step(30);
            Assert.EndsWith(address, GameHost.Find("WebviewManager(Clone)/Window/Words")!.Get<Text>().text);
            GameHost.Press(key); // those that decide and lead back close it, too
            GameHost.Step(30);
            Assert.False(panel.IsRunning);
        }
        // Still the one page from the beginning, so the file address never reached the browser.
        Assert.Single(browser.opened);
        Assert.Empty(game.errors);
    }
}
