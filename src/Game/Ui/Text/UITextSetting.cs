namespace Kelvo.UI;

/// <summary>Sits beside a text: gives it the font of the player's language and, if asked, a fixed message, and lines up running numbers.</summary>
public sealed class UITextSetting : Component
{
    /// <summary>Texts that are written with this font get the one of the language.</summary>
    public const string PLACEHOLDER_FONT = "Dummy";

    /// <summary>The digits of texts in this font all take the same room.</summary>
    public const string NUMBER_FONT = "Number";

    private const float LEAST_SIZE = 14;
    private const float DefaultFontSize = 36;
    private const float DefaultWidth = 20;

    public enum NumberAlignment { Left, Center, Right }

    [Authored] private bool m_useWriteText;
    [Authored] private DataPath m_writeTextDataPath = DataPath.MISC_SYSTEM;
    [Authored] private Label m_writeTextLabel;
    [Authored] private bool m_isCentering;
    [Authored] private Language m_forceDefaultLanguage;

    private Text? m_textComponent;
    private string m_fontName = "";
    private int m_layoutPre;

    /// <summary>The text has its font.</summary>
    public bool IsInitialized { get; private set; }

    protected override void OnCreated()
    {
        m_textComponent = Find<Text>();
        if (m_textComponent is not { } text)
            return;
        Run(AwakeSettingCoroutine(text));
        messages?.languageSet.Subscribe(language => FollowLanguage(text, language)).AddTo(this);
    }

    /// <summary>Texts that outlive a change of the player's language take its font.</summary>
    private void FollowLanguage(Text text, Language language)
    {
        // The choice of a language reads single texts of others in passing.
        if (language != hub.language)
            return;
        if (m_fontName == PLACEHOLDER_FONT && m_forceDefaultLanguage == Language.Null && messages.GetFontFormCache(language) is { } font)
            text.font = font;
        WriteText(text);
    }

    private void WriteText(Text text)
    {
        if (m_useWriteText)
            text.text = messages.GetMessage(m_writeTextDataPath, m_writeTextLabel);
    }

    private async Flow AwakeSettingCoroutine(Text text)
    {
        await SetupTextComponent(text);
        IsInitialized = true;
    }

    public async Flow SetupTextComponent(Text textComponent)
    {
        m_fontName = textComponent.font?.name ?? PLACEHOLDER_FONT;
        if (m_fontName == PLACEHOLDER_FONT)
        {
            var language = m_forceDefaultLanguage != Language.Null ? m_forceDefaultLanguage : hub.language;
            if (messages.GetFontFormCache(language) is { } font)
                textComponent.font = font;
            else
                await UpdateFont(language);
        }
        textComponent.maxFontSize = textComponent.fontSize;
        textComponent.isAutoSizing = true;
        if (textComponent.narrowsBelow == 0)
            textComponent.narrowsBelow = LEAST_SIZE;
        WriteText(textComponent);
    }

    /// <summary>Shows the text in the font of a language.</summary>
    public async Flow UpdateFont(Language language)
    {
        var font = await messages.LoadFontCoroutine(language);
        if (m_textComponent != null)
            m_textComponent.font = font;
    }

    protected override void OnLateUpdate()
    {
        if (m_fontName != NUMBER_FONT || m_textComponent is not { isActiveAndEnabled: true } text || text.layout == m_layoutPre)
            return;
        m_layoutPre = text.layout;
        UpdateMeshMonoSpace();
    }

    private NumberAlignment AlignmentOf(Text text) => m_isCentering ? NumberAlignment.Center : text.alignment.Share().X switch
    {
        0 => NumberAlignment.Left,
        1 => NumberAlignment.Right,
        _ => NumberAlignment.Center,
    };

    private static bool IsHalfChar(int codepoint) => codepoint is ',' or '.' or ' ';

    /// <summary>Stands every digit in the middle of a cell of its own, so that a number that runs does not tremble.</summary>
    public void UpdateMeshMonoSpace()
    {
        if (m_textComponent is not { } text)
            return;
        var cell = (float)(int)(text.shownFontSize / DefaultFontSize * DefaultWidth);
        var all = 0f;
        foreach (var character in text.characters)
            all += IsHalfChar(character.codepoint) ? cell / 2 : cell;
        var area = ((RectTransform)transform).rect;
        var free = area.width - all;
        var left = area.x + AlignmentOf(text) switch { NumberAlignment.Right => free, NumberAlignment.Center => free / 2, _ => 0 };
        for (var i = 0; i < text.characters.Length; i++)
        {
            var character = text.characters[i];
            var room = IsHalfChar(character.codepoint) ? cell / 2 : cell;
            if (character.isVisible)
                text.MoveCharacter(i, left + (room - (character.right - character.left)) / 2);
            left += room;
        }
    }
}
