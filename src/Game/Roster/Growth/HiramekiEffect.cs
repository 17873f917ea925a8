namespace Kelvo.UI;

/// <summary>Has a skill flash, and shows whether another one has taken its place.</summary>
/// <param name="board">Shows the creature as it was.</param>
/// <param name="template">Copied for each skill.</param>
internal sealed class HiramekiEffect(CharmBoard board, Animator template)
{
    private static readonly int STATE_HASH_BUTTON_PSTONE_EFFECT_SKILL = Crc32.Of("button_pstone_effect_skill");
    private static readonly int STATE_HASH_BUTTON_PSTONE_EFFECT_SKILL2 = Crc32.Of("button_pstone_effect_skill2");
    private static readonly int STATE_HASH_BUTTON_PSTONE_EFFECT_SKILL3 = Crc32.Of("button_pstone_effect_skill3");

    public async Flow Play(GlimbleStatusController.Result result)
    {
        if (!result.isHiramekiEffect)
            return;
        var grown = result.newParameter.potentialConnectMap;
        IEnumerable<SkillIndex> skills = result.skillIndex == SkillIndex.Invalid
            ? FindChanges(result.oldParameter.potentialConnectMap, grown) : [result.skillIndex];
        var effects = skills.Select(skill => SceneObject.Copy(template, board.GetCellSlot(grown.GetSkillSlot(skill)!.index, SlotType.SkillLink).transform)).ToList();
        using var end = Disposable.Create(() => effects.ForEach(static effect => EngineObject.Destroy(effect.sceneObject))); // others borrow the board next

        await Step.All([.. effects.Select(static effect => effect.Flash(STATE_HASH_BUTTON_PSTONE_EFFECT_SKILL, EventID.Play_SE_SPARRING_SKILL_SIGN))]);
        await board.UpdateCharmBoard(result.newParameter, withSE: false);
        await Step.All([.. effects.Select(effect => result.isHiramekiSuccess
            ? effect.Flash(STATE_HASH_BUTTON_PSTONE_EFFECT_SKILL2, EventID.Play_SE_SPARRING_SKILLCHANGE)
            : effect.Flash(STATE_HASH_BUTTON_PSTONE_EFFECT_SKILL3, EventID.Play_SE_SPARRING_SKILLKEEP))]);
    }

    /// <summary>The unique skills that differ between two boards of a creature.</summary>
    public static IEnumerable<SkillIndex> FindChanges(PotentialConnectMap old, PotentialConnectMap grown)
    {
        for (var skill = SkillIndex.Uniq_0; skill <= SkillIndex.Uniq_2; skill++)
            if (old.GetSkillID(skill) != grown.GetSkillID(skill))
                yield return skill;
    }
}
