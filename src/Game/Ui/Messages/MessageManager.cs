namespace Kelvo.Message;

/// <summary>All texts of the game in the player's language, the words that fill them, and the fonts that show them.</summary>
public sealed class MessageManager : SingletonMonoBehaviourBase<MessageManager>
{
    /// <summary>One for each font.</summary>
    private static readonly Language[] s_fontLanguages = [Language.Japanese, Language.ChineseSimplified, Language.ChineseTraditional, Language.Korea];

    private readonly Dictionary<DataPath, MessageData> m_dataCache = [];
    private readonly Dictionary<string, Font> m_cacheFont = [];
    private readonly Dictionary<Language, Font> m_otherFonts = [];
    private readonly Dictionary<int, FontFace?> m_strangeLetters = [];
    private readonly MessageTag m_messageTag;
    private readonly Subject<Language> m_languageSet = new();
    private Language m_language;
    private bool m_isInitialized;

    public MessageManager() => m_messageTag = new(this);

    public Language language => m_language;

    /// <summary>The texts and the font of a language are there.</summary>
    public Observable<Language> languageSet => m_languageSet;

    internal Sex playerSex => GameData.instance is { } hub ? save.configData.playerSex : default;

    public void Initialize()
    {
        if (m_isInitialized)
            return;
        m_isInitialized = true;
        Scenes.Keep(sceneObject);
        Font.findElsewhere = FindElsewhere;
    }

    // ---- Texts

    /// <summary>A text with its words filled in; empty if content lacks it.</summary>
    public string GetMessage(DataPath file_path, Label data_id)
    {
        m_messageTag.ClearStoryWork();
        RegisterPlayerName(MessageTag.BUF_ID_PLAYER_NAME);
        return m_messageTag.ExpandTags(GetRaw(file_path, data_id, out _));
    }

    /// <summary>The same text in another language, such as that language's own name.</summary>
    public string GetMessage(DataPath file_path, Label data_id, Language language)
    {
        var own = m_language;
        m_language = language;
        ClearCache();
        try
        {
            return m_messageTag.ExpandTags(GetRaw(file_path, data_id, out _));
        }
        finally
        {
            m_language = own;
            ClearCache();
        }
    }

    public StoryWork GetStoryWork() => m_messageTag.storyWork;
    public void PreLoad(DataPath file_path) => LoadData(file_path);
    public void ClearCache() => m_dataCache.Clear();

    /// <summary>The name of a file of texts.</summary>
    public static string GetPathString(DataPath file_path) => Enum.GetName(file_path)?.ToLowerInvariant() ?? "";

    public MessageData? LoadData(DataPath file_path)
    {
        if (m_dataCache.TryGetValue(file_path, out var data))
            return data;
        var bundle = "messages_" + LanguagePath.GetLanguagePath(m_language).ToLowerInvariant();
        var asset = resources.LoadAssetBundle<TextAsset>(bundle, GetPathString(file_path));
        if (asset is not { bytes.Length: > 0 })
        {
            Log.Error($"***ロード失敗*** The texts '{GetPathString(file_path)}' are missing from '{bundle}'. Build the content again.");
            return null;
        }
        return m_dataCache[file_path] = new(asset.bytes);
    }

    private string GetRaw(DataPath file_path, Label data_id, out ushort userParam)
    {
        userParam = 0;
        return LoadData(file_path)?.GetString((int)data_id, out userParam) ?? "";
    }

    // ---- Words that texts refer to by number

    public void RegisterWord(int buf_id, DataPath file_path, Label data_id, Form form = Form.FORM_SINGLE) =>
        m_messageTag.RegisterWord(buf_id, GetRaw(file_path, data_id, out var attribute), attribute, form);

    public void RegisterWordDirect(int buf_id, string word, Form form = Form.FORM_SINGLE) => m_messageTag.RegisterWord(buf_id, word, 0, form);

    public void RegisterNumber(int buf_id, int number, uint keta, NumberDispType dispType = NumberDispType.NUM_DISP_LEFT, NumberCodeType codeType = NumberCodeType.NUM_CODE_DEFAULT) =>
        m_messageTag.RegisterNumber(buf_id, number, keta, dispType, codeType);

    public void RegisterGlimType(int buf_id, Element type) => RegisterWord(buf_id, DataPath.TYPENAME, (Label)type);

    /// <summary>States count from 1, their names from 0.</summary>
    public void RegisterGlimbleConditionType(int buf_id, ConditionType type) => RegisterWord(buf_id, DataPath.CONDITION_NAME, (Label)(type - 1));

    public void RegisterMonsterName(int buf_id, MonsterNo monsterNo)
    {
        var name = m_messageTag.ExpandTags(GetRaw(DataPath.MONSNAME, (Label)monsterNo, out var attribute));
        m_messageTag.RegisterWord(buf_id, name, attribute, Form.FORM_SINGLE);
    }

    public void RegisterNickName(int buf_id, string name) => RegisterName(buf_id, name, Grammer.GRAMMER_MALE);
    public void RegisterSkillName(int buf_id, SkillID skill) => RegisterWord(buf_id, DataPath.SKILLNAME, (Label)skill);
    public void RegisterTeamName(int buf_id, string name) => RegisterName(buf_id, name, Grammer.GRAMMER_NEUTRAL);

    /// <summary>Leaves what was there as long as there is no save.</summary>
    public void RegisterPlayerName(int buf_id)
    {
        if (GameData.instance is { } hub)
            RegisterName(buf_id, save.playerData.GetName(), Grammer.GRAMMER_MALE);
    }

    private void RegisterName(int buf_id, string name, Grammer gender) => m_messageTag.RegisterWord(buf_id, name, (ushort)gender, Form.FORM_SINGLE);

    /// <summary>Hours of the day, minutes and seconds in the first three words, two digits each.</summary>
    public void RegisterTime(TimeSpan time) => RegisterTime(time.Hours, time.Minutes, time.Seconds);

    public void RegisterTime(params ReadOnlySpan<int> parts)
    {
        for (var i = 0; i < parts.Length; i++)
            RegisterNumber(i, parts[i], 2, NumberDispType.NUM_DISP_ZERO, NumberCodeType.NUM_CODE_HANKAKU);
    }

    // ---- Language and fonts

    public async Flow SetLanguageCoroutine(Language language)
    {
        m_language = language;
        ClearCache();
        await m_messageTag.LoadGrammar(language);
        await LoadFontCoroutine(language);
        m_languageSet.OnNext(language);
    }

    /// <summary>All languages without a font of their own share one.</summary>
    public static string GetFontAssetName(Language language) => language switch
    {
        Language.Korea => "Korean",
        Language.ChineseSimplified => "Simp_Chinese",
        Language.ChineseTraditional => "Trad_Chinese",
        _ => "Common",
    };

    public static string GetFontBundleName(Language language) => "fonts_" + GetFontAssetName(language).ToLowerInvariant();

    public Font? GetFontFormCache(Language language) => m_cacheFont.GetValueOrDefault(GetFontAssetName(language)) is { isDestroyed: false } font ? font : null;

    /// <summary>Returns the font, or null.</summary>
    public async Flow<Font?> LoadFontCoroutine(Language language)
    {
        var name = GetFontAssetName(language);
        var request = resources.LoadAssetBundleAsync<Font>(GetFontBundleName(language), name, loadType: AssetBundleLoadType.Static);
        await Step.Until(() => request.isDone);
        var font = request.asset as Font;
        if (font != null)
            m_cacheFont[name] = font;
        else
            m_cacheFont.Remove(name);
        return font;
    }

    /// <summary>Whether the player's language and all others together have the letters of a name.</summary>
    public bool CanShow(string name) => GetFontFormCache(m_language)?.CanShow(name) ?? true;

    /// <summary>The font of another language is only read when somebody bears a name from there.</summary>
    private FontFace? FindElsewhere(int letter)
    {
        if (m_strangeLetters.TryGetValue(letter, out var known))
            return known;
        foreach (var language in s_fontLanguages)
        {
            if (!m_otherFonts.TryGetValue(language, out var font))
                m_otherFonts[language] = font = resources.GetAsset<Font>(GetFontBundleName(language), GetFontAssetName(language), AssetBundleLoadType.Static);
            if (font.faces.FirstOrDefault(face => face.Has(letter)) is { } face)
                return m_strangeLetters[letter] = face;
        }
        return m_strangeLetters[letter] = null;
    }

    public async Flow LoadFontAll()
    {
        foreach (var language in s_fontLanguages)
            if (GetFontFormCache(language) == null)
                await LoadFontCoroutine(language);
    }

    /// <summary>Forgets the fonts of all other languages; texts that show them keep them.</summary>
    public void UnLoadFontOtherThanCurrent(Language language)
    {
        var current = GetFontAssetName(language);
        foreach (var name in m_cacheFont.Keys)
            if (name != current)
                m_cacheFont.Remove(name);
    }
}
