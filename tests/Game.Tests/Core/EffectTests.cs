/*
 * Checks how EffectManager builds effects, lends them out, takes them back and uses them again.
 * The fixture starts the game, whose tables the pool needs, and the constructor then sets up the
 * pool. Tests get effects through Create and let time pass in frames of a sixtieth of a second, in
 * which effects end and the pool takes them back. Whether an effect is lent out is read from
 * isUse, and whether it was used again from its being the same object.
 */
namespace Kelvo.Effect;

using Xunit;

public class EffectTests
{
    private readonly GameFixture m_fixture = new();
    private readonly EffectManager m_pool;

    public EffectTests()
    {
        m_pool = new SceneObject("EffectManager").Add<EffectManager>();
        m_pool.Initialize();
    }

    private static void Wait(float seconds)
    {
        for (var time = 0f; time < seconds; time += 1 / 60f)
            GameLoop.Step(1 / 60f);
    }

    /// <summary>
    /// A negative life sets no limit: a single animation still ends by itself, while a loop goes on
    /// until it is told to end.
    /// </summary>
    private EffectBase Create(Types type, bool isAutoDelete = true, float life = -1) =>
        m_pool.Create(type, new(1, 2, 3), Quaternion.Identity, null, isAutoDelete, life)!;

    [Fact]
    public void EveryEffectOfTheTableCanBePlayedAndGivenBack()
    {
        foreach (var row in m_fixture.game.effectDataSet.m_datas)
        {
            // Without automatic return the effect stays in use until the Delete below, however
            // short it is.
            var effect = Create(row.effectType, isAutoDelete: false);
            Assert.True(effect is { isUse: true }, $"{row.effectType} cannot be built.");
            Assert.False(effect.IsFinished(), $"{row.effectType} is over before it begins.");
            m_pool.Delete(effect);
        }
    }

    [Fact]
    public void EffectsAreLentOutAgain()
    {
        var first = Create(Types.E_BD_Wool);
        var second = Create(Types.E_BD_Wool);
        Assert.NotSame(first, second);

        Wait(1); // both animations are over
        Assert.False(first.isUse || second.isUse || first.sceneObject.isActive);
        // The pool hands back the same object, but only for the same type.
        Assert.Same(first, Create(Types.E_BD_Wool));
        Assert.NotSame(first, Create(Types.E_BD_Rain));
    }

    /// <summary>
    /// A life of 0.2 seconds is 12 frames, so the effect is still in use after 6 and back after 18.
    /// </summary>
    [Theory]
    [InlineData(true, 0, 1, false)] // no time left: back at once
    [InlineData(true, .2f, 6, true)]
    [InlineData(true, .2f, 18, false)] // its time is up, though it would go on for ever
    [InlineData(false, .2f, 60, true)] // its user gives it back
    public void ALifeEndsAnEffect(bool isAutoDelete, float life, int frames, bool isUsed)
    {
        var effect = Create(Types.E_BR_Wool, isAutoDelete, life);
        for (var frame = 0; frame < frames; frame++)
            GameLoop.Step(1 / 60f);
        Assert.Equal(isUsed, effect.isUse);
    }

    [Fact]
    public void WhatItsUserGivesBackTheSweepLeavesToTheNextUser()
    {
        var effect = Create(Types.E_BR_Wool, life: .1f);
        m_pool.Delete(effect);
        Assert.Same(effect, Create(Types.E_BR_Wool, isAutoDelete: false));
        // This is well past the 0.1 seconds that the first user asked for. If that life were still
        // counted, the effect would be taken from its second user.
        Wait(.5f);
        Assert.True(effect.isUse);
    }

    [Fact]
    public void ALoopComesGoesOnAndGoes()
    {
        var effect = Create(Types.E_BG_Rain);
        // Two of the three shapes are hidden at first, so inactive ones must be included. The list
        // stays valid to the end, as the pool lends out the same effect again.
        var shapes = effect.sceneObject.FindAll<ModelRenderer>(includeInactive: true);
        string Shown() => string.Join(' ', shapes.Select(shape => shape.sceneObject.isActiveInHierarchy ? 1 : 0));
        Assert.Equal("1 0 0", Shown());
        Wait(5);
        Assert.Equal("0 1 0", Shown());

        // From the loop, the end shows in the same frame, with no step between.
        effect.PlayEndEffect();
        Assert.Equal("0 0 1", Shown());
        Wait(1);
        Assert.False(effect.isUse);

        // Told to end while it still comes, it goes at once.
        Assert.Same(effect, Create(Types.E_BG_Rain));
        Assert.Equal("1 0 0", Shown());
        effect.PlayEndEffect();
        Wait(.2f);
        Assert.Equal("0 0 1", Shown());
    }

    [Fact]
    public void AnEmptiedPoolBuildsAnew()
    {
        var effect = Create(Types.E_BD_Wool);
        m_pool.Destroy();
        GameLoop.Step(1 / 60f);
        Assert.False(effect.IsAlive());
        Assert.True(Create(Types.E_BD_Wool).IsAlive());
    }

    [Fact]
    public void PreparedEffectsWaitToBeLentOut()
    {
        // Wool is named twice and so built twice, which makes three with the rain. Two wools can
        // then be lent out without building, and the third makes four.
        m_fixture.Run(m_pool.PreCreateAsyncWhenAll([Types.E_BD_Wool, Types.E_BG_Rain, Types.E_BD_Wool]));
        Assert.Equal(3, Built());
        Create(Types.E_BD_Wool);
        Create(Types.E_BD_Wool);
        Assert.Equal(3, Built());
        Create(Types.E_BD_Wool);
        Assert.Equal(4, Built());

        static int Built() => Scenes.AllRoots().Count(root => root.sceneObject.Find<EffectBase>() != null);
    }
}
