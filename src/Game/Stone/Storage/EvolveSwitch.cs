namespace Kelvo.CustomMonster;

/// <summary>
/// The buttons by which the player lets a creature evolve or not: the one that would change something is seen, and each has a place of
/// its own, so that a click that goes on doesn't take it back. Only those have them who can still evolve, so that they also tell for
/// whom there is something to wait.
/// </summary>
public sealed class EvolveSwitch : Component
{
    /// <summary>Seen while it will evolve, and while it won't.</summary>
    [Authored] private UIAnimator m_evolveOn, m_evolveOff;

    private CustomMonsterManager m_screen;

    /// <summary>With which it will evolve, 0 if it never does.</summary>
    private int m_level;

    public IEnumerable<UIAnimator> buttons => [m_evolveOn, m_evolveOff];

    public void Initialize(CustomMonsterManager screen)
    {
        m_screen = screen;
        m_level = EvolutionExecutor.GetNextLevel(screen.Parameter, hub.glimbleDataManager);
        foreach (var button in buttons)
            screen.UIAnimatorManager.Add(button, Change);
        Show();
    }

    private void Change()
    {
        var (creature, save) = (m_screen.Parameter, hub.savedata);
        creature.isEvolve = !creature.isEvolve;
        var record = save.characterStorage.GetCreature(m_screen.CurrentShowMonstorID);
        record.isEvolve = creature.isEvolve;
        save.characterStorage.Update(record, m_screen.CurrentShowMonstorID);
        save.StartSave(isForce: false);

        var texts = CustomMonsterMessageManager.instance;
        Run(Dialog.Tell(!creature.isEvolve ? texts.EvolveOffText : m_level > creature.level ? texts.GetEvolveOnText(m_level) : Words.MonsterCustom_EvolvesAfterWin.text));
        InputManager.instance.hand.Stay();
        Show();
    }

    private void Show()
    {
        m_evolveOn.sceneObject.SetActive(m_level > 0 && m_screen.Parameter.isEvolve);
        m_evolveOff.sceneObject.SetActive(m_level > 0 && !m_screen.Parameter.isEvolve);
    }
}
