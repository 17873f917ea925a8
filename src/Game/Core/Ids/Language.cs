namespace Kelvo.Config;

/// <summary>A language of the game's texts. Stored by value: never renumber.</summary>
public enum Language
{
    Null, Japanese, English, France, Italy, Germany, Spain, Korea, ChineseSimplified, ChineseTraditional,
}
