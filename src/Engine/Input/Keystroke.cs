namespace Engine;

/// <summary>One thing that was done on the keyboard, for those who edit text: a key, repeated while it is held, or typed letters.</summary>
/// <param name="isCommand">Control was held, or Command on a Mac, which turn letters into commands.</param>
public readonly record struct Keystroke(Key key, string text, bool isCommand);
