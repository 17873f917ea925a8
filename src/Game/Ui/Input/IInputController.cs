namespace Kelvo.Input;

public enum Stick { L, R }

public enum Button { A, B, X, Y, L, R, ZR, ZL, Start, Select, Up, Down, Left, Right, Max }

/// <summary>A pad, or what stands in for one.</summary>
public interface IInputController
{
    Vector2 GetStick(Stick type);
    bool GetButton(Button type);
    bool GetButtonDown(Button type);
    bool GetButtonUp(Button type);
    void Initialize();

    /// <summary>Called once a frame before anything is asked.</summary>
    void Update();
}
