namespace Engine;

using System.Numerics;

/// <summary>Between the world that a camera shows and the screen, in canvas units.</summary>
public static class CameraExtensions
{
    /// <summary>Where a point of the world is to be seen; z is its distance, below 0 for what lies behind the camera.</summary>
    public static Vector3 WorldToScreen(this Camera camera, Vector3 point) =>
        camera.WorldToViewport(point) * new Vector3(Screen.area.size, 1) + new Vector3(Screen.area.min, 0);

    /// <summary>The point of the world at a place of the screen; z is its distance from the camera.</summary>
    public static Vector3 ScreenToWorld(this Camera camera, Vector3 position) => camera.ViewportToWorld(new(Share(new(position.X, position.Y)), position.Z));

    /// <summary>The line of sight through a place of the screen.</summary>
    public static (Vector3 origin, Vector3 direction) ScreenRay(this Camera camera, Vector2 position) => camera.ViewportRay(Share(position));

    private static Vector2 Share(Vector2 position) => (position - Screen.area.min) / Screen.area.size;
}
