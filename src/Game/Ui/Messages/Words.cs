namespace Kelvo.Message;

/// <summary>
/// One of the game's texts. Each has a name here, made from content/messages, and shows its English words there:
/// <c>Words.Training_000.text</c>.
/// </summary>
public readonly partial record struct Words(DataPath file, Label label)
{
    /// <summary>In the player's language, with what was last registered filled in.</summary>
    public string text => MessageManager.instance.GetMessage(file, label);

    /// <summary>The text with a number in its first place, written as short as it is. One with more digits shows "?" in front.</summary>
    public string With(int number, uint digits)
    {
        MessageManager.instance.RegisterNumber(0, number, digits, NumberDispType.NUM_DISP_LEFT, NumberCodeType.NUM_CODE_HANKAKU);
        return text;
    }

    /// <summary>The text so many places further down in the same file.</summary>
    public static Words operator +(Words first, int places) => first with { label = first.label + places };
}

public static class WordsInFile
{
    /// <summary>For files that have a text for each number of something, such as the names of all creatures.</summary>
    public static Words At(this DataPath file, int number) => new(file, (Label)number);
}
