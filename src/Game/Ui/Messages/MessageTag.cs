/*
 * Turns a message with control tags into plain text, filling in registered words and choosing
 * endings that agree with them. Callers load a grammar table and register words in numbered slots,
 * then call ExpandTags. Expand walks the text and passes tags to Run, which appends to the shared
 * m_text, fills storyWork or, through Select, calls Expand again on a piece of the text. Slots and
 * storyWork outlast a text, while the builder and the forced grammar start afresh with the next
 * one.
 */
namespace Kelvo.Message;

using System.Text;

/// <summary>
/// Puts words, numbers and the right endings into a text. A tag is the unit 0x10, a count of what follows, a code of group and
/// index, and its parameters.
/// </summary>
public sealed class MessageTag(MessageManager manager)
{
    public const int WORD_MAX = 10;
    public const int BUF_ID_NAME_FIELD = 8;
    public const int BUF_ID_PLAYER_NAME = 9;

    /// <summary>
    /// These three lie outside the slots 0 to 9: 253 names no word, 254 is the slot of the last
    /// Word tag, and 255 takes its gender from the player.
    /// </summary>
    private const int REF_WORD_ID_NUM = 253;
    private const int REF_WORD_ID_EXPANDING_WORD = 254;
    private const int REF_WORD_ID_HERO = 255;

    private const char END = '\0';
    private const char TAG_START = '\x10';
    private const char MALE_SIGN = '\uE08E';
    private const char FEMALE_SIGN = '\uE08F';
    private const char SPACE_SEPARATOR = '\uE07F';

    /// <summary>
    /// Slots start filled, so that a tag for a slot nobody has registered still finds a string to
    /// trim.
    /// </summary>
    private readonly WORD[] m_words = [.. Enumerable.Repeat(new WORD("4936", default, isClassified: false), WORD_MAX)];
    private readonly GrammarData m_grammarData = new();
    private readonly StringBuilder m_text = new();
    /// <summary>
    /// Nested calls of Expand share this: a tag inside a chosen alternative overwrites it, so
    /// parameters must be read before more text is expanded.
    /// </summary>
    private readonly List<char> m_parameters = [];
    private Language m_language;

    // What lasts for one text.
    private int m_expandingWordId;
    private char m_lastWordLastChar;
    /// <summary>
    /// Both forces hold for the tags up to the next inserted word, which clears them; a slot out of
    /// range does not.
    /// </summary>
    private Grammer? m_forcedGender;
    private Form? m_forcedForm;

    public StoryWork storyWork { get; } = new();

    private enum TagGroup { Word = 1, Number = 2, GrammarForce = 16, StringSelect = 17, WordFormStart = 18, WordFormEnd = 24, Korean = 25, GeneralCtrl = 189 }

    /// <summary>A word that texts can refer to by its number.</summary>
    /// <param name="isClassified">The class of its first sound is known; else it is worked out from the word.</param>
    private readonly record struct WORD(string str, WORD_PARAM param, bool isClassified = true);

    private readonly record struct WORD_PARAM(GrammaticalAttribute attribute, Form form)
    {
        /// <summary>What a text asks for, unless the word has one number only.</summary>
        public WORD_PARAM SetForm(Form form) => this with
        {
            form = attribute.isUncountable ? Form.FORM_UNCOUNTABLE : attribute.isAlwaysPlural ? Form.FORM_PLURAL : form,
        };
    }

    public void ClearStoryWork() => storyWork.Clear();

    public Flow LoadGrammar(Language lang)
    {
        m_language = lang;
        return m_grammarData.Load(lang);
    }

    public void RegisterWord(int buf_id, string str, ushort userParam, Form form)
    {
        if (buf_id is >= 0 and < WORD_MAX)
            m_words[buf_id] = new(str, new(GrammaticalAttribute.FromMsgDataUserParam(userParam), form));
    }

    /// <summary>
    /// Singular or plural is settled here by the current language, so a number registered before
    /// LoadGrammar keeps the rule of the earlier one.
    /// </summary>
    public void RegisterNumber(int buf_id, int number, uint keta, NumberDispType dispType, NumberCodeType codeType) =>
        RegisterWord(buf_id, MessageUtil.NumberToString(number, keta, dispType, codeType), (ushort)Grammer.GRAMMER_MALE,
            GrammaticalAttributeUtil.IsPluralNumber(m_language, number) ? Form.FORM_PLURAL : Form.FORM_SINGLE);

    public string ExpandTags(string inStr)
    {
        // storyWork is not reset here: sounds of several texts pile up until ClearStoryWork.
        m_text.Clear();
        m_expandingWordId = 0;
        m_lastWordLastChar = END;
        (m_forcedGender, m_forcedForm) = (null, null);
        Expand(inStr);
        return m_text.ToString();
    }

    private void Expand(string inStr)
    {
        for (var i = 0; i < inStr.Length; i++)
        {
            switch (inStr[i])
            {
                case END:
                    return;
                // A tag start without both count and code behind it goes to the default case and
                // is copied as it is.
                case TAG_START when i + 2 < inStr.Length:
                    // The count includes the code, hence minus 1. For the units 0x10, 3, code, a,
                    // b from place 0, first is 3 and count is 2; i ends on 4, and the loop goes on
                    // at 5.
                    var (first, count) = (i + 3, Math.Max(inStr[i + 1] - 1, 0));
                    // The high byte is the group, the low byte the index: 0x0114 is group 1, index
                    // 20, the speaker.
                    var code = inStr[i + 2];
                    m_parameters.Clear();
                    for (var place = first; place < Math.Min(first + count, inStr.Length); place++)
                        m_parameters.Add(inStr[place]);
                    i = first + count - 1;
                    i += Run((TagGroup)(code >> 8), code & 0xFF, inStr, i + 1);
                    break;
                case MALE_SIGN:
                    m_text.Append('♂');
                    break;
                case FEMALE_SIGN:
                    m_text.Append('♀');
                    break;
                default:
                    m_text.Append(inStr[i]);
                    break;
            }
        }
    }

    /// <summary>Runs a tag and tells how many units after it belong to it.</summary>
    private int Run(TagGroup group, int index, string text, int next)
    {
        // A missing parameter becomes -1, which is no slot, so such a word tag inserts nothing.
        var parameter = m_parameters.Count > 0 ? m_parameters[0] : -1;
        switch (group)
        {
            case TagGroup.StringSelect:
                return Select(index, text, next);
            case TagGroup.Word when index == 20:
                SetSpeaker(Math.Max(parameter, 0));
                break;
            case TagGroup.Word:
                m_expandingWordId = parameter;
                InsertWord(parameter, separator: null);
                break;
            case TagGroup.Number:
                InsertWord(parameter, m_parameters.Count < 2 ? null : m_parameters[1] == SPACE_SEPARATOR ? ' ' : m_parameters[1]);
                break;
            case TagGroup.GrammarForce when index == 2:
                m_forcedGender = Grammer.GRAMMER_MALE;
                break;
            case TagGroup.GrammarForce when index is 0 or 1:
                m_forcedForm = index == 1 ? Form.FORM_PLURAL : Form.FORM_SINGLE;
                break;
            // Groups 18 to 24 are treated alike: the index picks the entry, the referenced word
            // its column.
            case >= TagGroup.WordFormStart and <= TagGroup.WordFormEnd when parameter >= 0:
                m_text.Append(m_grammarData.GetWordForm(index, GetFormIndex(GetRefWordParam(parameter))));
                break;
            case TagGroup.Korean when index == 0:
                m_text.Append(Hungle.GetParticle(m_lastWordLastChar, parameter));
                break;
            case TagGroup.GeneralCtrl when index == 0 && parameter >= 0:
                storyWork.storySoundEventIDs.Add(parameter);
                break;
            case TagGroup.GeneralCtrl when index == 1:
                // The parameter counts half seconds: 3 gives 1.5.
                storyWork.waitSecond = Math.Max(parameter, 0) * 0.5f;
                break;
        }
        return 0;
    }

    private void InsertWord(int buffer, char? separator)
    {
        if (buffer is < 0 or >= WORD_MAX)
            return;
        var word = m_words[buffer].str.TrimEnd(END);
        m_text.Append(separator is { } between ? Group(word, between) : word);
        m_lastWordLastChar = word.Length > 0 ? word[^1] : END;
        (m_forcedGender, m_forcedForm) = (null, null);
    }

    /// <summary>Parts a long number into threes. Spanish leaves numbers of four digits alone.</summary>
    private string Group(string word, char separator)
    {
        // Counting from the first digit keeps a minus sign apart: "-1234567" with a comma has
        // first = 1 and becomes "-1,234,567". Full-width digits are not found, so such a word
        // stays unchanged.
        var first = word.AsSpan().IndexOfAnyInRange('0', '9');
        if (first < 0 || word.Length - first < (m_language == Language.Spain ? 5 : 4))
            return word;
        var grouped = new StringBuilder(word, 0, first, word.Length + 4);
        for (var i = first; i < word.Length; i++)
        {
            grouped.Append(word[i]);
            if ((word.Length - i - 1) % 3 == 0 && i + 1 < word.Length)
                grouped.Append(separator);
        }
        return grouped.ToString();
    }

    private void SetSpeaker(int speaker)
    {
        if (speaker == 0)
            manager.RegisterPlayerName(BUF_ID_NAME_FIELD);
        else
            manager.RegisterWord(BUF_ID_NAME_FIELD, DataPath.STORY_CHARACTER_NAME, (Label)speaker, Form.FORM_SINGLE);
        storyWork.nameFieldID = speaker;
        // Read back from the slot, so the registration above must come first.
        storyWork.nameField = m_words[BUF_ID_NAME_FIELD].str;
    }

    /// <summary>Keeps one of the alternatives that stand behind the tag, whose lengths are packed in its parameters.</summary>
    private int Select(int index, string text, int next)
    {
        if (m_parameters.Count is < 2 or > 3)
            return 0;
        var (attribute, form) = GetRefWordParam(m_parameters[0]);
        var isPlural = form == Form.FORM_PLURAL;
        // Index 0 chooses by gender, 1 by number, 2 by both with the plurals two places on, and 3
        // by gender with one shared plural at place 3.
        var choice = index switch
        {
            0 => attribute.gender,
            1 => isPlural ? 1 : 0,
            2 => attribute.gender + (isPlural ? 2 : 0),
            3 => isPlural ? 3 : attribute.gender,
            _ => 0,
        };
        // Two lengths to a parameter, low byte first: 0x0503 gives 3 and 5. Choice 1 then starts
        // at next + 3 and takes 5 units, and the caller skips all 8.
        Span<int> lengths = stackalloc int[(m_parameters.Count - 1) * 2];
        for (var i = 0; i < lengths.Length; i++)
            lengths[i] = m_parameters[1 + i / 2] >> i % 2 * 8 & 0xFF;
        // A choice without a length falls back to the first alternative, such as a plural under
        // index 3 with two lengths.
        if (choice >= lengths.Length)
            choice = 0;
        var (start, all) = (next, 0);
        for (var i = 0; i < lengths.Length; i++)
        {
            all += lengths[i];
            start += i < choice ? lengths[i] : 0;
        }
        start = Math.Min(start, text.Length);
        Expand(text.Substring(start, Math.Min(lengths[choice], text.Length - start)));
        return all;
    }

    private WORD_PARAM GetRefWordParam(int reference)
    {
        var buffer = reference == REF_WORD_ID_EXPANDING_WORD ? m_expandingWordId : reference;
        var word = buffer is >= 0 and < WORD_MAX ? m_words[buffer] : default;
        var (attribute, form) = word.param;
        // The player and 253 need no word. Other references without one get blank attributes,
        // which the forced gender and form do not reach.
        if (reference == REF_WORD_ID_HERO)
            attribute = attribute.SetGrammer((Grammer)manager.playerSex);
        else if (reference != REF_WORD_ID_NUM && word.str == null)
            return default;
        if (m_forcedGender is { } gender)
            attribute = attribute.SetGrammer(gender);
        if (word.str != null && !word.isClassified)
            attribute = attribute.SetInitialSound(GrammaticalAttributeUtil.GetInitialSoundType(m_language, word.str));
        // A forced form replaces the word's own, but SetForm still lets uncountable and always
        // plural words win.
        return new WORD_PARAM(attribute, form).SetForm(m_forcedForm ?? form);
    }

    /// <summary>The column of the grammar table; every language has its own order of gender, first sound and number.</summary>
    private int GetFormIndex(WORD_PARAM word)
    {
        var (gender, sound, form) = (word.attribute.gender, word.attribute.initialSound, (int)word.form);
        // A multiplier is the number of columns that the parts before it fill. In French, sound 1,
        // gender 1 and form 1 give 1 + 2 + 4 = 7. Languages not listed use column 0.
        return m_language switch
        {
            Language.English => sound + 2 * form,
            Language.France => sound + 2 * gender + 4 * form,
            Language.Germany => gender + 3 * form,
            Language.Italy or Language.Spain => sound + 3 * gender + 6 * form,
            _ => 0,
        };
    }
}
