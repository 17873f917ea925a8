namespace Kelvo.Intro.Sequence;

/// <summary>
/// The player looks at one creature after another until one is to come along. It is stored as the first friend and placed in
/// the team.
/// </summary>
public sealed class SequenceData_SelectGlimble : SequenceData
{
    /// <summary>The middle one of three.</summary>
    private const int TEAM_SLOT = 1;
    private const float TURN_SECONDS = 1;

    /// <summary>Of the camera, from who is looked at.</summary>
    public float m_distance;
    public float m_second;
    public EasingType m_easing = EasingType.linear;

    public override async Flow Execute()
    {
        var friend = await Choose();
        Keep(friend.characterData);
        await CoroutineUtility.RotationSmooth(friend.transform, meadow.camera.transform.position, TURN_SECONDS);
        EventID.Play_ME_GLIM_GET.Post();
        friend.glimbleAnimation.Change(Motion.Talk);
        await Step.UntilNextFrame(() => friend.glimbleAnimation.IsStateFinisehd(Motion.Talk));
        FollowFrom(friend);
        meadow.selectedGlimble = friend;
        messages.RegisterMonsterName(0, (MonsterNo)friend.characterData.monsterNo);
    }

    /// <summary>Goes from one to the next until the player says yes, and hands out who it is.</summary>
    private async Flow<IntroCharacter> Choose()
    {
        var (data, camera, target) = (meadow, meadow.camera, meadow.defaultTarget.transform);
        var (distance, position) = (camera.distance, target.position);
        var dialog = data.selectGlimbleDialog;
        using var leaving = dialog.OnLeftButtonUpObservable.Merge(dialog.OnRightButtonUpObservable).Subscribe(_ => data.glimbleStatusParent.PlayOutAnimation());
        for (var candidate = data.selectGlimbles[data.selectGlimbles.Length / 2]; ;)
        {
            data.Prompt(Words.DemoOpening_ChooseFirstFriend);
            candidate = await WaitForTap(candidate);
            await Show(candidate);
            if (await Dialog.Open(dialog))
                return candidate;
            candidate.SetRandomMoveEnable(true);
            FollowFrom(candidate);
            camera.ChangeDistance(distance, m_second, m_easing);
            var back = Tweens.Move(target, position, m_second, m_easing);
            await Step.While(() => back.isRunning);
        }
    }

    /// <param name="before">Whom the player has looked at last: from there the hand goes on.</param>
    private async Flow<IntroCharacter> WaitForTap(IntroCharacter before)
    {
        IntroCharacter? tapped = null;
        using var taps = new CompositeDisposable();
        foreach (var candidate in meadow.selectGlimbles)
            taps.Add(candidate.onTap.Subscribe(_ => tapped ??= candidate));
        SetTapEnable(true);
        InputManager.instance.hand.PointAt(before);
        await Step.Until(() => tapped != null);
        SetTapEnable(false);
        return tapped!;
    }

    private void SetTapEnable(bool isEnable)
    {
        foreach (var candidate in meadow.selectGlimbles)
            candidate.SetTapEnable(isEnable);
    }

    /// <summary>Lets the camera follow its usual target again, from where a creature stands.</summary>
    private void FollowFrom(IntroCharacter creature)
    {
        meadow.defaultTarget.transform.position = creature.transform.position;
        meadow.camera.ChangeTarget(meadow.defaultTarget, 0, EasingType.linear, isIgnoreOffset: false);
    }

    private async Flow Show(IntroCharacter candidate)
    {
        var (data, record) = (meadow, candidate.characterData);
        candidate.SetRandomMoveEnable(false);
        candidate.navMeshAgent.ResetPath();
        candidate.glimbleAnimation.ChangeMove(0);
        // The camera comes straight toward it, so this is where it will look from.
        candidate.Run(CoroutineUtility.RotationSmooth(candidate.transform, candidate.transform.position + data.camera.transform.position - data.camera.target!.transform.position, TURN_SECONDS));
        var species = (MonsterNo)record.monsterNo;
        EventID.Play_SE_STORY_PARTNER_SELECT.Post();
        SoundManager.instance.PlayGlimbleVoice2D((int)species, record.formNo, 0);
        data.selectGlimbleDialog.SetupText(QuestionFor((int)species).With(species));
        await data.glimbleStatus.UpdateStatus(Read(record));

        data.camera.ChangeDistance(m_distance, m_second, m_easing);
        var way = Tweens.Move(data.camera.target!.transform, candidate.transform.position, m_second, m_easing);
        await Step.While(() => way.isRunning);
        data.camera.ChangeTarget(candidate.sceneObject, 0, EasingType.linear, isIgnoreOffset: false);
        data.selectGlimbleMessageWindow.SetActive(false);
        data.glimbleStatusParent.PlayInAnimation();
    }

    /// <summary>Each of the first friends has a question of its own.</summary>
    public static Words QuestionFor(int species) => species switch
    {
        4 => Words.DemoOpening_AskGuide,
        7 => Words.DemoOpening_AskToast,
        25 => Words.DemoOpening_AskCloud,
        133 => Words.DemoOpening_AskUndecided,
        _ => Words.DemoOpening_AskPillow,
    };

    private static Parameter Read(SaveCharacterData record) => new(new Parameter.Description { characterData = record, glimbleDataManager = hub.glimbleDataManager });

    private static void Keep(SaveCharacterData record)
    {
        var (save, achievements) = (hub.savedata, hub.achievementSaveAccessor);
        var storageIndex = save.characterStorage.Add(record);
        foreach (var team in save.battleData.formationDatas)
            team.memberDatas[TEAM_SLOT].storageIndex = storageIndex;
        var parameter = Read(record);
        achievements.IncrementParameter(parameter, isCheckBingo: true);
        achievements.IncrementGlimFriend(parameter);
        KPIManager.SendTutorialProcessPartner();
        KPIManager.SendFirstPartner(parameter.monsterNo);
    }
}
