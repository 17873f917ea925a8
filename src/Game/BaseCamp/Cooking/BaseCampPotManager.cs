/*
 * Looks after the camp's pots as a group, and most calls here go on to each BaseCampCookingPot in
 * the array. A pot's position in that array is its number: InitializePots uses it to pick the
 * visitor record and the open flag, and callers pass it to reach a single pot. InitializePots
 * awaits one pot before it starts the next.
 */
namespace Kelvo.BaseCamp;

using static Kelvo.BaseCamp.CampStaff;

/// <summary>The four pots of the camp.</summary>
public sealed class BaseCampPotManager : SingletonMonoBehaviourBase<BaseCampPotManager>
{
    [Authored] private BaseCampCookingPot[] m_baseCampCookingPots = [];

    public IReadOnlyList<BaseCampCookingPot> BaseCampCookingPots => m_baseCampCookingPots;

    public Flow Initialize() => InitializePots();

    public async Flow InitializePots()
    {
        // The list of records needs at least one entry per pot, since both are read with the same
        // index.
        var (records, cook) = (camp.VisitCharacter.GetList(), camp.SaveData.cook);
        for (var i = 0; i < m_baseCampCookingPots.Length; i++)
            await m_baseCampCookingPots[i].Initialize(i, records[i], cook.IsOpenPot(i));
    }

    /// <summary>Shows how far each dish has come since the last visit.</summary>
    public async Flow PlayStateAnimation()
    {
        // Pots without a SaveCookingPot have no gauge to set up and are skipped; the others run
        // together.
        await Step.All([.. m_baseCampCookingPots.Where(static pot => pot.SaveCookingPot != null).Select(static pot => pot.SetupGaugeUI())]);
    }

    public async Flow ChangeStateCookingPot(int cookingPotIndex, BaseCampCookingPot.StateType stateType, bool isSetup)
    {
        // The state change ends first; with isSetup the UI of all pots then shows, not just this
        // one's.
        await GetBaseCampCookingPot(cookingPotIndex).ChangeState(stateType, isSetup);
        if (isSetup)
            SetActiveCookingPotUI(true);
    }

    public BaseCampCookingPot GetBaseCampCookingPot(int cookingPotIndex) => m_baseCampCookingPots[cookingPotIndex];

    public void SetActiveCookingPotUI(bool isActive)
    {
        foreach (var pot in m_baseCampCookingPots)
            pot.SetActiveUI(isActive);
    }

    public void PlayInAnimation()
    {
        foreach (var pot in m_baseCampCookingPots)
            pot.PlayInAnimation();
    }

    public async Flow PlayOutAnimation()
    {
        foreach (var pot in m_baseCampCookingPots)
            pot.PlayOutAnimation();
        // All pots were started above, so this waits for the slowest.
        await Step.UntilNextFrame(() => Array.TrueForAll(m_baseCampCookingPots, static pot => pot.IsFinishUI()));
        await Step.nextFrame;
    }

    public void ChangeColliderEnabled(bool isActive)
    {
        foreach (var pot in m_baseCampCookingPots)
            pot.ChangeColliderEnabled(isActive);
    }
}
