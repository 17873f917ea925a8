/*
 * Turns two inputs, a tap on the screen and the migration button, into one inputState that
 * TitleController waits on. Initialize has to finish before input is switched, since it fetches
 * the tap catcher and registers the button. Input and texts are switched separately, so the title
 * can hide its texts while it waits for loading to end.
 */
namespace Kelvo.Title;

/// <summary>What lies over the title's picture: the invitation to tap and the way to another device.</summary>
public sealed class TitleUIPresenter : Component
{
    public enum InputState
    {
        Idle,

        /// <summary>The screen has been tapped.</summary>
        Next,

        /// <summary>The player wants to bring a game from another device.</summary>
        Migration,
    }

    [Authored] private Text m_tapToStartText;
    [Authored] private Text m_rightsNotice;
    [Authored] private UIAnimator m_migrationButton;
    [Authored] private Text m_migrationText;

    private readonly UIAnimatorManager m_uiAnimatorManager = new(1);
    private TapBackgroundTransparent m_tapBackground;

    public InputState inputState { get; private set; }

    public async Flow Initialize()
    {
        m_tapBackground = await UIUtility.CreateTapBackgroundTransparent();
        m_tapBackground.OnPointerDownObservable.Subscribe(_ => Answer(InputState.Next)).AddTo(this);

        m_tapToStartText.text = Words.Option_TapToStart.text;
        m_migrationText.text = Words.Option_DataTransfer.text;
        // Added to the authored text, so a second call would append the version again.
        m_rightsNotice.text += $" · {Device.info.version}";
        m_migrationButton.Initialize(ButtonStates.general);
        m_migrationButton.RegistButtonAnimation();
        m_migrationButton.OnFinishRelease.Subscribe(_ => Answer(InputState.Migration)).AddTo(this);
        m_uiAnimatorManager.Regist(0, m_migrationButton);
    }

    public void SetInputActive(bool isActive)
    {
        if (isActive)
        {
            m_uiAnimatorManager.ActivateButtonWithBroadcast(0);
            // One below this canvas, so that the catcher doesn't cover the migration button: with
            // the canvas at 10 it lies at 9.
            m_tapBackground.Activate(TapType.Press, Get<Canvas>().sortingOrder - 1);
            return;
        }
        m_uiAnimatorManager.DeactivateButtonAll();
        m_tapBackground.Deactivate();
    }

    public void SetTextActive(bool isActive)
    {
        m_tapToStartText.sceneObject.SetActive(isActive);
        m_rightsNotice.sceneObject.SetActive(isActive);
        m_migrationButton.sceneObject.SetActive(isActive);
    }

    public void ResetInputState() => inputState = InputState.Idle;

    /// <summary>
    /// The first answer stands until ResetInputState. If the button is released after a tap, the
    /// state remains Next.
    /// </summary>
    private void Answer(InputState state)
    {
        if (inputState == InputState.Idle)
            inputState = state;
    }
}
