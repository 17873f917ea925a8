namespace Engine.Tests.Platform;

using System.Net.Http;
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

    [Fact]
    public void AMessageEndsInTimeEvenIfNobodyEverAnswers()
    {
        using var session = Session.Begin();
        var nobody = new Nobody();
        Device.network = new(nobody, static () => throw new InvalidOperationException("Nobody is there."));
        using var request = WebRequest.Post("https://example.org", new StringContent(""), TimeSpan.FromMilliseconds(10));
        var hasEnded = SpinWait.SpinUntil(() => request.isDone, TimeSpan.FromSeconds(10)) && request.hasTimedOut;
        nobody.answer.SetResult(new()); // for whatever waits for all that goes on
        Assert.True(hasEnded);
    }

    private sealed class Nobody : HttpMessageHandler
    {
        public readonly TaskCompletionSource<HttpResponseMessage> answer = new();

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken) => answer.Task;
    }
}
