namespace Kelvo.Battle.Character;

using System.Numerics;
using Kelvo.Glimble;

/// <summary>Makes enemies. They are initialized by whoever has ordered them.</summary>
public static class EnemyFactory
{
    public static IEnemy Create(EnemyType type, EnemyDescription desc, Vector3 position, Quaternion rotation)
    {
        var parameter = desc.parameter;
        var model = desc.common.glimbleObjectFactory.CreateWithNavMesh(
            parameter.monsterNo, formNo: 0, parameter.isRare, position, rotation, GlimbleObjectFactory.Type.Enemy,
            desc.characterSettingParameter.navMeshAgent, addShadow: true, GlimbleObjectFactory.RingType.None);
        return type switch
        {
            EnemyType.Boss => model.Add<EnemyBoss>(),
            EnemyType.Runaway => model.Add<EnemyRunaway>(),
            _ => model.Add<Enemy>(),
        };
    }
}
