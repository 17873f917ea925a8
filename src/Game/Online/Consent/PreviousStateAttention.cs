namespace Kelvo.PreviousGame;

/// <summary>The last words before the game: a notice that goes with a tap anywhere.</summary>
public sealed class PreviousStateAttention : StateBase
{
    private GeneralDialog? m_MessageDialog;

    protected override async Flow OnStartState()
    {
        await UIUtility.CreateTapBackgroundTransparent();
        var layer = TapBackgroundTransparent.instance;
        using var tap = layer.OnPointerDownObservable.Subscribe(_ => NextState());
        layer.Activate(TapType.Press, GeneralDialog.DEFAULT_SORT_ORDER + 1);
        await Dialog.Show(GeneralDialogWindow.WindowType.CautionText, dialog =>
        {
            m_MessageDialog = dialog;
            dialog.SetupText(Words.Option_SavesByItself.text);
        }, mustAnswer: true);
        layer.Deactivate();
        ChangeState(StateManager.FINISHED_STATE);
    }

    /// <summary>A tap that comes before the notice can be read is not meant for it.</summary>
    private void NextState()
    {
        if (m_MessageDialog?.IsFinishAnim() == true)
            m_MessageDialog.WindowOut(UIAnimator.ButtonType.None);
    }
}
