namespace Engine;

/// <summary>One thing that was done on the keyboard, for those who edit text: a key, repeated while it is held, or typed letters.</summary>
public readonly record struct Keystroke(Key key, string text);
