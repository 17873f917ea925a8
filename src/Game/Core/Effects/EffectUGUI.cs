/*
 * Places a picture, hangs it on the parent it is given and starts its animation, then copies the
 * main camera's rotation in each update to stay parallel to the view.
 */
namespace Kelvo.Effect;

/// <summary>A picture in the world that always faces the camera.</summary>
public sealed class EffectUGUI : EffectBase
{
    protected override void OnCreated() => m_animator = sceneObject.FindInChildren<Animator>();

    public void Create(EffectData row) => SetData(row, ActionType.GUI);

    public override void Initialize(Vector3 pos, Quaternion rot, Transform? parent)
    {
        Place(pos, rot);
        transform.SetParent(parent);
        Play();
    }

    protected override void OnUpdate()
    {
        // While there is no main camera, the picture keeps the rotation it has.
        if (EngineCamera.main is { } camera)
            transform.rotation = camera.transform.rotation;
    }

    public void Play() => Play(STATE_HASH_START, 0, 0);
    public override void Terminate() => Stop();
    public override bool IsFinished() => m_animator.IsFinished(0);
}
