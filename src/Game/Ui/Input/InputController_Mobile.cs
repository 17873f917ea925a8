/*
 * Reports a centred stick and no pressed button, which lets InputManager hold a working controller
 * before OnCreated puts another in its place.
 */
namespace Kelvo.Input;

/// <summary>A machine without a pad.</summary>
public sealed class InputController_Mobile : IInputController
{
    public Vector2 GetStick(Stick type) => Vector2.Zero;
    public bool GetButton(Button type) => false;
    public bool GetButtonDown(Button type) => false;
    public bool GetButtonUp(Button type) => false;
    public void Initialize() { }
    public void Update() { }
}
