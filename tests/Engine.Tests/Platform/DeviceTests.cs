namespace Engine.Tests.Platform;

using Engine.Platform;
using Xunit;

public sealed class DeviceTests
{
    [Theory]
    [InlineData("de_DE.UTF-8", SystemLanguage.German)]
    [InlineData("ja-JP", SystemLanguage.Japanese)]
    [InlineData("zh_TW.UTF-8", SystemLanguage.ChineseTraditional)]
    [InlineData("zh-Hans-HK", SystemLanguage.ChineseSimplified)]
    [InlineData("zh", SystemLanguage.Chinese)]
    [InlineData("C.UTF-8", SystemLanguage.Unknown)]
    [InlineData("", SystemLanguage.Unknown)]
    public void ALocaleNamesItsLanguage(string locale, SystemLanguage expected) => Assert.Equal(expected, SystemLanguages.Parse(locale));

    [Theory]
    [InlineData("https://example.org/terms#de", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("calc.exe", false)]
    [InlineData("", false)]
    public void OnlyWebPagesReachTheBrowser(string address, bool expected) => Assert.Equal(expected, new MemoryBrowser().Open(address));

    [Fact]
    public void ATypedLineGoesToWhoeverOpenedIt()
    {
        var entry = new TextEntry();
        var given = entry.Open("");
        var name = entry.Open("");
        Assert.True(given.wasCancelled);

        name.Write("Pip");
        name.Finish();
        name.Write("!");
        Assert.Equal("Pip", name.text);
        Assert.True(name.isDone);
        Assert.Null(entry.current);
    }
}
