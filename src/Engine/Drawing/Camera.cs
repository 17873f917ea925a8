namespace Engine;

using System.Numerics;
using System.Runtime.InteropServices;

/// <summary>
/// Sees the scene from where its object stands, along the object's front. Cameras draw in the order of <see cref="order"/>;
/// those with a target texture come before all others.
/// </summary>
public sealed class Camera : Component
{
    private const float RADIANS = MathF.PI / 180;

    private static List<Camera> enabled => Session.Get<List<Camera>>();

    /// <summary>Degrees from the lower to the upper edge of the picture.</summary>
    [Authored] public float fieldOfView = 30;

    /// <summary>On a narrower picture the field of view grows, so that as much is seen to the sides.</summary>
    [Authored] public float leastAspect;

    /// <summary>
    /// The part of what the camera sees that fills the picture, for views that must show more, or something beside the middle,
    /// without moving the camera: x and y the middle, from -1 to 1, z the size.
    /// </summary>
    public Vector3 frame = Vector3.UnitZ;

    [Authored] public bool isOrthographic;

    /// <summary>Half the height that an orthographic camera sees.</summary>
    [Authored] public float orthographicSize = 10;

    [Authored] public float near = 1;
    [Authored] public float far = 400;

    /// <summary>One bit for each layer that it sees. Layers 24 to 28 belong to the little stages of menus.</summary>
    [Authored] public int cullingMask = ~0x1F000000;

    [Authored] public int order;

    /// <summary>Clear lets what was drawn before shine through.</summary>
    [Authored] public Color background = Color.clear;

    [Authored] private RenderTexture? m_targetTexture;

    public static ReadOnlySpan<Camera> active => CollectionsMarshal.AsSpan(enabled);

    /// <summary>The one on the object tagged "MainCamera".</summary>
    public static Camera? main
    {
        get
        {
            foreach (var camera in enabled)
                if (camera.sceneObject.tag == "MainCamera")
                    return camera;
            return null;
        }
    }

    /// <summary>The same where a scene cannot be without one.</summary>
    public static Camera GetMain() => main ??
        throw new InvalidOperationException("No active camera is on an object tagged \"MainCamera\". Tag the scene's camera, or ask only while it is active.");

    public RenderTexture? targetTexture { get => m_targetTexture; set => m_targetTexture = value; }

    protected internal override void OnEnabled() => enabled.Add(this);
    protected internal override void OnDisabled() => enabled.Remove(this);
    public bool Sees(SceneObject sceneObject) => (cullingMask >> sceneObject.layer & 1) != 0;

    /// <summary>Width of the picture for a height of 1.</summary>
    public float aspect => m_targetTexture is { } texture ? texture.width / (float)texture.height : Screen.area.width / Screen.area.height;

    /// <summary>What can be seen a unit away.</summary>
    private float halfHeight => MathF.Tan(fieldOfView * RADIANS / 2) * MathF.Max(1, leastAspect / aspect);

    /// <summary>From the world to the eye: x to the right, y up, looking along -z.</summary>
    public Matrix4x4 view
    {
        get
        {
            var (right, up, front, eye) = (transform.right, transform.up, transform.forward, transform.position);
            return new(
                right.X, up.X, -front.X, 0,
                right.Y, up.Y, -front.Y, 0,
                right.Z, up.Z, -front.Z, 0,
                -Vector3.Dot(right, eye), -Vector3.Dot(up, eye), Vector3.Dot(front, eye), 1);
        }
    }

    /// <summary>From the eye to the picture, everything seen between -1 and 1, depths too.</summary>
    public Matrix4x4 projection
    {
        get
        {
            if (isOrthographic)
                return new(
                    1 / (orthographicSize * aspect), 0, 0, 0,
                    0, 1 / orthographicSize, 0, 0,
                    0, 0, 2 / (near - far), 0,
                    0, 0, (far + near) / (near - far), 1);
            var zoom = 1 / halfHeight;
            return new(
                zoom / aspect / frame.Z, 0, 0, 0,
                0, zoom / frame.Z, 0, 0,
                frame.X / frame.Z, frame.Y / frame.Z, (far + near) / (near - far), -1,
                0, 0, 2 * far * near / (near - far), 0);
        }
    }

    /// <summary>Where a point of the world lies in the picture: (0, 0) lower left, (1, 1) upper right; z is the distance, below 0 behind the camera.</summary>
    public Vector3 WorldToViewport(Vector3 point)
    {
        var seen = Vector4.Transform(new Vector4(point, 1), view);
        var placed = Vector4.Transform(seen, projection);
        return new(placed.X / placed.W * .5f + .5f, placed.Y / placed.W * .5f + .5f, -seen.Z);
    }

    /// <summary>The point of the world at a place of the picture and a distance along the view.</summary>
    public Vector3 ViewportToWorld(Vector3 place)
    {
        var height = isOrthographic ? orthographicSize : place.Z * halfHeight;
        var (x, y) = (place.X * 2 - 1, place.Y * 2 - 1);
        if (!isOrthographic)
            (x, y) = (x * frame.Z + frame.X, y * frame.Z + frame.Y);
        return transform.position + transform.forward * place.Z + transform.right * (x * height * aspect) + transform.up * (y * height);
    }

    /// <summary>The line of sight through a place of the picture.</summary>
    public (Vector3 origin, Vector3 direction) ViewportRay(Vector2 place)
    {
        var from = ViewportToWorld(new(place, near));
        return (from, isOrthographic ? transform.forward : Vector3.Normalize(from - transform.position));
    }
}
