namespace Engine.Platform;

/// <summary>The languages that the game tells apart. <see cref="Chinese"/> is Chinese without a word on its script.</summary>
public enum SystemLanguage
{
    Unknown, English, French, German, Italian, Spanish, Japanese, Korean, Chinese, ChineseSimplified, ChineseTraditional,
}

public static class SystemLanguages
{
    /// <summary>Reads the name of a locale in any system's spelling: de_DE.UTF-8, zh-Hant-TW, C.</summary>
    public static SystemLanguage Parse(string locale)
    {
        var parts = locale.Split('.', '@')[0].ToLowerInvariant().Split('_', '-');
        return parts[0] switch
        {
            "en" => SystemLanguage.English,
            "fr" => SystemLanguage.French,
            "de" => SystemLanguage.German,
            "it" => SystemLanguage.Italian,
            "es" => SystemLanguage.Spanish,
            "ja" => SystemLanguage.Japanese,
            "ko" => SystemLanguage.Korean,
            // The script decides when it is named: Simplified Chinese is also read in Hong Kong.
            "zh" when parts.Contains("hant") => SystemLanguage.ChineseTraditional,
            "zh" when parts.Contains("hans") => SystemLanguage.ChineseSimplified,
            "zh" when parts.Intersect(["tw", "hk", "mo"]).Any() => SystemLanguage.ChineseTraditional,
            "zh" when parts.Intersect(["cn", "sg"]).Any() => SystemLanguage.ChineseSimplified,
            "zh" => SystemLanguage.Chinese,
            _ => SystemLanguage.Unknown,
        };
    }
}
