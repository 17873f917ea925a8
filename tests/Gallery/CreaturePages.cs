/*
 * Builds the gallery pages that show friends, their boards and skills, and their teams. Some pages
 * borrow pieces from the game's managers and creators and put them before the wall of the
 * Exhibition; others shape the save and open a real scene through Pages.Visit. Flows that create
 * something are started and then waited for frame by frame, since their result can be used only
 * when they are done. Effects are left running, and the number of frames decides which moment the
 * picture shows.
 */
namespace Gallery;

/// <summary>What shows a creature and its stones.</summary>
internal static class CreaturePages
{
    /// <summary>The status and the board, as screens borrow them.</summary>
    public static void Board(Exhibition show)
    {
        Friends.Invite();
        // Centred on a picture of 1280 x 720, this size reaches 4 beyond each edge, so no border
        // shows.
        show.Place("prefabs_parts/MenuGround", 640, 360, new(1288, 728));
        show.Wait(static () => GlimbleStatusManager.instance is { } pool && pool.GetCanUseCount() > 0, "The pools");
        // Asks for the second and fifth friend in storage, so Invite must have run and left at
        // least five.
        int[] friends = [save.characterStorage.characterDataDictionary.Keys.ElementAt(1), save.characterStorage.characterDataDictionary.Keys.ElementAt(4)];
        for (var i = 0; i < 2; i++)
        {
            var parameter = Friends.Read(friends[i]);
            // The panels stand 442 apart and are 430 wide: the middles lie at 228 and 670, with a
            // gap of 12.
            var panel = show.Place("prefabs_parts/Panel", 228 + i * 442, 391, new(430, 598)).transform;
            Hang(show, parameter, panel);
            var card = (i == 0 ? show.Place("prefabs_parts/Panel", 1079, 172, new(430, 182)) : show.Place("prefabs_commonui/status_card", 1079, 460)).transform;
            card.localScale = new(0.9f);
            var status = GlimbleStatusManager.instance.GetGlimbleStatus();
            // The index doubles as the name type, so the two cards show two different forms.
            status.SetupStatus(new() { parent = card, nameType = (GlimbleStatus.NameType)i });
            // Not waited for; the frames that Exhibition.Show runs after the page let the update
            // finish.
            status.Run(status.UpdateStatus(parameter));
        }
    }

    /// <summary>What the player reads about skills.</summary>
    public static void Skills(Exhibition show)
    {
        show.Place("prefabs_parts/MenuGround", 640, 360, new(1288, 728));
        int[] skills = [42, 71, 133, 160, 201, 88];
        for (var i = 0; i < skills.Length; i++)
        {
            var popUp = SkillStatusCreator.Create();
            var creation = StepRunner.Start(popUp);
            show.Wait(() => creation.isDone, "The pop-up");
            // 700 lies above the 600 of the wall; with a lower order the wall would cover the
            // pop-up.
            show.Hang(popUp.result.sceneObject).Get<Canvas>().sortingOrder = 700;
            popUp.result.Setup(null!, 0, (SkillID)skills[i]);
            // Three in a row, two rows: the fifth skill, i = 4, gets x = 74 + 416 = 490 and y =
            // 680 - 340 = 340.
            popUp.result.Show(74 + i % 3 * 416, 680 - i / 3 * 340, 0);
            popUp.result.Hide();
            // Turned on by hand after Hide, so that the card is in the picture although the pop-up
            // counts as hidden.
            popUp.result.transform.FindChild("Card")!.sceneObject.SetActive(true);
        }
    }

    /// <summary>The team side by side.</summary>
    public static void Team(Exhibition show) => Open(show, [Friends.Add((MonsterNo)44, 18, true), Friends.Add((MonsterNo)13, 9, true), Friends.Add((MonsterNo)25, 31, true)]);

    /// <summary>A new level, a place of the board that opens, and another species.</summary>
    public static void Growth(Exhibition show, float seconds)
    {
        show.Place("prefabs_parts/MenuGround", 640, 360, new(1288, 728));
        pictures.Initialize(hub.glimbleDataManager);
        // The null leaves the third place empty, and its share of experience below is 0.
        var overlay = Open(show, [Friends.Add((MonsterNo)1, 19, true), Friends.Add((MonsterNo)4, 24, true), null]);
        var growth = overlay.ApplyExp([9000, 16000, 0]);
        var growing = overlay.Run(growth);
        // ApplyExpEffect needs the result of ApplyExp, which is there only when the flow is done.
        show.Wait(() => growing.isDone, "Growth");
        overlay.Run(overlay.ApplyExpEffect(growth.result));
        // The effect is cut at a chosen moment: 0.2 s gives 12 frames and 12 s gives 720, and
        // Exhibition.Show adds 40 more.
        show.Run((int)(seconds * 60));
    }

    /// <summary>A scene with many friends in it.</summary>
    public static void Visit(Exhibition show, string scene)
    {
        Friends.Invite();
        // Marks the tutorial as finished before the scene loads, so no lesson stands in front of
        // it.
        save.flagWork.SetWork(TutorialProgress.UseWork, (int)TutorialSeq.Finish);
        show.Wait(static () => GlimbleStatusManager.instance is { } pool && pool.GetCanUseCount() > 0, "The pools");
        Pages.Visit(show, scene);
    }

    /// <summary>The first visit to the team.</summary>
    public static void Learn(Exhibition show)
    {
        Friends.Invite();
        // Empties the third place of the team for the lesson. Visit isn't used here because it
        // would set the tutorial to Finish.
        save.battleData.selectFormationData.memberDatas[2].storageIndex = -1;
        save.flagWork.SetWork(TutorialProgress.UseWork, (int)TutorialSeq.Seq_3500_Guide_CustomTeam);
        Pages.Visit(show, ScenePath.CUSTOMTEAM_CUSTOMTEAM);
    }

    /// <summary>The same while a friend is carried to the team.</summary>
    public static void Carry(Exhibition show)
    {
        Visit(show, ScenePath.CUSTOMTEAM_CUSTOMTEAM);
        show.Run(5);
        EngineInput.feed.MovePointer(new(842, 380));
        EngineInput.feed.PressPointer();
        show.Run(4);
        for (var i = 1; i <= 10; i++)
        {
            // Ten moves of two frames each; the first goes from 842 to 781 in x. Dividing by 10f
            // matters, as whole numbers would give 0 until the last move.
            EngineInput.feed.MovePointer(Vector2.Lerp(new(842, 380), new(232, 316), i / 10f));
            show.Run(2);
        }
        // The pointer is never released, so the friend still hangs from it when the page is done.
        show.Run(50);
    }

    /// <summary>
    /// Fills in the training plan before the scene opens. Invite is called here although Visit
    /// calls it too, because the storage IDs are needed first; index 20 asks for at least 21
    /// friends.
    /// </summary>
    public static void Train(Exhibition show, SpecialTrainingManager.TabID tab)
    {
        Friends.Invite();
        var plan = hub.specialTrainingGameData;
        var friends = save.characterStorage.characterDataDictionary.Keys.ToList();
        (plan.m_currentTabID, plan.m_trainingStorageID) = (tab, friends[8]);
        (plan.m_supportStorageIDs[0], plan.m_supportStorageIDs[1], plan.m_supportStorageIDs[2]) = (friends[10], friends[15], friends[20]);
        Visit(show, ScenePath.SPECIALTRAINING_SPECIALTRAINING);
    }

    /// <summary>The helpers run at their friend.</summary>
    public static void Spar(Exhibition show, float seconds)
    {
        Train(show, SpecialTrainingManager.TabID.LevelUp);
        // Two taps in turn, each held for 4 frames and followed by 40, so the second button has
        // time to appear.
        foreach (var button in new Vector2[] { new(495, 283), new(520, 290) })
        {
            EngineInput.feed.MovePointer(button);
            EngineInput.feed.PressPointer();
            show.Run(4);
            EngineInput.feed.ReleasePointer();
            show.Run(40);
        }
        show.Run((int)(seconds * 60));
    }

    /// <summary>
    /// Creates the team overlay above the wall and returns it when it is ready; a null in the team
    /// is an empty place. Hanging it on the show has it destroyed with the page.
    /// </summary>
    private static GlimbleTeamStatus Open(Exhibition show, Parameter?[] team)
    {
        show.Wait(static () => GlimbleStatusManager.instance is { } pool && pool.GetCanUseCount() > 0, "The pools");
        var overlay = GlimbleTeamStatusCreator.Create(new() { parameters = team, isAutoIn = true, sortingOrder = 700 });
        var creation = StepRunner.Start(overlay);
        show.Wait(() => creation.isDone, "The overlay");
        show.Hang(overlay.result.sceneObject);
        return overlay.result;
    }

    private static void Hang(Exhibition show, Parameter parameter, Transform parent)
    {
        var board = CharmBoardManager.instance.GetCharmBoard();
        var setup = board.Run(board.SetupCharmBoard(new()
        {
            charmBoardType = CharmBoard.CharmBoardType.CustomMonster,
            parameter = parameter,
            parent = parent,
        }, withSE: false));
        // The second charm is selected below, and the board must be set up before its list is
        // used.
        show.Wait(() => setup.isDone, "The board");
        board.PassiveCharmList[1].OnSelect();
    }
}
