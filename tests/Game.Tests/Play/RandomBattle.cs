namespace Kelvo.Tests.Play;

/// <summary>
/// A battle of any team at any place, in which anything happens at any moment. Whoever fights has to be in view meanwhile, what can be used
/// has to answer, and nothing may cover a boss that shows itself. The same seed plays the same battle.
/// </summary>
internal sealed class RandomBattle : IDisposable
{
    private const int LONGEST = 320, PAUSE = 60;

    private static readonly ConditionID[] s_states =
    [
        ConditionID.Poison, ConditionID.Paralysis, ConditionID.Sleep, ConditionID.Freeze, ConditionID.Burn, ConditionID.Panic, ConditionID.Stillbind, ConditionID.SpeedDown2, ConditionID.SpeedUp2,
    ];

    private readonly Random m_random;
    private readonly BattleHost m_host = new(new GameHost());
    private readonly List<string> m_diary = [];

    /// <summary>Since when something has been wrong.</summary>
    private readonly Dictionary<string, double> m_wrongSince = [];

    private RandomBattle(int seed) => m_random = new(seed);

    private BattleManager battle => m_host.battle;
    private IEnumerable<CharacterComponent> team => battle.formationManager.members.Select(static member => member.characterComponent);

    public void Dispose() => m_host.Dispose();

    public static void Play(int seed)
    {
        using var play = new RandomBattle(seed);
        play.Begin();
        var (announcements, end) = (0, Engine.Time.now + LONGEST);
        play.battle.enemySpawnObjectManager.onEncount.Subscribe(_ => announcements++);
        for (var turn = 0; !play.battle.isFinished; turn++)
        {
            play.GoOn();
            play.Watch();
            if (turn % 4 == 0)
                play.Meddle();
            if (Engine.Time.now > end)
                play.Stop("It does not end.");
        }
        if (announcements > play.battle.enemySpawnObjectManager.waveNum)
            play.Stop($"{announcements} announcements for {play.battle.enemySpawnObjectManager.waveNum} waves");
        if (play.battle.finishState == BattleManager.FinishState.Clear)
        {
            while (!play.battle.isCheering)
                play.GoOn();
            GameHost.Step(PAUSE);
            play.RequireInView(play.team.Where(static member => member.isAlive), 0);
        }
        if (play.m_host.game.errors is [var error, ..])
            play.Stop(error);
    }

    private void Begin()
    {
        var stages = resources.GetAsset<StageSettingDataSet>("datas_stage", "StageSettingDataSet");
        var dungeon = (DungeonID)m_random.Next((int)DungeonID.grass1, (int)DungeonID.extra1);
        var levels = stages.GetStageLevelList(dungeon);
        var stage = m_random.Next(levels.Count);
        var friends = Enumerable.Range(0, m_random.Next(5) == 0 ? 1 : FormationDefine.MAX_MEMBER).Select(_ => (MonsterNo)m_random.Next(1, 151)).ToArray();
        BattleHost.SetTeam(Math.Min(levels[stage] + m_random.Next(30), 100), friends);
        save.flagWork.SetFlag(Flag.OpenBattleRetire);
        if (m_random.Next(2) == 0)
            save.flagWork.SetFlag(Flag.Battle_AutoSkill);
        m_diary.Add($"{string.Join(", ", friends)} at {dungeon}, {stage}");
        m_host.Start(dungeon, stage);
        m_host.WaitForFight();
    }

    /// <summary>Past menus and stories.</summary>
    private void GoOn()
    {
        if (battle.isPauseRunning)
        {
            GameHost.Step(PAUSE);
            GameHost.Press(Key.Escape);
        }
        if (GameHost.Find("Canvas_window_text(Clone)") != null)
            GameHost.Tap(Screen.size / 2);
        GameHost.Step(5);
    }

    /// <summary>Mostly nothing happens.</summary>
    private void Meddle()
    {
        var member = team.ElementAt(m_random.Next(team.Count()));
        switch (m_random.Next(40))
        {
            case < 12: Press(Key.Digit1 + m_random.Next(9)); break;
            case < 15: Press(Key.Digit0); break;
            case 15: Press(Key.Escape); break;
            case < 20:
                var state = s_states[m_random.Next(s_states.Length)];
                Note($"{state} befalls {member.parameter.monsterNo}");
                member.ApplyCondition(state, 1, isForce: true, null, -1, 0);
                break;
            case 20 when m_random.Next(5) == 0:
                Note($"{member.parameter.monsterNo} is beaten");
                member.ApplyDamage(1, isTrueDamage: true);
                break;
            case 21:
                Note("somebody looks away");
                GameLoop.SetPaused(true);
                GameHost.Step(5);
                GameLoop.SetPaused(false);
                break;
        }
    }

    private void Press(Key key)
    {
        Note($"{key}");
        GameHost.Press(key);
    }

    private void Watch()
    {
        var (formation, camera) = (battle.formationManager, battle.battleCamera);
        var isShow = battle.isShowRunning && !formation.isActive && camera.target != formation.cameraTarget;
        var hud = GameHost.Find("Hud/Buttons")?.Find<CanvasGroup>()?.alpha ?? 0;
        Require(!isShow || hud < 0.05f && GameHost.Find("Canvas_waveclear(Clone)") == null && battle.commentary!.IsFinished(), "Something covers the boss", 0.7f);

        var isFight = formation.isActive && !battle.isShowRunning && !Controls.IsHeld(Held.Buttons);
        Require(!isFight || hud > 0.95f, "The buttons are gone", 2);
        var standing = team.Where(static member => member.isAlive).ToArray();
        var near = Array.FindAll(standing, member => Vector3.Distance(member.transform.position, formation.transform.position) < formation.cameraData.leaveDistance - 2);
        RequireInView(isFight ? near.Length > 0 ? near : standing : [], 2);
        foreach (var member in formation.members)
        {
            var body = member.characterComponent;
            for (var slot = (int)SkillIndex.Uniq_0; slot <= body.skill.GetUniqSkillCount(); slot++)
                Require(!isFight || !near.Contains(body) || !body.CanRunSkill(slot) || !body.condition.CanSkill(slot) || member.isSkillOffered(slot), $"Skill {slot} of {body.parameter.monsterNo} can't be asked for", 2);
            Require(!isFight || !body.isAwake || body.skill.isChargeTime || body.CanReserveSkill((int)SkillIndex.Uniq_0), $"{body.parameter.monsterNo} does not start what it was asked for", 5);
        }
    }

    private void RequireInView(IEnumerable<CharacterComponent> bodies, float seconds)
    {
        var isHidden = bodies.ToLookup(static body => EngineCamera.GetMain().WorldToViewport(body.transform.position) is not { X: > 0 and < 1, Y: > 0 and < 1 });
        foreach (var body in team)
            Require(!isHidden[true].Contains(body), $"{body.parameter.monsterNo} is out of view", seconds);
    }

    /// <param name="seconds">So long it may be otherwise.</param>
    private void Require(bool isRight, string fault, float seconds)
    {
        if (isRight)
        {
            m_wrongSince.Remove(fault);
            return;
        }
        m_wrongSince.TryAdd(fault, Engine.Time.now);
        if (Engine.Time.now - m_wrongSince[fault] >= seconds)
            Stop(fault);
    }

    private void Note(string what) => m_diary.Add($"{battle.battleTimer.timer:0.0} s, wave {battle.waveIndex}: {what}");
    private void Stop(string why) => throw new InvalidOperationException($"{why}\n{m_diary[0]}\n{string.Join('\n', m_diary.Skip(1).TakeLast(40))}\n{m_host.game.Describe()}");
}
