/*
 * Follows the gauge above a body from its first hit to its end, and checks that a gauge that has
 * faded stays unseen. The tests act on the body or on the gauge itself, let the arena run, and
 * then read the gauge's state, slider, icons or alpha. The first works on a small template from
 * CreateTemplate, whose order of children it relies on; the second takes the real asset.
 */
namespace Kelvo.Battle.Character;

using Xunit;

/// <summary>What a body shows above itself.</summary>
public sealed class GaugeTests
{
    [Fact]
    public void AppearsWithTheFirstHitAndGoesWhenAllIsWell()
    {
        var arena = new Arena();
        // One empty slot for each condition type, so that a lookup by type finds an entry although
        // no sprite is loaded.
        arena.common.glimbleConditionSprites.AddRange(new Sprite?[(int)ConditionType.Max]);
        var body = arena.Add(Side.Enemy, default, change: desc => desc.usePrefabGauge = CreateTemplate());
        body.parameter.calc.hp = body.parameter.max.hp = 100;
        var gauge = body.hpGauge!;
        gauge.Initialize(100);
        // Child 1 is "icons", because CreateTemplate adds the slider before it.
        var icons = gauge.transform.Child(1).children;
        Assert.False(gauge.sceneObject.isActive);

        body.ApplyDamage(new Blow { value = 25, isTrueDamage = true });
        Assert.Equal((true, Gauge.State.Damage, 0.75f), (gauge.sceneObject.isActive, gauge.state, gauge.sceneObject.GetInChildren<Slider>().value));
        body.ApplyCondition(ConditionID.SpeedUp, 1, isForce: true, null, -1, 0);
        // One condition lights the first of the two icons and leaves the second dark.
        Assert.Equal([true, false], icons.Select(static icon => icon.sceneObject.isActive));
        body.ApplyRecover(25, -1);
        Assert.Equal(Gauge.State.Damage, gauge.state); // its state is still to be seen
        arena.Run(60);
        Assert.Equal(Gauge.State.Out, gauge.state);

        EngineObject.Destroy(body.sceneObject);
        arena.Run(0.1f);
        Assert.False(gauge.IsAlive());
        // The body has to take its copy of the template along, or gauges would pile up in the
        // scene.
        Assert.Null(Scenes.Find("gauge(Clone)", ""));
    }

    [Fact] // It would flash above all who cheer unhurt.
    public void OneThatHasGoneDoesNotComeBackToLeaveAgain()
    {
        var arena = new Arena();
        var gauge = arena.Add(Side.Self, default, change: static desc => desc.usePrefabGauge = resources.GetAsset<Template>("prefabs_battle", "Gauge_self")).hpGauge!;
        gauge.ChangeAnimation(Gauge.State.In);
        arena.Run(1);
        gauge.ChangeAnimation(Gauge.State.Out);
        arena.Run(1);
        // The gauge is already invisible here. A fade that began anew would still show it after
        // 0.1 seconds, so the alpha must be exactly 0.
        gauge.ChangeAnimation(Gauge.State.Out);
        arena.Run(0.1f);
        Assert.Equal(0, gauge.sceneObject.Get<CanvasGroup>().alpha);
    }

    /// <summary>The places in which bodies look for things.</summary>
    private static Template CreateTemplate()
    {
        var root = New("gauge", null);
        var gauge = New("gauge", root);
        gauge.Add<Gauge>();
        gauge.Add<Animator>();
        New("slider", gauge).Add<Slider>();
        var icons = New("icons", gauge);
        for (var i = 0; i < 2; i++)
        {
            var back = New("back", icons);
            back.Add<Image>();
            New("icon", back).Add<Image>();
        }
        return new(root);

        static SceneObject New(string name, SceneObject? parent) => SceneObject.CreatePrototype(name, new RectTransform(), parent);
    }
}
