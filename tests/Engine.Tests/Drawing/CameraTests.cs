/*
 * Checks that a camera's way from the world into the picture and its two ways back, as a point and
 * as a ray, agree with each other.
 */
namespace Engine.Tests.Drawing;

using System.Numerics;
using Xunit;

public sealed class CameraTests : EngineFixture
{
    [Theory]
    [InlineData(false, 0)]
    [InlineData(false, 3)]      // wider than the picture, so the camera sees more above and below
    [InlineData(true, 0)]
    public void PlaceInThePictureLeadsBackToThePoint(bool isOrthographic, float leastAspect)
    {
        var sceneObject = new SceneObject("Camera");
        sceneObject.transform.SetPose(new(3, 12, -20), Quaternion.CreateFromYawPitchRoll(.3f, .5f, 0));
        var camera = sceneObject.Add<Camera>();
        (camera.isOrthographic, camera.leastAspect) = (isOrthographic, leastAspect);
        // The picture's aspect is 1.5, so a least aspect of 3 takes effect and 0 does not.
        camera.targetTexture = new RenderTexture(300, 200);

        var ahead = camera.transform.position + camera.transform.forward * 15;
        // The third number is the distance along the view.
        Assert.Equal(new Vector3(.5f, .5f, 15), Round(camera.WorldToViewport(ahead)));

        var point = ahead + camera.transform.right * 2 + camera.transform.up;
        var place = camera.WorldToViewport(point);
        Assert.True(place is { X: > .5f, Y: > .5f });
        Assert.Equal(Round(point), Round(camera.ViewportToWorld(place)));
        var (origin, direction) = camera.ViewportRay(new(place.X, place.Y));
        // Parallel directions have a cross product of zero. Measuring from the ray's own origin
        // makes this hold for orthographic cameras too.
        Assert.Equal(Vector3.Zero, Round(Vector3.Cross(Vector3.Normalize(point - origin), direction)));
    }

    /// <summary>
    /// Adding zero turns minus zero into zero.
    /// </summary>
    private static Vector3 Round(Vector3 vector) => new(MathF.Round(vector.X, 3) + 0, MathF.Round(vector.Y, 3) + 0, MathF.Round(vector.Z, 3) + 0);
}
