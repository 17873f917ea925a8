namespace Kelvo.Battle.Character;

/// <summary>
/// A boss. It is gone as soon as it has no life left, but it stands until the battle has shown its defeat; the battle says when it
/// leaves something behind, too.
/// </summary>
public sealed class EnemyBoss : EnemyBase
{
    public override bool isBoss => true;

    public void StartDropCoroutine(bool isForceDropStone, bool isLastDrop) => Drop(isForceDropStone, isLastDrop);

    protected override CharacterComponent.Description CreateBodyDescription(EnemyDescription desc)
    {
        var body = base.CreateBodyDescription(desc);
        body.usePrefabGauge = desc.common.prefabGaugeBoss;
        body.isIgnoreDeadMotion = true;
        body.isIgnoreHPGaugeOut = true;
        return body;
    }

    protected override void Subscribe() => m_characterComponent.onDeadReserve.Subscribe(_ => Publish()).AddTo(this);
}
