/*
 * Holds the choices about player, language, sound and notices that are kept in the save. Format
 * sets the starting sex and leaves the language to InitializeLanguage, which maps the device's
 * language to one of the game's own and can also be called alone.
 */
namespace Kelvo.Save;

/// <summary>The player's settings.</summary>
public sealed class ConfigData : ISaveDataCore
{
    [Key(0)] public Sex playerSex { get; set; }
    [Key(1)] public Language language { get; set; }
    [Key(2)] public bool bgmMute { get; set; }
    [Key(3)] public bool seMute { get; set; }
    [Key(4)] public bool PushNotice { get; set; } // true: no notices

    public void Format()
    {
        playerSex = Sex.Male;
        // Reads Device.info, which must therefore be there before Format runs; a device set to
        // Portuguese, for example, ends up with English.
        InitializeLanguage();
    }

    /// <summary>The language of the device, or English if the game does not speak it.</summary>
    public void InitializeLanguage() => language = Device.info.language switch
    {
        SystemLanguage.French => Language.France,
        SystemLanguage.German => Language.Germany,
        SystemLanguage.Italian => Language.Italy,
        SystemLanguage.Japanese => Language.Japanese,
        SystemLanguage.Korean => Language.Korea,
        SystemLanguage.Spanish => Language.Spain,
        SystemLanguage.ChineseSimplified => Language.ChineseSimplified,
        SystemLanguage.ChineseTraditional => Language.ChineseTraditional,
        _ => Language.English,
    };

    public void ChangeVersion(int version) { }
}
