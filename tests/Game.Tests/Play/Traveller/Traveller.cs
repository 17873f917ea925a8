namespace Kelvo.Tests.Play;

using Kelvo.Tests.Story;

/// <summary>
/// Plays the story from a new game on, by taps and drags alone, as a sensible player would: cooks, welcomes guests, takes the
/// strongest three along, goes for the next stage and practises after two defeats. The same seed plays the same game.
/// </summary>
internal sealed class Traveller : IDisposable
{
    private const string FIRST_QUESTION = "Canvas_window_opening_2button(Clone)/Window/Buttons/";

    private readonly GameHost m_game;
    private readonly Hand m_hand;
    private readonly Team m_team;
    private readonly Camp m_camp;
    private readonly Errands m_errands;
    private readonly Expedition m_expedition;
    private int m_round;

    /// <summary>Stages since the last second defeat.</summary>
    private int m_practice;

    /// <param name="tell">Hears everything worth a line.</param>
    /// <param name="save">From <see cref="keep"/>; a new game without.</param>
    /// <param name="files">What the machine holds from earlier runs.</param>
    public Traveller(int seed, Way way, Action<string> tell, byte[]? save = null, IPrivateFiles? files = null)
    {
        diary = new() { seed = seed, way = way };
        files ??= new MemoryFiles();
        if (save != null)
            files.Write(SharedKey.SAVE, save);
        m_game = new(files, new SharedKey(), isNewGame: save == null);
        m_hand = new(m_game, tell);
        m_team = new(m_hand, diary);
        m_camp = new(m_hand, m_team, diary);
        m_errands = new(m_hand, m_camp);
        m_expedition = new(m_hand, m_camp, diary) { arrived = target => Keep($"{target.dungeon}") };
        Rng.Seed(seed);
    }

    /// <summary>Given the whole game, each time before a boss is first met, by the name of its place, and after the ending.</summary>
    public Action<string, byte[]>? keep { get; init; }

    public Diary diary { get; }

    public void Dispose() => m_game.Dispose();

    /// <summary>Until the ending has been seen, or until <paramref name="isEnough"/>.</summary>
    public void Play(Func<Diary, bool>? isEnough = null)
    {
        try
        {
            Learn();
            while (!diary.hasEnded && isEnough?.Invoke(diary) != true)
                PlayRound();
        }
        catch (Exception stop) when (stop is not OutOfMemoryException)
        {
            diary.faults.Add($"{stop}");
        }
        diary.faults.AddRange(m_game.errors);
    }

    private void Keep(string name) => keep?.Invoke(name, Device.files.Read(SharedKey.SAVE));

    /// <summary>One fight, with the team as it was kept.</summary>
    public Diary.Battle FightBoss(DungeonID place)
    {
        m_game.WaitForTitle();
        Rng.Seed(diary.seed);
        var target = Expedition.GetOpenStages().Last(stage => stage.dungeon == place);
        BattleEntrance.Enter(place, target.stage);
        m_expedition.RunBattle(target);
        return diary.battles[^1];
    }

    /// <summary>The Driftaway Isles, from a game kept after the ending.</summary>
    public void PlayIsles(double hours)
    {
        try
        {
            m_game.WaitForTitle();
            diary.hasEnded = true;
            m_hand.Until(static () => Hand.scene != ScenePath.TITLE_TITLE, "The way out of the title", tapsBeside: true);
            m_hand.Until(static () => Hand.isSceneReady, "The first scene");
            while (Hand.minute < hours * 60 && Expedition.GetOpenStages().Exists(static stage => stage.isNew))
                PlayRound();
        }
        catch (Exception stop) when (stop is not OutOfMemoryException)
        {
            diary.faults.Add($"{stop}");
        }
        diary.faults.AddRange(m_game.errors);
    }

    /// <summary>Starts where the last game was killed, and goes to the camp and to the map.</summary>
    /// <param name="look">
    /// Called at the title, then when the gifts that waited have been given, then on the map; not after a battle that went on. In the lessons
    /// it is called at their end.
    /// </param>
    public void ComeBack(Action look)
    {
        const string ANSWER = "Canvas_windowgeneral_2button(Clone)/Window/Buttons/";
        try
        {
            m_game.Wait(static () => scenes?.currentScene is ScenePath.TITLE_TITLE or ScenePath.INTRO_INTRO, "The game again");
            if (!TutorialProgress.IsFinished())
            {
                Study();
                look();
                return;
            }
            m_game.WaitForTitle();
            look();
            var goesOn = diary.seed % 2 == 0;
            for (var questions = 0; Hand.scene == ScenePath.TITLE_TITLE;)
            {
                // Whether to go on with the battle; if not, whether it may be given up.
                if (Hand.Answers(ANSWER + "Left"))
                    GameHost.Tap(Hand.Middle(ANSWER + (goesOn || questions++ > 0 ? "Left" : "Right")));
                else if (Hand.isSceneReady)
                    GameHost.Tap(new(30, 360));
                GameHost.Step(30);
            }
            m_hand.Until(static () => Hand.isSceneReady, "The first scene");
            if (Hand.scene == ScenePath.BATTLE_NORMAL_00)
            {
                var last = Hand.save.battleData.challengeDungeon;
                m_expedition.RunBattle(new(last.dungeonID, last.stageNum, 0, 0, isNew: false, isBoss: false));
                look = static () => { };
            }
            if (Hand.save.flagWork.CheckFlag(Flag.Ending))
            {
                SeeTheEnding();
                return;
            }
            if (Hand.scene == ScenePath.FRIENDLYSHOP_FRIENDLYSHOP)
                m_errands.WaitForShop();
            look();
            m_camp.Go();
            m_camp.GoToMap();
            look();
        }
        catch (Exception stop) when (stop is not OutOfMemoryException)
        {
            diary.faults.Add($"{stop}");
        }
        diary.faults.AddRange(m_game.errors);
    }

    // ---- Lessons

    private void Learn()
    {
        m_game.WaitForScene(ScenePath.INTRO_INTRO);
        Study();
        diary.friendId = Hand.save.characterStorage.characterDataDictionary.Keys.Select(Team.Get).First(friend => friend.monsterNo == (int)diary.friend).id;
        m_hand.Tell($"The lessons are over: {Team.text}");
    }

    private void Study()
    {
        const int LONGEST = 900;
        var (step, since) = (TutorialProgress.GetNow(), 0);
        for (var turn = 0; !TutorialProgress.IsFinished(); turn++)
        {
            if (TutorialProgress.GetNow() != step)
                (step, since) = (TutorialProgress.GetNow(), turn);
            if (turn - since > LONGEST)
                throw new TimeoutException($"Lesson {step} doesn't end.\n{m_game.Describe()}");
            if (diary.friend == default && Hand.isSceneReady && GameHost.Find(FIRST_QUESTION + "Left") != null)
            {
                // A tap that was meant for the story has hit somebody.
                m_hand.Press(FIRST_QUESTION + "Right", dismisses: false);
                GameHost.Step(60);
            }
            else if (diary.friend == default && Hand.isSceneReady && GameHost.Find("SelectGlimbleSequence(Clone)/Prompt") != null)
                ChooseFriend();
            else
                Pupil.DoWhatIsAsked();
        }
    }

    /// <summary>Another one in each game.</summary>
    private void ChooseFriend()
    {
        GameHost.Step(90);
        var friends = Scenes.AllRoots().Select(static root => root.sceneObject.Find<IntroCharacter>()).OfType<IntroCharacter>().ToList();
        var friend = friends[diary.seed % friends.Count];
        GameHost.Tap(Hand.Seen(friend));
        m_hand.Until(static () => GameHost.Find(FIRST_QUESTION + "Left") != null, "The question whether it is to come along", dismisses: false);
        diary.friend = (Glimble.MonsterNo)friend.characterData.monsterNo;
    }

    // ---- The story

    private void PlayRound()
    {
        if (Hand.save.flagWork.CheckFlag(Flag.Ending) || Hand.scene is ScenePath.DEMO_DEMOLASTBOSSESCAPE or ScenePath.STAFFROLL_STAFFROLL)
        {
            SeeTheEnding();
            return;
        }
        // Who practises for a stage is who will fight there.
        var goal = Expedition.GetOpenStages().Where(static stage => stage.isNew).MinBy(static stage => stage.level) ?? throw new InvalidOperationException("No stage is new, and the story is not over.");
        m_camp.helpful = diary.CountDefeats(goal.dungeon) > (diary.way == Way.Greedy ? 1 : 0) ? Expedition.GetFavoured(goal.dungeon) : [];
        m_camp.LookAfter();
        if (diary.way == Way.Greedy && Expedition.IsStuck())
            m_errands.CollectAwards();
        if (m_round % 4 == 0)
        {
            if (diary.way != Way.Greedy)
                m_errands.CollectAwards();
            m_errands.Shop();
            m_camp.LookAfter();
        }
        var target = ChooseStage(goal);
        var practises = target != goal;
        var foe = m_expedition.GetFoe(goal);
        var isHard = foe != null || goal.isBoss;
        var hasChanged = m_team.Choose(m_camp, isHard ? goal.dungeon : null, foe);
        if (m_round % 8 == 7 || practises)
            m_team.Train(m_camp);
        if (hasChanged || m_round % 4 == 0 || practises || Team.HasManyStones())
            m_team.WearBestStones(m_camp);
        m_round++;
        m_expedition.Fight(target);
    }

    /// <summary>
    /// The lowest new stage; after every second defeat another new one, or else the hardest that was won before: once, or for a boss a few
    /// times, as long as the right guest is cooked for or the map asks for more power than the team has.
    /// </summary>
    private Expedition.Target ChooseStage(Expedition.Target next)
    {
        const int PATIENCE = 4;
        if (m_expedition.GetLosses(next) < 2)
            return next;
        // The Driftaway Isles wait for nobody.
        var isWorthIt = next.isBoss && !diary.hasEnded;
        if (!isWorthIt || ++m_practice >= PATIENCE || !m_camp.expectsHelp && Team.GetPower(next.dungeon) >= next.power)
        {
            m_practice = 0;
            m_expedition.Forget(next);
        }
        var others = Expedition.GetOpenStages().FindAll(stage => stage != next && m_expedition.GetLosses(stage) == 0);
        return others.Where(static stage => stage.isNew).MinBy(static stage => stage.level) ?? others.Where(stage => stage.level < next.level).MaxBy(static stage => stage.level) ?? next;
    }

    private void SeeTheEnding()
    {
        const int LONGEST = 900 * 60;
        for (var start = Engine.Time.frame; Hand.scene != ScenePath.TITLE_TITLE; GameHost.Step(30))
        {
            if (Engine.Time.frame - start > LONGEST)
                throw new TimeoutException($"The ending does not end.\n{m_game.Describe()}");
            if (Hand.isSceneReady)
                GameHost.Tap(Screen.size / 2);
        }
        diary.hasEnded = true;
        Errands.CountCharges(diary);
        Keep("end");
        m_hand.Tell("The ending has been seen.");
    }
}
