namespace Kelvo.Input;

using System.Numerics;
using Engine;
using Kelvo.UI;

/// <summary>Finds what can be pressed next in a direction, for players without a pointer.</summary>
internal static class ButtonSteering
{
    /// <summary>What lies aside counts as farther away.</summary>
    private const float ASIDE = 2.5f;

    /// <summary>What fills the screen catches taps beside windows; nobody means it.</summary>
    private const float LARGEST_SHARE = 0.4f;

    public static Vector2? FindNext(Vector2 from, Vector2 direction)
    {
        var (nearest, least) = (default(Vector2?), float.MaxValue);
        foreach (var element in EventSystem.current?.FindPressable() ?? [])
        {
            var area = element.screenRect;
            if (area.area > Screen.width * Screen.height * LARGEST_SHARE)
                continue;
            var way = area.center - from;
            var ahead = Vector2.Dot(way, direction);
            var distance = ahead + (way - direction * ahead).Length() * ASIDE;
            if (ahead > 1 && distance < least && UIUtility.IsGUIHit(area.center, element.sceneObject))
                (nearest, least) = (area.center, distance);
        }
        return nearest;
    }
}
