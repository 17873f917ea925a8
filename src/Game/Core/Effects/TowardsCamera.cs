namespace Kelvo.Effect;

/// <summary>Shows its front to the main camera, wherever that looks from.</summary>
public sealed class TowardsCamera : Component
{
    private static readonly Quaternion s_aboutTurn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);

    protected override void OnLateUpdate()
    {
        if (EngineCamera.main is { } camera)
            transform.rotation = camera.transform.rotation * s_aboutTurn;
    }
}
