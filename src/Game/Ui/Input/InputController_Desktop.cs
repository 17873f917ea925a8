namespace Kelvo.Input;

using System.Numerics;
using Engine;

/// <summary>A pad, or the keys that stand for it: the arrows for its cross, Enter and Space for its main button.</summary>
public sealed class InputController_Desktop : IInputController
{
    private readonly InputController_Xbox360 m_pad = new();

    public void Initialize() => m_pad.Initialize();
    public void Update() => m_pad.Update();
    public Vector2 GetStick(Stick type) => m_pad.GetStick(type);

    public bool GetButton(Button type) => m_pad.GetButton(type) || IsAnyKey(type, Input.GetKey);
    public bool GetButtonDown(Button type) => m_pad.GetButtonDown(type) || IsAnyKey(type, Input.GetKeyDown);
    public bool GetButtonUp(Button type) => m_pad.GetButtonUp(type) || IsAnyKey(type, Input.GetKeyUp);

    private static bool IsAnyKey(Button type, Func<Key, bool> test) => type switch
    {
        Button.A => test(Key.Enter) || test(Key.Space),
        Button.Up => test(Key.Up),
        Button.Down => test(Key.Down),
        Button.Left => test(Key.Left),
        Button.Right => test(Key.Right),
        _ => false,
    };
}
