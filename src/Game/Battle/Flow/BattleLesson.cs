namespace Kelvo.Battle;

/// <summary>The first battle teaches how a battle goes: the team walks by itself, and the player has it use its skills.</summary>
internal sealed class BattleLesson(BattleManager battle)
{
    private static readonly SkillIndex[] s_uniqueSkills = [SkillIndex.Uniq_0, SkillIndex.Uniq_1, SkillIndex.Uniq_2];

    /// <summary>Until then the battle can't be paused.</summary>
    public bool isRunning { get; private set; }

    public async Flow HowToPlayCoroutine()
    {
        isRunning = true;
        using var end = Disposable.Create(() => isRunning = false);
        using var hold = Controls.Hold(battle);
        await Step.UntilNextFrame(() => battle.commentary?.IsFinished() != false);
        await Explain(TutorialSeq.Seq_0000_Howto_Battle, HowToType.Battle_Move);

        // The HUD comes in when the team has somebody to use a skill on.
        var member = battle.formationManager.members[0];
        await Step.Until(() => battle.isFinished || battle.waveIndex >= 1 && member.characterComponent.status.IsTargetting());
        await battle.hud.InAndWait();
        await Step.Until(() => battle.isFinished || IsNearForAll(member.characterComponent));
        await Explain(TutorialSeq.Seq_0100_Howto_Battle, HowToType.Battle_UseSkill);
        hold.Dispose();
        if (TutorialProgress.Equal(TutorialSeq.Seq_0200_Guide_Battle))
            await GuideToSkill(member);
        battle.SetControls(!battle.isFinished);
    }

    private async Flow Explain(TutorialSeq step, HowToType topic)
    {
        if (!TutorialProgress.Equal(step))
            return;
        await hub.howToManager.StartHowTo(topic, battle);
        TutorialProgress.Progress();
    }

    /// <summary>Time stands still until the player has chosen a skill.</summary>
    private async Flow GuideToSkill(FormationMember member)
    {
        var isSkillStarted = false;
        using var watch = member.characterComponent.skill.onSkillStarted.Subscribe(index => isSkillStarted |= index > (int)SkillIndex.Normal);
        using var time = Controls.Hold(battle, Held.Time);
        if (battle.hud.GuideToSkills(member, time) is { } guide)
            using (guide)
            {
                await Step.Until(() => battle.isFinished || isSkillStarted);
            }
        TutorialProgress.Progress();
    }

    private static bool IsNearForAll(CharacterComponent body) => Array.TrueForAll(s_uniqueSkills, skill =>
        body.skill.GetSkillSequence((int)skill) == null || body.IsNearSkillDistance(body.status.targetGameObjectID, (int)skill));
}
