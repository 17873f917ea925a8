namespace Kelvo.Message;

/// <summary>
/// One of the game's texts. Each has a name here, made from content/messages, and shows its English words there:
/// <c>Words.Cook_WhoComes.text</c>.
/// </summary>
public readonly partial record struct Words(DataPath file, Label label)
{
    /// <summary>In the player's language, with what was last registered filled in.</summary>
    public string text => messages.GetMessage(file, label);

    /// <summary>The text with a number in its first place, written as short as it is. One with more digits shows "?" in front.</summary>
    public string With(int number, uint digits)
    {
        messages.RegisterNumber(0, number, digits, NumberDispType.NUM_DISP_LEFT, NumberCodeType.NUM_CODE_HANKAKU);
        return text;
    }

    /// <summary>The text with a number in each of its first places.</summary>
    public string WithNumbers(uint digits, params ReadOnlySpan<int> numbers)
    {
        for (var place = 0; place < numbers.Length; place++)
            messages.RegisterNumber(place, numbers[place], digits, NumberDispType.NUM_DISP_LEFT, NumberCodeType.NUM_CODE_HANKAKU);
        return text;
    }

    /// <summary>The text with a word in its first place that no file holds, such as an ID.</summary>
    public string With(string word)
    {
        messages.RegisterWordDirect(0, word);
        return text;
    }

    /// <summary>The text with a species in its first place.</summary>
    public string With(MonsterNo species)
    {
        messages.RegisterMonsterName(0, species);
        return text;
    }

    /// <summary>The text with a time in its first places, two digits for each part.</summary>
    public string WithTime(params ReadOnlySpan<int> parts)
    {
        messages.RegisterTime(parts);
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
