namespace Engine.Tests.Platform;

using Engine.Platform;
using Xunit;

public sealed class FolderHoldTests
{
    [Fact]
    public async Task OneProgramHasTheFolderAndHearsOfTheNext()
    {
        var folder = Directory.CreateTempSubdirectory("hold").FullName;
        using (var first = FolderHold.TryTake(folder)!)
        {
            Assert.False(first.AnswerCall());
            var second = Task.Run(() => FolderHold.TryTake(folder), TestContext.Current.CancellationToken);
            while (!first.AnswerCall())
                await Task.Yield();
            Assert.Null(await second);
        }
        using (var next = FolderHold.TryTake(folder))
            Assert.False(next!.AnswerCall());
        Directory.Delete(folder, recursive: true);
    }
}
