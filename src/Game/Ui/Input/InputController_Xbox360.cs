/*
 * Answers for ordinary buttons by asking the engine under the name from NameOf, but for triggers
 * and cross from an array that Update fills from axes. Their presses and releases come from
 * comparing that array with the previous reading. Update must therefore run once a frame before
 * any question, as a second call would wipe out the change.
 */
namespace Kelvo.Input;

/// <summary>A pad by the names of its buttons and axes, or the keys behind them. Its triggers and its cross are axes that count as buttons.</summary>
public sealed class InputController_Xbox360 : IInputController
{
    private const int COUNT = (int)Button.Max;

    private readonly bool[] m_buttons = new bool[COUNT];
    private readonly bool[] m_preButtons = new bool[COUNT];

    public Vector2 GetStick(Stick type) => type switch
    {
        Stick.L => new(EngineInput.GetAxis("Horizontal"), EngineInput.GetAxis("Vertical")),
        Stick.R => new(EngineInput.GetAxis("StickRX"), EngineInput.GetAxis("StickRY")),
        _ => Vector2.Zero,
    };

    public bool GetButton(Button type) => IsAxis(type) ? m_buttons[(int)type] : EngineInput.GetButton(NameOf(type));
    public bool GetButtonDown(Button type) => IsAxis(type) ? m_buttons[(int)type] && !m_preButtons[(int)type] : EngineInput.GetButtonDown(NameOf(type));
    public bool GetButtonUp(Button type) => IsAxis(type) ? !m_buttons[(int)type] && m_preButtons[(int)type] : EngineInput.GetButtonUp(NameOf(type));

    /// <summary>
    /// Fills only the current states, so that what is held at the start does not look newly pressed
    /// after the first Update.
    /// </summary>
    public void Initialize() => ReadAxes();

    public void Update()
    {
        // Has to come before the new reading, or both arrays would match and no press would show.
        m_buttons.CopyTo(m_preButtons, 0);
        ReadAxes();
    }

    private void ReadAxes()
    {
        // Both triggers share one axis, so never count together: 0.2 presses ZL, -0.2 ZR, 0
        // neither.
        m_buttons[(int)Button.ZL] = EngineInput.GetAxis("ZLR") > 0;
        m_buttons[(int)Button.ZR] = EngineInput.GetAxis("ZLR") < 0;
        m_buttons[(int)Button.Up] = EngineInput.GetAxis("AnalogY") < 0;
        m_buttons[(int)Button.Down] = EngineInput.GetAxis("AnalogY") > 0;
        m_buttons[(int)Button.Left] = EngineInput.GetAxis("AnalogX") < 0;
        m_buttons[(int)Button.Right] = EngineInput.GetAxis("AnalogX") > 0;
    }

    private static bool IsAxis(Button type) => type is Button.ZL or Button.ZR or Button.Up or Button.Down or Button.Left or Button.Right;

    private static string NameOf(Button type) => type switch
    {
        Button.A => "Fire2",
        Button.B => "Fire1",
        Button.X => "Fire4",
        Button.Y => "Fire3",
        Button.L => "L",
        Button.R => "R",
        Button.Start => "Start",
        Button.Select => "Select",
        _ => "",
    };
}
