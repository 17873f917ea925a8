/*
 * Turns the entries of the enemy pack into groups under one common parent object, in pack order.
 * For each entry Create pairs the drawn place with a random count and enemy, then links the group
 * with the others of its wave. The manager is added to the parent last, when all groups exist.
 * StageData seeds the generator beforehand, so changing the number or order of draws would change
 * the enemies of a resumed battle.
 */
namespace Kelvo.Stage;

/// <summary>Makes a group of enemies out of each entry of a stage's pack. Draws from the engine's generator.</summary>
internal sealed class EnemySpawnObjectCreator(StageData stage, EnemyParameter enemyParameter, CharacterComponent.CommonDescription common)
{
    private const float SPAWN_SECOND = 10;
    private const float SPAWN_INTERVAL_SECOND = 0.1f;

    /// <summary>
    /// Made along with the creator, so a second call of Create would put its groups and manager on
    /// the same object.
    /// </summary>
    private readonly Transform m_parent = new SceneObject("EnemySpawnObjectManager").transform;

    /// <param name="places">One for each entry.</param>
    public EnemySpawnObjectManager Create(LotteryEnemySpawnPoint.Result[] places)
    {
        // Needs at least as many places as there are entries, matched by index.
        var entries = stage.enemyPack.registDatas;
        var wave = new List<EnemySpawnObject>();
        for (var i = 0; i < entries.Length; i++)
        {
            var group = CreateEnemySpawnObject(entries[i], i + 1 < entries.Length ? entries[i + 1] : null, places[i]);
            // A primary entry opens a new wave. With primary, plain, plain, primary, the first
            // three groups become friends of one another and the fourth starts alone.
            if (entries[i].isPrimary)
                wave.Clear();
            // Links both ways, and before the group itself joins the list, so each pair is linked
            // once and no group befriends itself.
            for (var friend = wave.Count - 1; friend >= 0; friend--)
            {
                wave[friend].AddFriend(group);
                group.AddFriend(wave[friend]);
            }
            wave.Add(group);
        }
        return m_parent.sceneObject.Add<EnemySpawnObjectManager>();
    }

    private EnemySpawnObject CreateEnemySpawnObject(EnemyPack.RegistData entry, EnemyPack.RegistData? next, LotteryEnemySpawnPoint.Result place)
    {
        var point = stage.mapData.createdMapChips[place.mapChipIndex].GetSpawnPoint(entry.spawnMode, entry.setType);
        // The upper end is exclusive, hence the 1 added: min 2 and max 4 give 2, 3 or 4. A count
        // below 1 is raised to 1 further down.
        var count = Rng.Range(entry.min, entry.max + 1);
        // An entry that names its enemy uses it without a draw from a set.
        var enemy = entry.enemyData ?? GetEnemySet(entry).Lottery();
        var parameter = enemy.Deserialize(
            enemyParameter.CalculateHpPercent(stage.enemyRate), enemyParameter.CalculateAttackPercent(stage.enemyRate),
            common.glimbleDataManager, common.potentialDataManager, common.potentialCalculator);
        var desc = new EnemySpawnObject.InitializeDescription
        {
            maxNum = Math.Max(count, 1),
            spawnTime = SPAWN_SECOND,
            spawnInterval = SPAWN_INTERVAL_SECOND,
            type = entry.isBoss ? EnemyKind.Boss : enemy.AIType == Temper.Runaway ? EnemyKind.Runaway : EnemyKind.Normal,
            isFixPosition = entry.isFixPosition,
            isNextTransition = next is { isPrimary: false },
            monsterSize = enemy.scale,
            radius = point.spawnRadius,
            parameter = parameter,
            characterSettingParameterPercent = enemy.characterSettingParameterPercent,
            AIType = enemy.AIType,
            dropType = enemy.dropType,
            encountRadius = enemyParameter.m_encountRadius,
            leaveDistanceRatio = enemyParameter.m_leaveDistanceRatio,
            spawnMode = entry.spawnMode,
            isPrimary = entry.isPrimary,
        };
        // Fixed drops need both the tutorial's kind of enemy data and a battle with the tutorial
        // option; otherwise the group keeps its ordinary drops.
        if (enemy is EnemyDataTutorial first && common.input.IsEnableOption(BattleInput.Option.Tutotial))
            (desc.isFixDrop, desc.fixDropGroup, desc.fixDropItem) = (true, first.fixDropGroup, first.fixDropItem);

        var group = new SceneObject("EnemySpawnObject", m_parent);
        // Placed before the component is added and initialized, so the group is already at its
        // spawn point by then.
        group.transform.position = point.transform.position;
        var component = group.Add<EnemySpawnObject>();
        component.Initialize(desc);
        return component;
    }

    /// <summary>
    /// For a boss the setType alone picks the set, and setIndex is ignored.
    /// </summary>
    private EnemySet GetEnemySet(EnemyPack.RegistData entry) =>
        entry.isBoss ? stage.enemyPack.GetBossEnemySet(entry.setType) : stage.enemyPack.GetNormalEnemySet(entry.setType, entry.setIndex);
}
