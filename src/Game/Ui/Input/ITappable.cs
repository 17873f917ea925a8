namespace Kelvo.Input;

/// <summary>A thing in the scene that answers to taps. The arrow keys lead to it as they do to a button.</summary>
public interface ITappable;
