namespace Content.Messages;

using Kelvo.Config;
using Kelvo.Message;

/// <summary>A language as message files write it.</summary>
/// <param name="code">Stands in front of its texts.</param>
/// <param name="thousands">What groups the digits of large numbers; U+E07F is a blank.</param>
internal sealed record MessageLanguage(string code, Language language, char thousands)
{
    public static readonly MessageLanguage[] all =
    [
        new("ja", Language.Japanese, ','), new("en", Language.English, ','), new("fr", Language.France, '\uE07F'),
        new("it", Language.Italy, '.'), new("de", Language.Germany, '.'), new("es", Language.Spain, '\uE07F'),
        new("ko", Language.Korea, ','), new("zh_hans", Language.ChineseSimplified, ','), new("zh_hant", Language.ChineseTraditional, ','),
    ];

    public string folder => LanguagePath.GetLanguagePath(language);
    public string bundle => "messages_" + folder.ToLowerInvariant();
}
