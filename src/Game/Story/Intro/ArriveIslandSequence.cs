namespace Kelvo.Intro;

/// <summary>A ship brings the player to the isle. Ship and camera ride on carriers of their own.</summary>
public sealed class ArriveIslandSequence : KvMonoBehaviour
{
    [Authored] private ModelSet m_shipSet;
    [Authored] private ModelSet m_cameraLocatorSet;
    [Authored] private ModelSet m_shipLocatorSet;
    [Authored] private SequenceExecutor m_executor;

    private EngineCamera m_camera;
    private SceneObject m_island;
    private SceneObject m_ship;
    private SceneObject m_shipLocator;
    private SceneObject m_cameraLocator;

    public sealed class ModelSet
    {
        public required Template m_model;
        public AnimatorController? m_animatorController;

        public SceneObject Instantiate()
        {
            var made = SceneObject.Copy(m_model);
            if (made.Find<Animator>() is { } animator)
                animator.controller = m_animatorController;
            return made;
        }
    }

    public async Flow Initialize(EngineCamera camera, ControlData controlData)
    {
        m_camera = camera;
        m_ship = m_shipSet.Instantiate();
        m_shipLocator = m_shipLocatorSet.Instantiate();
        m_cameraLocator = m_cameraLocatorSet.Instantiate();
        m_ship.transform.SetParentClean(m_shipLocator.transform);
        m_camera.transform.SetParentClean(m_cameraLocator.transform);
        m_camera.transform.rotation *= Rotations.Euler(0, 180, 0);
        await Step.nextFrame;

        m_island = SceneObject.Copy(new Asset<Template>("prefabs_island/Island").Load());
        var island = m_island.Get<IsLandController>();
        island.Initialize();
        island.ChangeState(IsLandController.EffectType.Intro);
        await Step.nextFrame;

        controlData.userData = new ArriveIslandData(m_shipLocator.Find<Animator>(), m_cameraLocator.Find<Animator>());
        m_executor.Initialize(controlData);
        SoundManager.instance.PlayBGM(EventID.Play_BGM_Opening, EventID.Stop_BGM);
        EventID.Play_SE_WORLD_SEAWAVE.Post();
    }

    public Flow Execute() => m_executor.Execute();

    public async Flow Terminate()
    {
        m_camera.transform.SetParent(null);
        foreach (var made in new[] { m_island, m_ship, m_shipLocator, m_cameraLocator })
            Destroy(made);
        await Step.nextFrame;
    }
}
