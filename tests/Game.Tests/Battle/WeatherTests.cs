/*
 * Checks what a dungeon's BattleRenderSetting does to the scene: the rain it creates and the light
 * it changes. LookOf loads the setting from the bundle, so a Session has to be open first, which
 * the constructor sees to.
 */
namespace Kelvo.Battle;

using Xunit;

public sealed class WeatherTests
{
    public WeatherTests() => Session.Begin();

    private static BattleRenderSetting LookOf(DungeonID dungeon) =>
        Bundle.Open("datas_battle")!.Load<BattleRenderSettingSet>("BattleRenderSettingSet")!.GetSettingData(dungeon, -1, -1);

    [Fact]
    public void ItRainsWhereverTheCameraLooks()
    {
        var camera = new SceneObject("Camera") { tag = "MainCamera" }.Add<EngineCamera>();
        camera.transform.rotation = Rotations.Euler(40, 0, 0);
        var rain = LookOf(DungeonID.water1).CreateScreenEffect()!;
        for (var x = 0; x < 400; x += 7)
        {
            // The camera stands 50 behind this point along its view, so it looks straight at it.
            var middle = new Vector3(x, 0, -3 * x);
            camera.transform.position = middle - camera.transform.forward * 50;
            GameLoop.Step(1 / 60f);
            var squares = rain.transform.children.Select(static square => square.position).ToList();
            // Squares are 40 wide, so a point is covered if a centre lies within 20 on both axes.
            // At x = 7 the point (37, -1) is covered by the square at (40, 0).
            Assert.All([new(-30, 0, -20), new(30, 0, 20), Vector3.Zero], seen =>
                Assert.Contains(squares, square => MathF.Abs(square.X - middle.X - seen.X) <= 20 && MathF.Abs(square.Z - middle.Z - seen.Z) <= 20));
            // Whole squares only, or the drops would be seen to go along.
            Assert.All(squares, static square => Assert.Equal((0, 0), (square.X % 40, square.Z % 40)));
        }
    }

    [Fact]
    public void CloudsTakeLightFromTheirPlaceAlone()
    {
        var look = LookOf(DungeonID.water1);
        var morning = Scenery.current.sky;
        look.Shade(Scenery.current);
        Assert.Equal(morning, Scenery.current.sky);

        var place = new SceneObject("Place").Add<Scenery>();
        // Now that a place has its own Scenery, the same call that changed nothing above has to
        // darken it.
        look.Shade(Scenery.current);
        Assert.True(place.sky.X < morning.X);
        Assert.Null(LookOf(DungeonID.grass1).CreateScreenEffect());
    }
}
