namespace Kelvo.UI;

/// <summary>Marks the button of a language. Its screen says what a tap does.</summary>
public sealed class LanguageSelectButton : Component
{
    [Authored] private Language m_language;

    public Language language => m_language;
}
