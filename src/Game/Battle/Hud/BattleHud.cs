namespace Kelvo.Battle.UI;

using Engine;
using Kelvo.Battle.Character;
using Kelvo.Battle.Drop;
using R3;

/// <summary>
/// All that the course of a battle asks of the HUD, in one place: the flow knows none of its pieces. Sequences end when what they
/// show is over.
/// </summary>
public sealed class BattleHud : Component
{
    /// <summary>The pause menu is open.</summary>
    public bool isPauseRunning => false;

    /// <summary>Everybody is on the field.</summary>
    public IEnumerator<Step?> Initialize(BattleManager battle)
    {
        foreach (var member in battle.formationManager.members)
            member.onAutoRunUniqueSkill.Subscribe(member.characterComponent.RunSkill).AddTo(member);
        yield break;
    }

    /// <summary>Shows a battle that goes on as it was: life, who is down and for how long, and the bag.</summary>
    public void Resume(DropStore dropStore) { }

    public void In() { }
    public void Out() { }

    public IEnumerator<Step?> InAndWait()
    {
        In();
        yield break;
    }

    /// <summary>Whether the buttons of the whole team and the skills of its members answer.</summary>
    public void SetTeamActive(bool isActive) { }

    /// <param name="progress">The share of the wave that is defeated.</param>
    public void ProgressWave(int wave, float progress) { }

    public void FinishWave(int wave) { }
    public IEnumerator<Step?> ShowWaveClear() { yield break; }
    public IEnumerator<Step?> ShowStageClear() { yield break; }

    /// <summary>Points at the skills of a member, the only ones that answer until the guide is disposed. None without skills to point at.</summary>
    public IDisposable? GuideToSkills(FormationMember member) => null;

    /// <summary>After a defeat the player chooses what becomes of the drops.</summary>
    public IEnumerator<Step?> ChooseEndMode(Action<BattlePause.EndMode> chosen)
    {
        chosen(BattlePause.EndMode.Retire);
        yield break;
    }
}
