namespace Kelvo.Network;

/// <summary>What calls and screens that speak with the server have in common.</summary>
public static class NetworkDefines
{
    /// <summary>The days for which a game that has moved stays where it is.</summary>
    public const int MigrationForbiddenDay = 1;

    /// <summary>Of the form in which games are kept. It rises with that of saves: no server then hands out a copy that the game could not read.</summary>
    public const int BackupVersion = 2 + Save.Version.Newest;
    public const int BackupIdMinimumCharNum = 4;
    public const int BackupIdMaximumCharNum = 16;
    public const int BackupKeyCharNum = 16;
    public const EDeviceType DeviceType = EDeviceType.ANDROID; // the server knows no better name for this game

    /// <summary>How long to wait for a reply, and to go on asking.</summary>
    public const int RetryTimeSec = 30;
    public const int RetryCount = 10;

    public static string DeviceModel => Device.info.model;

    public static PageAddresses pages =>
        resources.LoadAssetBundle<PageAddresses>("prefabs_sp_addition", "PageAddresses") ?? new();

    public static bool BackupIdCharNumCheck(int i_CharNum) => i_CharNum is >= BackupIdMinimumCharNum and <= BackupIdMaximumCharNum;
    public static bool BackupKeyCharNumCheck(int i_CharNum) => i_CharNum == BackupKeyCharNum;

    /// <summary>The terms open at the part in the player's language.</summary>
    public static string TOSPageURL(string i_BaseURL, Language i_Language) => i_BaseURL + i_Language switch
    {
        Language.Japanese => "#lang_ja",
        Language.English => "#lang_en",
        Language.France => "#lang_fr",
        Language.Italy => "#lang_it",
        Language.Germany => "#lang_de",
        Language.Spain => "#lang_es",
        Language.Korea => "#lang_kr",
        Language.ChineseSimplified => "#lang_sc",
        Language.ChineseTraditional => "#lang_tc",
        _ => "",
    };

    /// <summary>Where the player finds help; empty if there is no such page.</summary>
    /// <param name="i_IPLocation">The country, two capital letters.</param>
    public static string SupportPageURL(Language i_Language, string? i_IPLocation) => SupportPageURL(pages, i_Language, i_IPLocation);

    internal static string SupportPageURL(PageAddresses pages, Language language, string? country) => (country, language) switch
    {
        ("JP", _) => pages.supportJapan,
        ("KR", _) => pages.supportKorea,
        (_, Language.France) => pages.supportFrench,
        (_, Language.Italy) => pages.supportItalian,
        (_, Language.Germany) => pages.supportGerman,
        (_, Language.Spain) => pages.supportSpanish,
        (_, Language.ChineseSimplified) => pages.supportChineseSimplified,
        (_, Language.ChineseTraditional) => pages.supportChineseTraditional,
        _ => pages.supportEnglish,
    } is { Length: > 0 } page ? page : pages.supportEnglish;
}
