namespace Kelvo.UI;

/// <summary>A layer of a screen, or a window: what buttons and icons stand on.</summary>
internal interface IButtonGround
{
    bool isCovered { get; }

    /// <summary>Switched on, and nothing lies over it.</summary>
    bool isAnswering => !isCovered;

    /// <summary>Who has opened it; none for the ground.</summary>
    Component? opener => null;

    /// <summary>Another number each time that it is opened; 0 while it is closed.</summary>
    int opening { get; }

    /// <summary>Where the hand of pad and keys begins when it opens; none if the hand stays where it is.</summary>
    SceneObject? first { get; }
}
