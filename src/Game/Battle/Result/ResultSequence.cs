/*
 * Runs the screens after a battle as one awaited flow: battle displays leave, a title appears,
 * then growth and drops follow, each if its flag in Description is set. Once the screens are
 * closed, the members' data and the drops go into the save, and the achievement counters are
 * raised last, whatever the flags say. The steps share the battle input and its drop store through
 * hub, so both must still belong to the finished battle until the flow ends.
 */
namespace Kelvo.Battle.Result;

/// <summary>
/// What the team brings home: where it was, how its members have grown, and what they have found. This is the only place where
/// the gains of a battle reach the save, after the player has seen all of them. Storing the save is up to the caller.
/// </summary>
public static class ResultSequence
{
    private const int STATUS_ORDER = 100;
    private const int DROP_ORDER = 90;
    private const float GROWTH_WAIT_SECOND = 1;
    private const float GUIDE_WAIT_SECOND = 1;

    /// <summary>
    /// Looked up anew at each use, as is the drop store below, so replacing hub.battleData during
    /// the sequence would switch the later steps to another battle.
    /// </summary>
    private static BattleInput input => hub.battleData;
    private static DropStore drops => input.dropStore;

    public static async Flow UpdateSequence(Description desc)
    {
        var members = desc.battleManager.formationManager.members;
        var parameters = InitializeParameters(desc.battleManager.formationManager);
        pictures.sceneObject.SetActive(true);
        pictures.Initialize(hub.glimbleDataManager, desc.battleManager.common.glimbleObjectFactory);
        desc.battleManager.PlayOutUIAnimation();
        foreach (var member in members)
            member.characterComponent.hpGauge?.ChangeAnimation(Gauge.State.Out);
        // Whoever has won is still there, and a boss has its name where the first line of the result stands.
        foreach (var enemy in desc.battleManager.enemySpawnObjectManager.GetAliveEnemys(EnemySpawnObjectManager.SearchOption.All))
            enemy.Get<CharacterComponent>().hpGauge?.ChangeAnimation(Gauge.State.Out);
        // Stays null when neither gains nor drops are applied; the check further down then skips
        // both destroying the title and hiding the dark backdrop that ShowTitle put up.
        var title = desc.isApplyExp || desc.isApplyDrop ? await ShowTitle(desc) : null;
        if (desc.isApplyExp)
            await ShowGrowth(desc);
        if (desc.isApplyDrop)
            await ShowDrops(desc);
        if (title.IsAlive())
        {
            EngineObject.Destroy(title.sceneObject);
            desc.battleManager.hud.HideBackBlack();
        }

        // Each member is written back to its own storage slot, whether or not it gained anything.
        // This must follow ShowGrowth, which hands these same parameters to the status window that
        // applies the experience.
        if (desc.isApplyExp)
            foreach (var member in members)
                save.characterStorage.Update(member.originalParameter.SerializeSaveCharacterData(), member.storageIndex);
        if (desc.isApplyDrop)
        {
            // Commit has to come before Clear, or the finds would be lost. Clear then empties the
            // store so that a later commit cannot hand out the same finds again. ShowDrops and its
            // guides read the store too, so neither call may move above them.
            drops.Commit(save);
            drops.Clear();
        }
        // Runs even when nothing was gained, since skills used and enemies beaten count for every
        // outcome.
        UpdateAchievement(desc.battleManager.formationManager, desc.battleManager.enemySpawnObjectManager, parameters, desc.finishState);
    }

    /// <summary>The stored creatures of the team.</summary>
    public static Parameter[] InitializeParameters(FormationManager formationManager) =>
        [.. formationManager.members.Select(static member => member.originalParameter)];

    /// <summary>What each place of the team gains. Goods help those who still have much to learn.</summary>
    public static int[] CreateExps(Description desc)
    {
        // Indexed by formationIndex, not by the order of the members; a place without a member
        // keeps 0.
        var exps = new int[FormationDefine.MAX_MEMBER];
        var goods = hub.goodsEffectParameter;
        // The goods' factor applies up to and including expMaxLevel; only a higher level falls
        // back to 1. The cast drops the fraction: with a factor of 1.5, an exp of 101 gives 151.5
        // and so 151.
        foreach (var member in desc.battleManager.formationManager.members)
            exps[member.formationIndex] = (int)((member.originalParameter.level > goods.expMaxLevel ? 1 : goods.expLvPercent) * desc.exp);
        return exps;
    }

    private static async Flow<ResultTitle> ShowTitle(Description desc)
    {
        desc.battleManager.hud.ShowBackBlack();
        var title = await ResultTitleCreator.Create(input.challengeDungeon, input.challengeStage, input.isLastStageOfDungeon);
        // Started without waiting, so the title slides in while the dungeon name and the next
        // screen are already under way.
        title.Run(title.InTitle());
        if (!input.IsEnableOption(BattleInput.Option.Tutotial))
            title.Run(title.InDungeonName());
        return title;
    }

    /// <summary>
    /// The experience is worked out before the window opens, and its results are kept so that the
    /// growth can be played once the window is in. The last tap closes the window, and the flow
    /// returns only when it has gone.
    /// </summary>
    private static async Flow ShowGrowth(Description desc)
    {
        var status = await CraeteGlimbleTeamStatus(desc);
        var results = await status.ApplyExp(CreateExps(desc));
        await status.In(true);
        // Adds up frame times until GROWTH_WAIT_SECOND is reached; a tap on the background cuts
        // the pause short.
        for (var waited = 0f; waited < GROWTH_WAIT_SECOND && !status.isTapBackground; waited += Time.delta)
            await Step.nextFrame;
        await status.ApplyExpEffect(results);
        await Step.Until(() => status.isTapBackground);
        EventID.Play_SE_SYS_TOUCH_1.Post();
        await status.Out(true);
    }

    private static Flow<GlimbleTeamStatus> CraeteGlimbleTeamStatus(Description desc)
    {
        // Both arrays use formationIndex, so a member's data and its model stand at the same
        // index, and empty places remain null in both. CreateExps uses the same index for the
        // gains.
        var parameters = new Parameter?[FormationDefine.MAX_MEMBER];
        var models = new SceneObject?[FormationDefine.MAX_MEMBER];
        foreach (var member in desc.battleManager.formationManager.members)
            (parameters[member.formationIndex], models[member.formationIndex]) = (member.originalParameter, member.sceneObject);
        return GlimbleTeamStatusCreator.Create(new()
        {
            parameters = parameters,
            evolveOtherModels = models,
            isEnableBackBlack = false,
            sortingOrder = STATUS_ORDER,
        });
    }

    private static async Flow ShowDrops(Description desc)
    {
        var window = await DropWindowCreator.Create(new()
        {
            itemDictionary = drops.itemDictionary,
            stoneDatas = drops.stones,
            isEnableTapBackground = true,
            sortingOrder = DROP_ORDER,
        });
        // The window's entrance and the effect of the finds play together, and the guides wait
        // until both have ended.
        await Step.All(window.In(), window.ApplyGetEffect());
        await UpdateTutorial(desc.battleManager);
        await WaitForTap();
        // Stones that did not fit come in further batches, each needing its own tap. With two more
        // batches the player taps three times before the window leaves.
        while (window.hasMoreStones)
        {
            await window.ShowMoreStones();
            await WaitForTap();
        }
        await window.Out();
        EngineObject.Destroy(window.sceneObject);

        // Shared by the first view and every further batch, so each tap is answered by the same
        // sound.
        async Flow WaitForTap()
        {
            await Step.Until(() => window.isTapBackground);
            EventID.Play_SE_SYS_TOUCH_1.Post();
        }
    }

    /// <summary>Explains what the player has found for the first time.</summary>
    private static async Flow UpdateTutorial(Component owner)
    {
        // Progress moves on only from this exact step and only after the guide has been awaited;
        // at any other step the stone guide is skipped.
        if (TutorialProgress.Equal(TutorialSeq.Seq_0300_Howto_Battle))
        {
            await hub.howToManager.StartHowTo(HowToType.PStone, owner, GUIDE_WAIT_SECOND);
            TutorialProgress.Progress();
        }
        // Depends on the finds alone, not on tutorial progress, and can follow the guide above in
        // the same battle.
        if (drops.skillStoneNum >= 1)
            await hub.howToManager.StartHowTo(HowToType.SkillStone, owner, GUIDE_WAIT_SECOND);
    }

    /// <summary>
    /// Skill uses, the formation and the kinds of beaten enemies count however the battle ended.
    /// What follows the check on finishState counts for a cleared battle only.
    /// </summary>
    private static void UpdateAchievement(
        FormationManager formationManager, EnemySpawnObjectManager enemySpawnObjectManager, Parameter[] parameters, BattleManager.FinishState finishState)
    {
        var counter = hub.achievementSaveAccessor;
        foreach (var member in formationManager.members)
            foreach (var skill in member.useSkillIndices)
                CountSkill(member, skill);
        counter.IncrementFormation(formationManager.formationData.id);
        counter.IncrementKillGlimType(enemySpawnObjectManager.CalculateDeadEnemyGlimTypeCount());
        if (finishState != BattleManager.FinishState.Clear)
            return;
        foreach (var member in formationManager.members)
            counter.IncrementBattleGlimSeikaku((int)member.originalParameter.seikaku);
        counter.IncrementBattle(input);
        counter.IncrementGlimTeamType(parameters);
    }

    /// <summary>
    /// Called for each entry of the member's useSkillIndices. The skill and its stones come from
    /// member.parameter, while the save and the team's type are taken from originalParameter.
    /// </summary>
    private static void CountSkill(FormationMember member, int skillIndex)
    {
        hub.achievementSaveAccessor.IncrementUseSkillID((int)member.parameter.potentialConnectMap.GetSkillID((SkillIndex)skillIndex));
        var stones = member.parameter.GetPotential().potentialEffectCounts[skillIndex];
        UpdateAchievementForUseSkillCount(stones.nwayCount, member, skillIndex, AwardID.SkillUseStone_Nway);
        UpdateAchievementForUseSkillCount(stones.extendCount, member, skillIndex, AwardID.SkillUseStone_Extend);
        UpdateAchievementForUseSkillCount(stones.continueCount, member, skillIndex, AwardID.SkillUseStone_Continue);
        UpdateAchievementForUseSkillCount(stones.chargeCount, member, skillIndex, AwardID.SkillUseStone_Charge);
        UpdateAchievementForUseSkillCount(stones.buffTimeUpCount, member, skillIndex, AwardID.SkillUseStone_BuffTimeUp);
        UpdateAchievementForUseSkillCount(stones.addTeamBuffCount, member, skillIndex, AwardID.SkillUseStone_AddTeamBuff);
    }

    /// <param name="attachCount">Stones of a kind beside the skill.</param>
    private static void UpdateAchievementForUseSkillCount(int attachCount, FormationMember member, int skillIndex, AwardID achievementID)
    {
        // Adds the uses of the skill, not the number of stones: two stones beside a skill used
        // five times add 5, not 10. A skill without such a stone, or without an entry in the
        // dictionary, adds nothing.
        if (attachCount > 0 && member.useSkillCountDictionary.TryGetValue(skillIndex, out var uses))
            hub.achievementSaveAccessor.Add(achievementID, uses);
    }

    /// <summary>
    /// What the caller decides about the sequence. exp has no effect on the members while
    /// isApplyExp is false, and finishState influences the achievements alone.
    /// </summary>
    public sealed class Description
    {
        public required BattleManager battleManager;
        /// <summary>
        /// Left unset, it holds the enum's zero value, so the caller should set it for the
        /// achievements to be right.
        /// </summary>
        public BattleManager.FinishState finishState;

        /// <summary>The members grow.</summary>
        public bool isApplyExp = true;

        /// <summary>The player keeps what was found.</summary>
        public bool isApplyDrop = true;

        /// <summary>For each member, before what goods add.</summary>
        public int exp;
    }
}
