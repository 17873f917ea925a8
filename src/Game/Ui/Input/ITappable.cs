namespace Kelvo.Input;

/// <summary>A thing in the scene that answers to taps. The arrow keys lead to it as they do to a button.</summary>
public interface ITappable
{
    /// <summary>A tap would do something now.</summary>
    bool isAnswering => true;

    /// <summary>Floats above it and can be tapped, too.</summary>
    RectTransform? sign => null;

    /// <summary>Brings it into the picture, if it waits outside for whoever looks about.</summary>
    Action? show => null;

    /// <summary>It has nothing to offer: what waits for a tap comes first.</summary>
    bool isPassing => false;
}
