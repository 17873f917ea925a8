/*
 * Tests the scene objects that show a creature: size and colliders, ring, motions, and the fields
 * that render models to textures. The constructor fills the volume and camera tables and then
 * initializes the factory with them. Models are real ones from the resources, and their animation
 * moves on only through GameLoop.Step, so tests have to step frames before they look at the
 * result.
 */
namespace Kelvo.Glimble;

using Xunit;

public sealed class ModelTests
{
    private const MonsterNo WITH_MODEL = MonsterNo.Tassleep;

    private readonly CreatureFixture m_fixture = new();
    private readonly GlimbleObjectFactory m_factory = new();

    public ModelTests()
    {
        m_fixture.creatures.m_glimbleVolumeSet.m_volume = [.. Enumerable.Range(0, (int)MonsterNo.Max).Select(_ => new GlimbleVolume { m_navMeshAgentHeight = 4, m_navMeshAgentRadius = 2 })];
        // The second row has a camera position of its own, which the field test at the end looks
        // for.
        m_fixture.creatures.m_inFrameDataSet.m_datas = [new(), new() { m_cameraPosition = new(0, 2, 9) }];
        m_factory.Initialize(m_fixture.creatures);
    }

    [Fact]
    public void StonesMakeACampCreatureLarger()
    {
        var model = m_factory.CreateBasecamp(WITH_MODEL, 0, true, new(3, 0, 0), Quaternion.Identity, Side.Self, null,
            new() { passivePotentialParameter = new() { modelScalePercent = 0.5f } }, addShadow: true)!;
        Assert.Equal(("Self", 9, new Vector3(1.5f), new Vector3(3, 0, 0)), (model.tag, model.layer, model.transform.localScale, model.transform.position));
        // A bonus of 0.5 makes the scale 1.5. The collider radius becomes 2 * 1.5 = 3 and the
        // agent's height 4 * 1.5 = 6, while the agent's radius stays at the 2 of the table.
        Assert.Equal((3f, 6f, 2f), (model.Get<SphereCollider>().radius, model.Get<NavigationAgent>().height, model.Get<NavigationAgent>().radius));
        Assert.NotNull(model.GetInChildren<GlimbleShadow>().root);
    }

    [Fact]
    public void OneWithoutARareColourWearsItsOwn()
    {
        // Asking for a model of Null ends in an exception and not in a null result, whereas a rare
        // WITH_MODEL must still get a body.
        Assert.Throws<InvalidDataException>(() => Create(MonsterNo.Null, isRare: true));
        Assert.NotNull(Create(WITH_MODEL, isRare: true));

        SceneObject Create(MonsterNo species, bool isRare) =>
            m_factory.Create(species, 0, isRare, default, Quaternion.Identity, Side.Default, false, GlimbleObjectFactory.RingType.None);
    }

    [Fact]
    public void RingFillsWhileASkillRests()
    {
        var model = m_factory.CreateWithNavMesh(WITH_MODEL, 0, false, default, Quaternion.Identity, Side.Self, new() { m_speed = 7 }, false, GlimbleObjectFactory.GetRingType(1))!;
        Assert.Equal(7, model.Get<NavigationAgent>().speed);
        var (ring, charge) = (model.GetInChildren<GlimbleRing>(), model.transform.FindChildRecursive("charge")!);
        GameLoop.Step(0.02f);
        Assert.False(charge.sceneObject.isActive);
        ring.ChargeStart();
        ring.ChargeProgress(0.5f);
        // A very short frame is enough to apply the progress; the tolerance below allows for small
        // movement within it.
        GameLoop.Step(0.001f);
        Assert.True(charge.sceneObject.isActive);
        Assert.Equal(0.55f, charge.localScale.X, 0.01f);
        ring.ChargeEnd();
        GameLoop.Step(0.02f);
        GameLoop.Step(0.02f);
        Assert.False(charge.sceneObject.isActive);
    }

    [Fact]
    public void MotionsBeginAndEnd()
    {
        var body = m_factory.Create(WITH_MODEL, 0, false, default, Quaternion.Identity, Side.Enemy, false, GlimbleObjectFactory.RingType.None)!.Get<GlimbleAnimationComponent>();
        GameLoop.Step(0.02f);
        body.Change(Motion.Attack);
        // Nothing has been stepped since Change, so the body is not in Attack yet. The plain
        // question says it has not finished; the one that checks the state says true for a motion
        // the body is not in. The same holds for AttackEnd further down.
        Assert.Equal((false, true), (body.IsStateFinisehd(Motion.Attack), body.IsStateFinisehdWithCheckState(Motion.Attack)));
        Assert.True(RunUntil(() => body.IsStateFinisehd(Motion.Attack)));

        // An end that nobody has heard does not end the next beginning.
        body.Change(Motion.AttackEnd);
        body.Change(Motion.AttackStart);
        Assert.True(RunUntil(() => body.IsStateFinisehd(Motion.AttackStart)));
        GameLoop.Step(0.02f);
        Assert.True(body.IsStateFinisehdWithCheckState(Motion.AttackEnd));

        // Who is worn out stays down until it gets up again.
        body.Change(Motion.Dead);
        Assert.True(RunUntil(() => body.IsStateFinisehd(Motion.Dead)));
        body.Change(Motion.Joy);
        // This uses up all frames of RunUntil: Joy must not even begin after Dead, and Return is
        // what releases the body.
        Assert.False(RunUntil(() => body.IsStateFinisehd(Motion.Joy)));
        body.Change(Motion.Return);
        Assert.True(RunUntil(() => body.IsStateFinisehd(Motion.Return)));
    }

    [Fact]
    public void EveryFieldShowsOnlyItsOwnModels()
    {
        var fields = SceneObject.Copy(resources.GetAsset<Template>("prefabs_resident", "GlimbleRenderTexture")).Get<GlimbleRenderTexture>();
        fields.Initialize(m_fixture.creatures);
        Assert.Equal(3, fields.fieldMax);
        // Fields count from 0, so 3 is one too many. The caller gets an object named Failed and no
        // exception.
        Assert.Equal("Failed", fields.CreateModel(3, WITH_MODEL, 0, false, false, GlimbleObjectFactory.RingType.None).name);

        var model = fields.CreateModel(1, WITH_MODEL, 0, false, false, GlimbleObjectFactory.RingType.None);
        fields.SetupInFrame(1, MonsterNo.Tassleep);
        var cameras = fields.sceneObject.FindAll<EngineCamera>(includeInactive: true);
        // The model and its effect child both have to be visible to the camera of field 1.
        // Inactive cameras are included so that the list keeps one entry per field.
        Assert.Equal([false, true, false], cameras.Select(camera => camera.Sees(model) && camera.Sees(model.transform.FindChildRecursive("effect00")!.sceneObject)));
        Assert.Equal(new Vector3(0, 2, 9), cameras[1].transform.position);
        Assert.Distinct(cameras.Select(camera => camera.targetTexture));
    }

    private static bool RunUntil(Func<bool> condition)
    {
        // The condition is checked before each step, so one that holds already costs no frame. The
        // limit is 300 frames of 0.02, six seconds of game time, and false means it was not met by
        // then.
        for (var frame = 0; frame < 300; frame++)
        {
            if (condition())
                return true;
            GameLoop.Step(0.02f);
        }
        return false;
    }
}
