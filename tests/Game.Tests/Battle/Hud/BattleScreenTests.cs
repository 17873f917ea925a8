namespace Kelvo.Battle.UI;

using Kelvo.Tests;
using Xunit;

/// <summary>What a player does in a battle, with pointer, keys and pad.</summary>
public sealed class BattleScreenTests : IDisposable
{
    private const string BUTTONS = "Hud/Buttons/";
    private const string PAUSE = "Hud/BattlePause/Menu/Ways/";

    private readonly BattleHost m_host = new(30);

    private static DropStore drops => hub.battleData.dropStore;
    private BattleManager battle => m_host.battle;

    public void Dispose() => m_host.Dispose();

    private void Start()
    {
        m_host.Start(DungeonID.tutorial1, 0);
        m_host.WaitForFight();
    }

    [Fact]
    public void SkillRunsAndAllSkillsOfTheMemberRestAfterIt()
    {
        Start();
        var body = battle.formationManager.members[1].characterComponent;
        var started = new List<int>();
        using var watch = body.skill.onSkillStarted.Subscribe(started.Add);
        var skills = GameHost.Find(BUTTONS + "Members/Second")!.FindAll<SkillButton>().ToList();

        m_host.game.Tap(BUTTONS + "Members/Second/First");
        m_host.game.Wait(() => skills.TrueForAll(static skill => skill.isIconCharge), "the rest");
        m_host.game.Tap(BUTTONS + "Members/Second/First"); // too early
        m_host.game.Wait(() => started.Contains((int)SkillIndex.Uniq_0), "the skill");
        m_host.game.Wait(() => skills.TrueForAll(static skill => skill is { isIconCharge: false, isActive: true }), "the end of the rest", 60);
        Assert.Single(started, (int)SkillIndex.Uniq_0);
    }

    [Fact] // In a fight one aims in haste: nothing has come there since, so the second click is no second one of a double click.
    public void WhoeverMissesASkillNarrowlyAndClicksAgainIsHeard()
    {
        Start();
        var started = new List<int>();
        using var watch = battle.formationManager.members[1].characterComponent.skill.onSkillStarted.Subscribe(started.Add);
        var skill = ((RectTransform)GameHost.Find(BUTTONS + "Members/Second/First")!.transform).screenRect;
        GameHost.Tap(new(skill.center.X, skill.yMax + 4));
        GameHost.Step(12);
        GameHost.Tap(new(skill.center.X, skill.yMax - 12));
        GameHost.Step(60);
        Assert.Contains((int)SkillIndex.Uniq_0, started);
    }

    [Theory, InlineData(0.8f), InlineData(0.2f)]
    public void LifeHasOneColourOverTheHeadAndOnTheCard(float share)
    {
        Start();
        var body = battle.formationManager.members[0].characterComponent;
        body.parameter.calc.hp = (int)(share * body.parameter.max.hp);
        body.ApplyDamage(new Blow { value = 1, isTrueDamage = true });
        GameHost.Step();
        SceneObject[] places = [body.hpGauge!.sceneObject, GameHost.Find(BUTTONS + "Members/First/Portrait/Face/Life")!];
        Assert.Equal([share < 0.5f ? "bar-coral" : "bar-life"], places.Select(static place => place.FindAll<Image>().Last(static image => image.sceneObject.name == "Bar").sprite!.name).Distinct());
    }

    [Fact]
    public void DigitsAreTheSkillsFromLeftToRight()
    {
        Start();
        var started = new List<int>();
        using var watch = battle.formationManager.members[1].characterComponent.skill.onSkillStarted.Subscribe(started.Add);
        var skillsBefore = GameHost.Find(BUTTONS + "Members/First")!.FindAll<SkillButton>().Count(static skill => skill.sceneObject.isActive);
        GameHost.Press(Key.Digit1 + skillsBefore);
        m_host.game.Wait(() => started.Contains((int)SkillIndex.Uniq_0), "the skill", 60);
    }

    [Theory, InlineData(1), InlineData(5), InlineData(30)]
    public void SkillThatSleepHasPreventedCanBeUsedAgain(int frames)
    {
        Start();
        var body = battle.formationManager.members[1].characterComponent;
        var skills = GameHost.Find(BUTTONS + "Members/Second")!.FindAll<SkillButton>().ToList();
        m_host.game.Wait(() => body.skill.GetSkillSequence((int)SkillIndex.Normal)!.isStarted, "an ordinary attack", 60);
        skills[0].uiAnimator.PressByPad();
        GameHost.Step(frames);
        body.ApplyCondition(ConditionID.Sleep, 1, isForce: true, null, -1, 0);
        m_host.game.Wait(() => body.condition.CanSkill(1) && skills.TrueForAll(static skill => skill is { isActive: true, isIconCharge: false, uiAnimator.IsActiveButton: true }), "the skills' return", 60);
    }

    [Fact] // They would look ready and refuse.
    public void SkillsRestAlsoAfterWhatAnAilmentMakesOfAnAttack()
    {
        Start();
        var body = battle.formationManager.members[1].characterComponent;
        var skill = GameHost.Find(BUTTONS + "Members/Second/First")!.Get<SkillButton>();
        body.RunSkill((int)SkillIndex.Condition_Paralysis);
        m_host.game.Wait(() => body.skill.isChargeTime, "the rest", 10);
        Assert.True(skill.isIconCharge);
        m_host.game.Wait(() => skill is { isActive: true, isIconCharge: false }, "the end of the rest", 10);
        Assert.False(body.skill.isChargeTime);
    }

    [Fact]
    public void TheSkillThatATongueTiedMemberLacksIsCovered()
    {
        Start();
        var body = battle.formationManager.members[1].characterComponent;
        var skills = GameHost.Find(BUTTONS + "Members/Second")!.FindAll<SkillButton>().ToList();
        body.ApplyCondition(ConditionID.Stillbind, 1, isForce: true, null, -1, 0);
        Assert.False(Assert.Single(skills, IsCovered).isActive);
        m_host.game.Wait(() => !skills.Exists(IsCovered), "the skill's return", 15);

        static bool IsCovered(SkillButton skill) => GameHost.Find($"{BUTTONS}Members/Second/{skill.sceneObject.name}/Face/Blocked") != null;
    }

    /// <summary>Thrown far away right after its skill was touched.</summary>
    [Fact]
    public void SkillsOfAMemberThatLeavesAsItIsTappedComeBack()
    {
        Start();
        foreach (var group in battle.enemySpawnObjectManager.enemySpawnObjects)
            group.SetIgnoreDamage(true);
        var member = battle.formationManager.members[1];
        var skill = GameHost.Find(BUTTONS + "Members/Second/First")!.Get<SkillButton>();
        m_host.game.Wait(() => member.characterComponent.status.IsInAction(), "a fight", 60);
        m_host.game.Tap(BUTTONS + "Members/Second/First");
        var before = member.transform.position;
        member.characterComponent.navMeshAgent.Warp(before + new System.Numerics.Vector3(before.X > 0 ? -24 : 24, 0, 0));
        GameHost.Step(20);
        member.characterComponent.navMeshAgent.Warp(before);
        m_host.game.Wait(() => skill is { isActive: true, isIconCharge: false, uiAnimator.IsActiveButton: true }, "the skill", 60);
    }

    [Fact] // Not only when it has found somebody to fight.
    public void WhoIsBackWithTheTeamCanUseItsSkills()
    {
        Start();
        foreach (var group in battle.enemySpawnObjectManager.enemySpawnObjects)
            group.SetIgnoreDamage(true);
        var body = battle.formationManager.members[1].characterComponent;
        var skill = GameHost.Find(BUTTONS + "Members/Second/First")!.Get<SkillButton>();
        m_host.game.Wait(() => battle.formationManager.members.All(static member => member.characterComponent.status.IsInAction()), "a fight", 60);
        var before = body.transform.position;
        body.navMeshAgent.Warp(before + new System.Numerics.Vector3(before.X > 0 ? -28 : 28, 0, 0));
        m_host.game.Wait(() => !skill.isActive, "the end of its skills", 2);
        body.isIgnoreTargetting = true;
        body.ClearTarget();
        body.navMeshAgent.Warp(before);
        GameHost.Step(30);
        Assert.True(skill.isActive);
    }

    /// <summary>Its skills are out of use there: it would ask for one again and again instead of striking.</summary>
    [Fact]
    public void WhoActsByItselfFarFromTheTeamFightsOn()
    {
        Start();
        foreach (var group in battle.enemySpawnObjectManager.enemySpawnObjects)
            group.SetIgnoreDamage(true);
        var member = battle.formationManager.members[1];
        var body = member.characterComponent;
        m_host.game.Wait(() => body.status.IsInAction(), "a fight", 60);
        var enemy = Blackboard.instance.GetObjectData(body.status.targetGameObjectID)!.gameObject.Get<CharacterComponent>();
        var aside = new System.Numerics.Vector3(member.transform.position.X > 0 ? -28 : 28, 0, 0);
        enemy.navMeshAgent.Warp(enemy.transform.position + aside);
        body.navMeshAgent.Warp(member.transform.position + aside);
        GameHost.Step(30);

        save.flagWork.SetFlag(Flag.Battle_AutoSkill);
        var (orders, blows) = (0, 0);
        using var asked = member.onAutoRunUniqueSkill.Subscribe(_ => orders++);
        using var started = body.skill.onSkillStarted.Subscribe(_ => blows++);
        GameHost.Step(300);
        Assert.Equal(0, orders);
        Assert.NotEqual(0, blows);
    }

    [Fact]
    public void GuideLetsABlowEndBeforeTheSkill()
    {
        Start();
        var member = battle.formationManager.members[0];
        m_host.game.Wait(() => member.characterComponent.skill.IsRunningAnySkill(), "an ordinary attack", 60);
        var isStarted = false;
        using var watch = member.characterComponent.skill.onSkillStarted.Subscribe(slot => isStarted |= slot == (int)SkillIndex.Uniq_0);
        using var time = Controls.Hold(battle, Held.Time);
        using (battle.hud.GuideToSkills(member, time))
        {
            m_host.game.Wait(static () => GameHost.Find("Canvas_guide_marker(Clone)") != null, "the hand");
            Assert.False(GameHost.Find(BUTTONS + "Pause")!.Get<UIAnimator>().IsActiveButton);
            m_host.game.Tap(BUTTONS + "Members/First/First");
            m_host.game.Wait(() => isStarted, "the skill");
        }
        Assert.True(GameHost.Find(BUTTONS + "Pause")!.Get<UIAnimator>().IsActiveButton);
    }

    [Fact] // while the camera shows who else comes, and when all is won
    public void ButtonsThatKeepQuietArePaleOrGone()
    {
        const int BLINK = 30;
        m_host.Start(DungeonID.grass1, 2);
        m_host.WaitForFight();
        var pause = GameHost.Find(BUTTONS + "Pause")!.Get<UIAnimator>();
        var (deaf, longest) = (0, 0);
        for (var left = 300; left > 0; left -= battle.isFinished ? 1 : 0, longest = Math.Max(longest, deaf))
        {
            GameHost.Step();
            deaf = pause.isAnswering || pause.Get<ButtonLook>().face.Find<CanvasGroup>() is { strength: < 1 } || pause.transform.parent!.sceneObject.Get<CanvasGroup>().alpha < 1 ? 0 : deaf + 1;
        }
        Assert.InRange(longest, 0, BLINK);
    }

    [Fact]
    public void FallenMemberRestsUntilItComesBack()
    {
        Start();
        foreach (var group in battle.enemySpawnObjectManager.enemySpawnObjects)
            group.SetIgnoreDamage(true); // the fight lasts
        var member = battle.formationManager.members[2];
        var skill = GameHost.Find(BUTTONS + "Members/Third/First")!.Get<SkillButton>();
        member.PlayIntructEffect();
        member.characterComponent.ApplyDamage(1, isTrueDamage: true);
        Assert.False(skill.isActive); // at once
        m_host.game.Wait(() => skill.isIconCharge, "the fall");
        Assert.False(skill.isActive);
        member.parameter.potentialResult!.passivePotentialParameter.waveRecoverPercent = 0.5f;
        battle.formationManager.WaveRecover();
        Assert.Equal(0, member.parameter.calc.hp);
        m_host.game.Wait(() => skill is { isActive: true, isIconCharge: false }, "its skills", 120);
        Assert.True(member.characterComponent.isAlive);
        member.PlayIntructEffect();
        Assert.Contains(member.sceneObject.FindAll<EffectBase>(), static flash => flash.effectType == Types.E_EF_instructBlue); // not where it fell
    }

    [Theory, InlineData(false), InlineData(true)]
    public void TeamJumpsBackAndHasToRestFromIt(bool isByKey)
    {
        Start();
        if (isByKey)
            GameHost.Press(Key.Digit0);
        else
            m_host.game.Tap(BUTTONS + "Orders/BackStep/Button");
        Assert.All(battle.formationManager.members, static member => Assert.True(member.characterComponent.skill.isSkillRunningBind));
        var button = GameHost.Find(BUTTONS + "Orders/BackStep/Button")!.Get<UIAnimator>();
        Assert.False(button.IsActiveButton);
        m_host.game.Wait(() => button.IsActiveButton, "the next jump");
    }

    [Fact]
    public void AutoIsKeptForTheNextBattle()
    {
        Start();
        m_host.game.Tap(BUTTONS + "Orders/Auto");
        GameHost.Step(12);
        GameHost.Tap(EngineInput.pointerPosition); // a double click means one
        GameHost.Step(30);
        Assert.True(save.flagWork.CheckFlag(Flag.Battle_AutoSkill));
        Assert.Equal((1, 0), (AlphaOf("Cover"), AlphaOf("BackStep")));

        float AlphaOf(string panel) => GameHost.Find(BUTTONS + "Orders/" + panel)!.Get<CanvasGroup>().alpha;
    }

    [Theory]
    [InlineData(null)] // the button on the screen
    [InlineData(Key.Escape)]
    [InlineData(Key.Back)] // the right mouse button
    [InlineData(Key.P)] // as the start button of a pad
    public void PauseHoldsTheBattleUntilThePlayerGoesOn(Key? key)
    {
        Start();
        Choose(BUTTONS + "Pause");
        m_host.game.Wait(() => GameHost.Find(PAUSE + "Exit")?.Get<UIAnimator>() is { IsActiveButtonBC: true }, "the menu");
        var (time, place) = (Time.now, battle.formationManager.transform.position);
        GameHost.Step(120);
        Assert.Equal((time, place), (Time.now, battle.formationManager.transform.position));

        Choose(PAUSE + "Exit");
        m_host.game.Wait(() => !battle.isPauseRunning, "the end of the pause");
        GameHost.Step();
        Assert.True(Time.now > time);
        Assert.False(battle.isFinished);

        void Choose(string button)
        {
            if (key is { } pressed)
            {
                EngineInput.feed.KeyDown(pressed);
                GameHost.Step(2);
                EngineInput.feed.KeyUp(pressed);
            }
            else
                m_host.game.Tap(button);
        }
    }

    private void GoOnAfterPause()
    {
        m_host.game.Tap(PAUSE + "Exit");
        m_host.game.Wait(() => !battle.isPauseRunning, "the end of the pause");
    }

    [Fact]
    public void WhoChangesTheModeRightAfterAPauseIsHeard()
    {
        Start();
        m_host.game.Tap(BUTTONS + "Pause");
        GoOnAfterPause();
        m_host.game.Tap(BUTTONS + "Orders/Auto");
        Assert.True(save.flagWork.CheckFlag(Flag.Battle_AutoSkill));
    }

    [Fact]
    public void WhoPausesAtTheVeryEndFindsNoButtonsAfterwards()
    {
        Start();
        foreach (var member in battle.formationManager.members)
            member.characterComponent.ApplyDamage(1, isTrueDamage: true);
        m_host.game.Wait(battle.formationManager.IsDeadMemberAll, "the last fall");
        Assert.False(battle.isFinished);
        GameHost.Find(BUTTONS + "Pause")!.Get<UIAnimator>().PressByPad();
        GoOnAfterPause();
        GameHost.Step(30);
        Assert.Equal((true, 0), (battle.isFinished, GameHost.Find("Hud/Buttons")!.Get<CanvasGroup>().alpha));
    }

    [Fact]
    public void TheBattleWaitsForAPlayerWhoLooksAway()
    {
        Start();
        GameLoop.SetPaused(true);
        m_host.game.Wait(static () => GameHost.Find(PAUSE + "Exit")?.Get<UIAnimator>() is { IsActiveButtonBC: true }, "the menu");
        GameLoop.SetPaused(false);
        GameHost.Step(60);
        Assert.True(battle.isPauseRunning);
        GameHost.Press(Key.Escape);
        m_host.game.Wait(() => !battle.isPauseRunning, "the end of the pause");
    }

    [Fact]
    public void TheBattleWaitsForAPlayerWhoLookedAwayWhileItLoaded()
    {
        GameLoop.SetPaused(true);
        Start();
        m_host.game.Wait(() => battle.isPauseRunning, "the menu", 1);
    }

    [Theory]
    [InlineData("Forgo", 0, 20)]
    [InlineData("Collect", 3, 19)]
    public void WhoLeavesMayTakeTheFindsAlong(string way, int found, int ticketsLeft)
    {
        save.flagWork.SetFlag(Flag.OpenBattleRetire);
        save.misc.UpdateFsGiftTicket(20 - save.misc.fsGiftTicketNum);
        var had = save.itemStorage.GetNum(Ingredient.RedCommon);
        Start();
        drops.AddItem(Ingredient.RedCommon, 3);
        m_host.game.Tap(BUTTONS + "Pause");
        m_host.game.Tap(PAUSE + way);
        m_host.game.Tap("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left");
        m_host.SkipResult();
        Assert.Equal(had + found, save.itemStorage.GetNum(Ingredient.RedCommon));
        Assert.Equal(ticketsLeft, save.misc.fsGiftTicketNum);
        Assert.False(save.battleData.battleBreakData.isExist);
    }

    [Fact]
    public void WithoutFindsNothingCanBeTakenAlong()
    {
        save.flagWork.SetFlag(Flag.OpenBattleRetire);
        save.misc.UpdateFsGiftTicket(20);
        Start();
        m_host.game.Tap(BUTTONS + "Pause");
        m_host.game.Wait(() => GameHost.Find(PAUSE + "Forgo")?.Get<UIAnimator>() is { IsActiveButtonBC: true }, "the menu");
        Assert.False(GameHost.Find(PAUSE + "Collect")!.Get<UIAnimator>().IsActiveButton);
        Assert.True(GameHost.Find(PAUSE + "Collect")!.Get<ButtonLook>().isOff);
    }

    [Fact]
    public void VictoryBringsExperienceAndFinds()
    {
        save.flagWork.SetFlag(Flag.Battle_AutoSkill);
        var member = save.battleData.selectFormationData.memberDatas[0].storageIndex;
        var before = save.characterStorage.GetData(member)!.exp;
        Start();
        m_host.WaitForEnd();
        Assert.Equal(BattleManager.FinishState.Clear, battle.finishState);
        m_host.game.Wait(static () => GameHost.Find("Canvas_glimble_team_status(Clone)") != null, "the growth", 60);
        var found = drops.itemDictionary.ToDictionary();
        Assert.NotEmpty(found);
        Assert.Equal(before, save.characterStorage.GetData(member)!.exp); // not before the player has seen it

        m_host.SkipResult();
        Assert.True(save.characterStorage.GetData(member)!.exp > before);
        Assert.All(found, static entry => Assert.True(save.itemStorage.GetNum(entry.Key) >= entry.Value));
        Assert.True(drops.IsEmpty());
    }
}
