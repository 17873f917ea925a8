namespace Kelvo.Battle.Character;

/// <summary>An enemy, as its group and the waves see it.</summary>
public interface IEnemy
{
    void Initialize(EnemyDescription desc);

    /// <summary>Jumps onto the field. It acts from its landing on.</summary>
    void Spawn();

    /// <summary>Its object, when it is defeated or has escaped. The group takes it away then; the first notice counts.</summary>
    Observable<SceneObject> OnDead { get; }

    Observable<Target> OnTargetting { get; }
    Observable<Blow> OnDamage { get; }
    bool isBoss { get; }
    bool isTargetting { get; }
    SceneObject gameObject { get; }

    /// <summary>It stays idle when it lands, until its group says otherwise.</summary>
    bool isLockSpawnActive { get; set; }

    /// <summary>Seed for how much it leaves behind.</summary>
    int dropSeedForEnemy { get; set; }

    /// <summary>Seed for what that is.</summary>
    int dropSeedForDropManager { get; set; }
}
