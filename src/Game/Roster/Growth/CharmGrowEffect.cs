namespace Kelvo.UI;

/// <summary>Has locked places of a board crack, and open when they are ready.</summary>
/// <param name="board">Shows the creature as it was.</param>
/// <param name="template">Copied for each place that opens.</param>
internal sealed class CharmGrowEffect(CharmBoard board, Animator template)
{
    private const float GAUGE_SECONDS = 0.5f;

    private static readonly int STATE_HASH_BUTTON_PSTONE_EFFECT_CHARM = Crc32.Of("button_pstone_effect_charm");
    private static readonly int STATE_HASH_BUTTON_PSTONE_EFFECT_CHARM2 = Crc32.Of("button_pstone_effect_charm2");

    /// <summary>A place and how far its opening has come, from 0 to 1.</summary>
    public readonly record struct CharmSlotProgressParam(int slotIndex, float startProgress, float endProgress)
    {
        public bool opens => endProgress >= 1;

        /// <summary>What has happened to the places between two boards of a creature.</summary>
        public static List<CharmSlotProgressParam> Compare(PotentialConnectMap old, PotentialConnectMap grown)
        {
            var (before, after) = (old.GetNextActivateSlotIndex(), grown.GetNextActivateSlotIndex());
            if (before == after)
                return before == -1 ? [] : [new(before, old.GetNextActivateSlotProgress(), grown.GetNextActivateSlotProgress())];

            List<CharmSlotProgressParam> changes = [new(before, old.GetNextActivateSlotProgress(), 1)];
            changes.AddRange(grown.slots
                .Where(slot => slot.index != before && slot.index != after && slot.isActive != old.slots[slot.index].isActive)
                .Select(static slot => new CharmSlotProgressParam(slot.index, 0, 1)));
            changes.Add(new(after, 0, grown.GetNextActivateSlotProgress()));
            // A board whose places are all open has no next one.
            changes.RemoveAll(static change => change.slotIndex == -1);
            return changes;
        }
    }

    public async Flow Play(GlimbleStatusController.Result result)
    {
        if (!result.isLevelUpEvenOnce)
            return;
        var changes = CharmSlotProgressParam.Compare(result.oldParameter.potentialConnectMap, result.applyExpParameter.potentialConnectMap);
        await Step.All([.. changes.Select(Crack)]);

        var effects = changes.Where(static change => change.opens)
            .Select(change => SceneObject.Copy(template, board.GetCellSlot(change.slotIndex, SlotType.Other).transform)).ToList();
        using var end = Disposable.Create(() => effects.ForEach(static effect => EngineObject.Destroy(effect.sceneObject))); // others borrow the board next
        await Step.All([.. effects.Select(static effect => effect.Flash(STATE_HASH_BUTTON_PSTONE_EFFECT_CHARM, EventID.Play_SE_RESULT_CHARM_SLOT_SIGN))]);
        await board.UpdateCharmBoard(result.applyExpParameter, withSE: false);
        await Step.All([.. effects.Select(static effect => effect.Flash(STATE_HASH_BUTTON_PSTONE_EFFECT_CHARM2, EventID.Play_SE_RESULT_CHARM_SLOT_UNLOCK))]);
    }

    private async Flow Crack(CharmSlotProgressParam change)
    {
        var cell = board.GetCellSlot(change.slotIndex, SlotType.Other);
        EventID.Play_SE_RESULT_CHARM_SLOT_GAUGE.Post(cell.sceneObject);
        using (var tween = Tweens.Value(cell, change.startProgress, change.endProgress, GAUGE_SECONDS, cell.SetupCrackProgress, EasingType.easeInOutQuad))
            await Step.UntilNextFrame(() => !tween.isRunning);
        EventID.Stop_All_SE.Post(cell.sceneObject);
    }
}
