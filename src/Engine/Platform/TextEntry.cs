namespace Engine.Platform;

/// <summary>
/// The line in which the player types a name. The screen that opens it looks each frame whether it is done; the host types
/// into it and shows it over the game.
/// </summary>
public sealed class TextEntry
{
    /// <summary>False on a machine where nobody can type.</summary>
    public bool isAvailable { get; set; } = true;

    /// <summary>The line that takes the keys now.</summary>
    public TextEntryLine? current { get; private set; }

    /// <summary>A line that is still open ends as cancelled.</summary>
    /// <param name="characterLimit">In 16-bit units; 0 is no limit.</param>
    /// <param name="offer">For whoever has no keys: what the check mark makes of an empty line.</param>
    public TextEntryLine Open(string text, int characterLimit = 0, string offer = "")
    {
        current?.Cancel();
        return current = new(text, line => current = current == line ? null : current) { characterLimit = characterLimit, offer = offer };
    }
}

public sealed class TextEntryLine(string start, Action<TextEntryLine> closed)
{
    public string text { get; private set; } = start;
    public int characterLimit { get; init; }
    public string offer { get; init; } = "";
    public bool isDone { get; private set; }
    public bool wasCancelled { get; private set; }
    public bool isOpen => !isDone && !wasCancelled;

    /// <summary>What stands in the line now.</summary>
    public void Write(string typed)
    {
        if (isOpen)
            text = typed;
    }

    public void Finish()
    {
        if (!isOpen)
            return;
        isDone = true;
        closed(this);
    }

    public void Cancel()
    {
        if (!isOpen)
            return;
        wasCancelled = true;
        closed(this);
    }
}
