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

    [Fact]
    public void ProgramWhoseFolderHasBeenTakenAwayHasTheNewOne()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Nobody can take a folder away there whose files are open.");
        var folder = Directory.CreateTempSubdirectory("hold").FullName;
        using (var first = FolderHold.TryTake(folder)!)
        {
            Directory.Move(folder, folder + "-away");
            Assert.False(first.AnswerCall());
            Assert.Null(FolderHold.TryTake(folder));
            Assert.True(first.AnswerCall());
        }
        Directory.Delete(folder, recursive: true);
        Directory.Delete(folder + "-away", recursive: true);
    }
}
