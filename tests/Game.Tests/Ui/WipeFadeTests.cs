namespace Kelvo.Tests.Ui;

using Xunit;

public sealed class WipeFadeTests : ScreenFixture
{
    [Fact] // A scene change that fails over the closed cloth asks for the next one at once.
    public void AClothThatIsClosedTwiceOpensForGood()
    {
        var cloth = SceneObject.Copy(Bundle.Open("prefabs_fade")!.Load<Template>("Wipe")!, canvas.transform).Get<WipeFade>();
        cloth.Initialize();
        for (var i = 0; i < 2; i++)
        {
            cloth.RequestOut(default, default, 0);
            Wait(1);
            Assert.True(cloth.IsFinished());
        }
        cloth.RequestIn(0);
        Assert.False(cloth.IsFinished());
        Wait(2);
        Assert.True(cloth.IsFinished());
        Assert.False(cloth.transform.Child(0).sceneObject.isActive);
    }
}
