namespace Kelvo.Battle.Gimmick;

/// <summary>
/// A rock or tree that skills can break. Its template holds the whole thing, the pieces it breaks into, and the mark that stays
/// on the ground.
/// </summary>
public sealed class BreakableObstacle : KvMonoBehaviour, IDamageable, IDieable
{
    private const float EXPLOSION_FORCE = 1000;
    private const float EXPLOSION_RADIUS = 10;
    private const float SHRINK_SECOND = 0.2f;

    /// <summary>Tweens that camera and HUD can count on.</summary>
    private const int KEPT_TWEEN_NUM = 20;

    private static readonly TimeSpan s_piecesStay = TimeSpan.FromSeconds(2);

    [Authored] private int m_hpMax = 1;
    [Authored] private int m_hp = 1;
    [Authored] private Type m_Type = Type.Rock_L;

    private readonly ReactiveProperty<bool> m_isBreak = new();
    private readonly AIStatus m_AIStatus = new() { targetingPriority = (int)TargetingPriority.Ignore };
    private SceneObject m_breakNode;
    private SceneObject m_normalNode;
    private SceneObject m_markNode;

    public enum Type { Rock_S, Rock_L, Tree_S, Tree_L }

    public ReadOnlyReactiveProperty<bool> isBreak => m_isBreak;
    public int hp => m_hp;

    protected override void OnCreated()
    {
        m_breakNode = FindNode("break00");
        m_normalNode = FindNode("normal");
        m_markNode = FindNode("mark");
    }

    protected override void OnStart()
    {
        var size = Get<BoxCollider>().size;
        _ = new ObjectComponent(sceneObject, m_AIStatus, new Vector2(size.X, size.Z).Length() / 2);
        m_isBreak.Where(static isBroken => isBroken).Delay(s_piecesStay).Subscribe(_ => ClearPieces()).AddTo(this);
    }

    protected override void OnDestroyed() => ObjectComponent.Destroy(sceneObject);

    public int ApplyUseHP(float nowHPRatio) => this.ApplyUseHP(nowHPRatio, m_hp, transform);

    public void ApplyDamage(float hpRatio, bool isTrueDamage) => ApplyDamage(Blow.Plain(MathF.Floor(m_hpMax * hpRatio), transform, isTrueDamage));

    public void ApplyDamage(Blow damage)
    {
        var value = DamageCalculator.CalculateAttackerDamage(damage, 0, out var isCritical);
        if (value > 0)
        {
            this.CreateHitEffect(damage.effectTypeHit, isCritical, transform.position, transform.rotation);
            effects.Create(Types.E_EF_damage_gimmick, transform.position, transform.rotation);
        }
        m_hp = Math.Max(m_hp - (int)value, 0);
        if (m_hp < 1)
            Break(damage.positon);
        damage.hitCount++;
    }

    public void ApplyDeath()
    {
        m_hp = 0;
        Break(transform.position);
    }

    private void Break(Vector3 center)
    {
        if (m_isBreak.Value)
            return;
        m_isBreak.Value = true;
        m_AIStatus.lifeState = AIStatus.LifeState.DeadReserve;
        (m_Type switch
        {
            Type.Rock_S => EventID.Play_SE_BATTLE_ROCK_S,
            Type.Tree_S => EventID.Play_SE_BATTLE_WOOD_S,
            Type.Tree_L => EventID.Play_SE_BATTLE_WOOD_L,
            _ => EventID.Play_SE_BATTLE_ROCK_L,
        }).Post(sceneObject);

        m_breakNode.SetActive(true);
        foreach (var piece in m_breakNode.transform.children)
            piece.sceneObject.Find<Body>()?.AddExplosion(EXPLOSION_FORCE, center, EXPLOSION_RADIUS, upward: 0);
        m_normalNode.SetActive(false);
        m_markNode.SetActive(true);
    }

    /// <summary>Shrinks as many pieces as there is room for tweens; the rest goes with them.</summary>
    private void ClearPieces()
    {
        var room = Math.Max(Tweens.CAPACITY - KEPT_TWEEN_NUM - Tweens.count, 0);
        if (room == 0 || m_breakNode.transform.childCount == 0)
        {
            m_breakNode.SetActive(false);
            return;
        }
        foreach (var piece in m_breakNode.transform.children.Take(room))
            Tweens.Scale(piece, Vector3.Zero, SHRINK_SECOND, completed: () => m_breakNode.SetActive(false));
    }

    private SceneObject FindNode(string name) => transform.FindChild(name)?.sceneObject
        ?? throw new InvalidDataException($"'{sceneObject.path}' has no child '{name}'. A breakable obstacle needs normal, break00 and mark.");
}
