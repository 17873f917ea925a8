namespace Engine;

using System.Numerics;

/// <summary>Between the world that a camera shows and the screen, in canvas units.</summary>
public static class CameraExtensions
{
    /// <summary>Where a point of the world is to be seen; z is its distance, below 0 for what lies behind the camera.</summary>
    public static Vector3 WorldToScreen(this Camera camera, Vector3 point) => camera.WorldToViewport(point) * new Vector3(Screen.size, 1);

    /// <summary>The point of the world at a place of the screen; z is its distance from the camera.</summary>
    public static Vector3 ScreenToWorld(this Camera camera, Vector3 position) => camera.ViewportToWorld(position / new Vector3(Screen.size, 1));

    /// <summary>The line of sight through a place of the screen.</summary>
    public static (Vector3 origin, Vector3 direction) ScreenRay(this Camera camera, Vector2 position) => camera.ViewportRay(position / Screen.size);
}
