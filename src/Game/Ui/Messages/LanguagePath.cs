namespace Kelvo.Message;

/// <summary>The folder name of each language, as bundles and grammar files use it.</summary>
public static class LanguagePath
{
    /// <summary>Whatever is no language of its own reads the Japanese texts.</summary>
    public static string GetLanguagePath(Language language) => language switch
    {
        Language.English => "English",
        Language.France => "French",
        Language.Italy => "Italian",
        Language.Germany => "German",
        Language.Spain => "Spanish",
        Language.Korea => "Korean",
        Language.ChineseSimplified => "Simp_Chinese",
        Language.ChineseTraditional => "Trad_Chinese",
        _ => "JPN",
    };
}
