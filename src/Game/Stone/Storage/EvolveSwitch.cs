namespace Kelvo.CustomMonster;

/// <summary>
/// The button by which the player lets a creature evolve or not. It names what it will do. Only those have it who can still evolve, so
/// that it also tells for whom there is something to wait.
/// </summary>
public sealed class EvolveSwitch : Component
{
    [Authored] private UIAnimator m_evolveButton;
    [Authored] private SceneObject m_evolveOn;
    [Authored] private SceneObject m_evolveOff;

    private CustomMonsterManager m_screen;

    /// <summary>With which it will evolve, 0 if it never does.</summary>
    private int m_level;

    public UIAnimator button => m_evolveButton;

    public void Initialize(CustomMonsterManager screen)
    {
        m_screen = screen;
        m_level = EvolutionExecutor.GetNextLevel(screen.Parameter, hub.glimbleDataManager);
        m_evolveButton.sceneObject.SetActive(m_level > 0);
        screen.UIAnimatorManager.Add(m_evolveButton, Change);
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
        Show();
    }

    private void Show()
    {
        m_evolveOn.SetActive(m_screen.Parameter.isEvolve);
        m_evolveOff.SetActive(!m_screen.Parameter.isEvolve);
    }
}
