namespace Kelvo.Tutorial;

/// <summary>What points at the element that a lesson is about.</summary>
public interface ITutorialGuideMarker
{
    void Deactivate();
}
