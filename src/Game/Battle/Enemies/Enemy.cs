namespace Kelvo.Battle.Character;

/// <summary>An ordinary enemy. It is gone when it has fallen.</summary>
public sealed class Enemy : EnemyBase
{
    protected override void Subscribe()
    {
        m_characterComponent.onDeadReserve.Subscribe(_ => PlayDeathVoice()).AddTo(this);
        m_characterComponent.onDead.Subscribe(_ =>
        {
            Publish();
            Drop();
        }).AddTo(this);
    }
}
