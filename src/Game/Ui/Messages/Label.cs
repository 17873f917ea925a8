namespace Kelvo.Message;

/// <summary>The place of a text in its file, counted from 0. It means nothing without its <see cref="DataPath"/>.</summary>
public enum Label { }
