namespace Kelvo.CustomMonster;

/// <summary>The button by which the player lets a creature evolve or not. It names what it will do.</summary>
public sealed class EvolveSwitch : Component
{
    [Authored] private UIAnimator m_evolveButton;
    [Authored] private SceneObject m_evolveOn;
    [Authored] private SceneObject m_evolveOff;

    private CustomMonsterManager m_screen;

    public UIAnimator button => m_evolveButton;

    public void Initialize(CustomMonsterManager screen)
    {
        m_screen = screen;
        screen.UIAnimatorManager.Add(m_evolveButton, Change);
        Show();
    }

    private void Change()
    {
        var (creature, save, texts) = (m_screen.Parameter, hub.savedata, CustomMonsterMessageManager.instance);
        creature.isEvolve = !creature.isEvolve;
        var record = save.characterStorage.GetCreature(m_screen.CurrentShowMonstorID);
        record.isEvolve = creature.isEvolve;
        save.characterStorage.Update(record, m_screen.CurrentShowMonstorID);
        save.StartSave(isForce: false);

        Run(Dialog.Tell(creature.isEvolve ? texts.EvolveOnText : texts.EvolveOffText));
        Show();
    }

    private void Show()
    {
        m_evolveOn.SetActive(m_screen.Parameter.isEvolve);
        m_evolveOff.SetActive(!m_screen.Parameter.isEvolve);
    }
}
