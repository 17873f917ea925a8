/*
 * Places an effect and plays its start state at once, then reports it finished when the animator
 * found in OnCreated says so; OnCreated must therefore run before IsFinished is asked.
 */
namespace Kelvo.Effect;

/// <summary>An effect of one piece that plays once.</summary>
public sealed class EffectSimple : EffectBase
{
    protected override void OnCreated() => m_animator = Find<Animator>();

    public void Create(EffectData row) => SetData(row, ActionType.Normal);

    public override void Initialize(Vector3 pos, Quaternion rot, Transform? parent)
    {
        Place(pos, rot);
        Play();
    }

    public void Play() => Play(STATE_HASH_START, 0, 0);
    public override void Terminate() => Stop();
    public override bool IsFinished() => m_animator.IsFinished(0);
}
