/*
 * Checks how MessageTag expands tags inside a text and how MessageUtil writes numbers into limited
 * room. A test registers words in numbered slots, builds tags with Tag, and compares the result of
 * ExpandTags. Words have to be registered before the text is expanded, as tags refer to them by
 * slot. xUnit makes a new object for each case, so m_tags carries no words over.
 */
namespace Kelvo.Tests.Ui;

using Xunit;

public sealed class MessageTagTests
{
    private readonly MessageTag m_tags;

    public MessageTagTests()
    {
        Session.Begin();
        m_tags = new(new SceneObject("messages").Add<MessageManager>());
    }

    /// <summary>
    /// A tag is the mark 0x10, a count, group and index packed in one character, then the
    /// parameters. The count includes the packed character: Tag(2, 0, 0, ',') gives 0x10, 3,
    /// 0x0200, 0 and the comma.
    /// </summary>
    private static string Tag(int group, int index, params int[] parameters) =>
        string.Concat("\x10", (char)(parameters.Length + 1), (char)(group << 8 | index), string.Concat(parameters.Select(static unit => (char)unit)));

    [Theory]
    [InlineData(Language.English, "1234", "1,234")]
    [InlineData(Language.Spain, "1234", "1234")]
    [InlineData(Language.Spain, "12345", "12,345")]
    [InlineData(Language.English, "-1234567", "-1,234,567")]
    [InlineData(Language.English, "123", "123")]
    public void LongNumbersAreParted(Language language, string number, string expected)
    {
        m_tags.LoadGrammar(language);
        m_tags.RegisterWord(0, number, 0, Form.FORM_SINGLE);
        Assert.Equal($"<{expected}>", m_tags.ExpandTags($"<{Tag(2, 0, 0, ',')}>"));
    }

    [Theory] // a reference to a word picks one of the texts behind the tag; what follows them stays
    [InlineData(0, Grammer.GRAMMER_FEMALE, Form.FORM_SINGLE, "bb!")]
    [InlineData(1, Grammer.GRAMMER_FEMALE, Form.FORM_PLURAL, "bb!")]
    [InlineData(2, Grammer.GRAMMER_FEMALE, Form.FORM_PLURAL, "dddd!")]
    [InlineData(3, Grammer.GRAMMER_NEUTRAL, Form.FORM_SINGLE, "ccc!")]
    [InlineData(3, Grammer.GRAMMER_MALE, Form.FORM_PLURAL, "dddd!")]
    public void GenderAndNumberChoose(int index, Grammer gender, Form form, string expected)
    {
        m_tags.RegisterWord(3, "word", (ushort)gender, form);
        // The lengths of the texts are packed two to a parameter, low byte first, so 1, 2, 3 and 4
        // cut "abbcccdddd" into a, bb, ccc and dddd.
        Assert.Equal(expected, m_tags.ExpandTags(Tag(17, index, 3, 1 | 2 << 8, 3 | 4 << 8) + "abbcccdddd!"));
    }

    [Theory]
    [InlineData(Form.FORM_SINGLE, "Win once!")]
    [InlineData(Form.FORM_PLURAL, "Win 5 times!")]
    public void AlternativesHaveTagsOfTheirOwn(Form form, string expected)
    {
        m_tags.RegisterWord(0, "5", 0, form);
        var number = Tag(2, 0, 0, ',');
        // Lengths count the raw text: the number tag takes 5 characters and " times" 6, so the
        // second text is 11 long, although the tag expands to a single digit.
        Assert.Equal(expected, m_tags.ExpandTags($"Win {Tag(17, 1, 0, 4 | (number.Length + 6) << 8)}once{number} times!"));
    }

    /// <summary>
    /// A vowel at the end takes 를, a consonant 을. Digits go by their Korean reading: 3 is sam,
    /// which ends in a consonant.
    /// </summary>
    [Theory]
    [InlineData("바다", 2, "바다를")]
    [InlineData("산", 2, "산을")]
    [InlineData("3", 1, "3은")]
    [InlineData("1", 5, "1")]
    [InlineData("물", 5, "물")] // this particle takes the sound for none
    [InlineData("Brim", 3, "Brim가")]
    public void KoreanParticlesFollowTheLastSound(string word, int particle, string expected)
    {
        m_tags.RegisterWord(0, word, 0, Form.FORM_SINGLE);
        Assert.Equal(expected, m_tags.ExpandTags(Tag(1, 0, 0) + Tag(25, 0, particle)));
    }

    [Fact]
    public void ForcedGenderHoldsUntilTheNextWord()
    {
        m_tags.RegisterWord(0, "she", (ushort)Grammer.GRAMMER_FEMALE, Form.FORM_SINGLE);
        var choose = Tag(17, 0, 0, 1 | 1 << 8) + "mf";
        // Tag(16, 2) writes nothing but makes the next choice "m", although the word is female.
        // Writing "she" ends that.
        Assert.Equal("f m she f", m_tags.ExpandTags($"{choose} {Tag(16, 2)}{choose} {Tag(1, 0, 0)} {choose}"));
    }

    [Fact]
    public void DamagedTagsNeitherFailNorSwallowTheText()
    {
        Assert.Equal("a4936b", m_tags.ExpandTags("a" + Tag(1, 0, 7) + "b\0never"));
        Assert.Equal("ab", m_tags.ExpandTags("a" + Tag(1, 0, 99) + Tag(190, 3) + Tag(1, 0) + "b"));
        // The count 5 announces four parameters, but the text ends before them. In C#, \x0100 is
        // one character.
        Assert.Equal("a", m_tags.ExpandTags("a\x10\x05\x0100"));
    }

    /// <summary>
    /// A number that does not fit starts with a question mark and keeps its last digits, as in
    /// "?3456". The minus sign takes no digit's room.
    /// </summary>
    [Theory]
    [InlineData(0, 5, NumberDispType.NUM_DISP_LEFT, "0")]
    [InlineData(0, 5, NumberDispType.NUM_DISP_ZERO, "00000")]
    [InlineData(-42, 3, NumberDispType.NUM_DISP_LEFT, "-42")]
    [InlineData(12, 1, NumberDispType.NUM_DISP_LEFT, "?")]
    [InlineData(123456, 5, NumberDispType.NUM_DISP_LEFT, "?3456")]
    [InlineData(int.MinValue, 10, NumberDispType.NUM_DISP_LEFT, "-2147483648")]
    public void NumbersKeepToTheirRoom(int number, uint digits, NumberDispType type, string expected) =>
        Assert.Equal(expected, MessageUtil.NumberToString(number, digits, type, NumberCodeType.NUM_CODE_HANKAKU));
}
