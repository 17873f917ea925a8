/*
 * Builds a navigating model from the description, then adds the enemy component that the kind
 * calls for.
 */
namespace Kelvo.Battle.Character;

/// <summary>Makes enemies. They are initialized by whoever has ordered them.</summary>
public static class EnemyFactory
{
    public static IEnemy Create(EnemyKind type, EnemyDescription desc, Vector3 position, Quaternion rotation)
    {
        var parameter = desc.parameter;
        // The description must already hold its common part, parameter and character settings, as
        // they are read here, before the enemy is initialized.
        var model = desc.common.glimbleObjectFactory.CreateWithNavMesh(
            parameter.monsterNo, formNo: 0, parameter.isRare, position, rotation, Side.Enemy,
            desc.characterSettingParameter.navMeshAgent, addShadow: true, GlimbleObjectFactory.RingType.None);
        // A kind without an arm of its own silently becomes a plain Enemy.
        return type switch
        {
            EnemyKind.Boss => model.Add<EnemyBoss>(),
            EnemyKind.Runaway => model.Add<EnemyRunaway>(),
            _ => model.Add<Enemy>(),
        };
    }
}
