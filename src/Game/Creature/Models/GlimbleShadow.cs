/*
 * Initialize looks up a bone below the parent, so the shadow must be attached first; each late
 * update then follows that bone.
 */
namespace Kelvo.Glimble;

/// <summary>Keeps the shadow on the ground below the body, also while the creature leaps.</summary>
public sealed class GlimbleShadow : Component
{
    private const string ROOT_BONE = "rootJT";

    public Transform? root { get; private set; }

    public void Initialize()
    {
        transform.localPosition = default;
        root = transform.parent?.FindChild(ROOT_BONE);
        SetActive(true);
    }

    public void SetActive(bool isActive) => sceneObject.SetActive(isActive);

    protected override void OnLateUpdate()
    {
        if (root is not { } body || !body.sceneObject.IsAlive())
            return;
        transform.position = body.position with { Y = transform.position.Y };
        // Only the turn about the vertical axis is taken, so a leaning body does not tilt the
        // shadow.
        transform.localRotation = Rotations.Euler(0, body.localRotation.ToEuler().Y, 0);
    }
}
