namespace Kelvo.CustomMonster;

using Engine;
using Kelvo.GameSystem;
using Kelvo.Message;
using Kelvo.UI;

/// <summary>The button by which the player lets a creature evolve or not. It names what it will do.</summary>
public sealed class EvolveSwitch : Component
{
    private const int DIALOG_ORDER = 100;

    [Authored] private UIAnimator m_evolveButton = null!;
    [Authored] private SceneObject m_evolveOn = null!;
    [Authored] private SceneObject m_evolveOff = null!;

    private CustomMonsterManager m_screen = null!;
    private GeneralDialog m_oneButtonTextDialog = null!;

    public UIAnimator button => m_evolveButton;

    public void Initialize(CustomMonsterManager screen)
    {
        m_screen = screen;
        screen.Setup(m_evolveButton, Change);
        m_oneButtonTextDialog = GeneralDialogWindow.CreateDialog(GeneralDialogWindow.WindowType.OneButtonText);
        m_oneButtonTextDialog.SetSortingOrder(DIALOG_ORDER);
        m_oneButtonTextDialog.SetupButtonText("", Words.CommonDialog_003.text);
        m_oneButtonTextDialog.SetupButtonSound();
        Show();
    }

    private void Change()
    {
        var (creature, save) = (m_screen.Parameter, GameData.instance.savedata);
        creature.isEvolve = !creature.isEvolve;
        var record = save.characterStorage.GetData(m_screen.CurrentShowMonstorID)!;
        record.isEvolve = creature.isEvolve;
        save.characterStorage.Update(record, m_screen.CurrentShowMonstorID);
        save.StartSave(isForce: false);

        m_oneButtonTextDialog.SetupText((creature.isEvolve ? Words.MonsterCustom_032 : Words.MonsterCustom_033).text);
        m_oneButtonTextDialog.WindowIn();
        Show();
    }

    private void Show()
    {
        m_evolveOn.SetActive(m_screen.Parameter.isEvolve);
        m_evolveOff.SetActive(!m_screen.Parameter.isEvolve);
    }
}
