/*
 * Checks how a text element breaks its lines, shrinks to fit and copes with odd characters and
 * damaged font files. The tests share one element, built anew for each case because xUnit makes a
 * new instance of the class every time. Many go through Set, which lays out a text and gives it
 * back as a string with a bar at each line break. Options such as alignment and automatic sizing
 * are put on the element before Set is called.
 */
namespace Engine.Tests.Canvas;

using System.Text;
using Xunit;

public sealed class TextTests : CanvasFixture
{
    private readonly Text m_text;

    public TextTests()
    {
        m_text = new SceneObject("Text", canvas.transform).Add<Text>();
        m_text.fontSize = 20;
        m_text.isWrapping = true;
    }

    /// <summary>
    /// The bundle's name is in lower case while the font inside keeps its own, so "Simp_Chinese"
    /// comes from "fonts_simp_chinese".
    /// </summary>
    private static Font Font(string name) => Bundle.Open("fonts_" + name.ToLowerInvariant())!.Load<Font>(name)!;

    private string Set(string font, float width, float height, string text)
    {
        m_text.font = Font(font);
        m_text.rectTransform.size = new(width, height);
        m_text.text = text;
        var lines = new StringBuilder();
        // Lines count from 0, so no bar stands before the first.
        var line = 0;
        foreach (var letter in m_text.characters)
        {
            if (letter.line != line)
                lines.Append('|');
            line = letter.line;
            // Spaces stay, so one that ends a line stands before the bar. Other unseen characters
            // drop out: the soft hyphen in "Spezialtraining" becomes "-" at width 100, where the
            // line ends with it, and vanishes at width 400.
            if (letter.isVisible || letter.codepoint == ' ')
                lines.Append(letter.codepoint == 0xAD ? new Rune('-') : new Rune(letter.codepoint));
        }
        return lines.ToString();
    }

    [Theory]
    [InlineData("Common", 260, "The meadow is quiet. Shall we rest?", "The meadow is |quiet. Shall we rest?")] // of like length
    [InlineData("Common", 100, "Spezial\u00ADtraining", "Spezial-|training")]
    [InlineData("Common", 400, "Spezial\u00ADtraining", "Spezialtraining")]
    [InlineData("Common", 180, "Voulez-vous vraiment partir ?", "Voulez-vous |vraiment partir ?")] // the sign stays with its word
    [InlineData("Common", 140, "Choisissez « Transfert »", "Choisissez |« Transfert »")] // so do both signs of a quote
    [InlineData("Common", 200, "ブロスができるまであと3分です。", "ブロスができるまで|あと3分です。")] // number and unit stay together, no line begins with a stop
    [InlineData("Common", 170, "「ピプキン島」へようこそ！", "「ピプキン島」へ|ようこそ！")] // behind a particle, not before it
    [InlineData("Common", 240, "みんなで\u200Bそうげんに\u200Bでかけますか？", "みんなでそうげんに|でかけますか？")] // the text shows where its words end
    [InlineData("Korean", 150, "국물이 완성될 때까지 3분 남았습니다.", "국물이 완성될 |때까지 3분 |남았습니다.")] // only between words
    [InlineData("Simp_Chinese", 180, "距离汤做好还有3分钟，好好休息。", "距离汤做好还有|3分钟，好好休息。")]
    [InlineData("Trad_Chinese", 170, "今天的草地（很安靜）。", "今天的草地|（很安靜）。")]
    [InlineData("Common", 90, "Supercalifragi", "Supercali|fragi")] // longer than a line: torn rather than lost
    public void LinesBreakAsTheLanguageDoes(string font, float width, string text, string expected) => Assert.Equal(expected, Set(font, width, 200, text));

    [Fact]
    public void NoWordStandsAloneAtTheEnd()
    {
        m_text.alignment = TextAlignment.TopLeft;
        Assert.Equal("Un ouvre la voie, |deux visent.", Set("Common", 230, 200, "Un ouvre la voie, deux visent."));
    }

    [Theory]
    [InlineData("Team", 300, 30, 20, 1)]
    [InlineData("Freundschaftsband", 180, 60, 19.5f, 1)] // a little smaller before a second line
    [InlineData("Das Freundschaftsband", 180, 60, 19.5f, 2)]
    [InlineData("Das lange Freundschaftsband der Gruppe", 180, 30, 12.5f, 2)]
    public void LongTextShrinksToFit(string text, float width, float height, float size, int lines)
    {
        m_text.isAutoSizing = true;
        Set("Common", width, height, text);
        // The size is compared without tolerance, so it must land on exactly 19.5 or 12.5.
        Assert.Equal((size, lines), (m_text.shownFontSize, m_text.lineCount));
        foreach (var letter in m_text.characters)
            Assert.InRange(letter.right, m_text.rectTransform.rect.x, m_text.rectTransform.rect.xMax + 0.01f);
    }

    [Theory] // no room for a line that it saves by shrinking
    [InlineData("Freundschaftsband", 1)]
    [InlineData("Freunde zum Mitnehmen", 2)]
    public void ElementIsAsHighAsTheLinesOfItsText(string text, int lines)
    {
        m_text.isAutoSizing = true;
        // The width stays at 180 and decides the breaks; the height of 10 is replaced by the
        // fitted one.
        m_text.sceneObject.Add<FitToContent>().fitsWidth = false;
        Set("Common", 180, 10, text);
        // The height counts with the full font size of 20, even where the text is shown smaller.
        Assert.Equal((lines, lines * m_text.lineHeight * 20), (m_text.lineCount, m_text.rectTransform.rect.height));
    }

    [Fact]
    public void TextRatherShrinksALittleThanEndALineInsideAWord()
    {
        (m_text.isAutoSizing, m_text.fontSize) = (true, 21);
        // If each sign is as wide as the font size, the eleven of the first sentence take 231 at
        // size 21, too much for 226, but 225.5 at size 20.5.
        Assert.Equal("要和全队一起去草地吗？|汤还有3分钟就好。", Set("Simp_Chinese", 226, 98, "要和全队一起去草地吗？汤还有3分钟就好。"));
    }

    [Fact] // Numbers look and measure the same in every language.
    public void DigitsComeFromOneFace()
    {
        // The query is lazy: each font is set and measured in turn while Assert.Single draws the
        // widths from it.
        var widths = new[] { "Common", "Korean", "Simp_Chinese", "Trad_Chinese" }.Select(font =>
        {
            m_text.font = Font(font);
            m_text.text = "1,234";
            return m_text.preferredSize.X;
        });
        Assert.Single(widths.Distinct());
    }

    [Fact] // Digits of running numbers are put into equal steps by hand; that holds until the text changes.
    public void AMovedCharacterStaysUntilTheTextChanges()
    {
        Set("Common", 200, 30, "17");
        var (left, width) = (m_text.characters[1].left, m_text.characters[1].right - m_text.characters[1].left);
        m_text.MoveCharacter(1, left + 8);
        // Moving the whole element must not lay the text out again and so undo the moved
        // character.
        m_text.transform.position = new(50, 50, 0);
        Assert.Equal(left + 8, m_text.characters[1].left);
        Assert.Equal(left + 8 + width, m_text.characters[1].right, 0.001f);
        // The detour over "18" makes this a real change, although the text ends as it began.
        m_text.text = "18";
        m_text.text = "17";
        Assert.Equal(left, m_text.characters[1].left);
    }

    [Fact] // A typed name can hold anything.
    public void WhatNoFontHasIsShownAsABox()
    {
        // Five characters go in and four are seen. Rune refuses a lone surrogate, so Set would
        // throw if a visible letter still carried 0xD800.
        Set("Common", 200, 30, "a\U0001F600\uD800\u0007b");
        Assert.Equal(4, m_text.characters.ToArray().Count(letter => letter.isVisible));
        CanvasSystem.Draw(new());
    }

    [Fact]
    public void DamagedFontsAreRefusedByName()
    {
        var file = Font("Common").faces[0].file.ToArray();
        Assert.Contains("'cut'", Assert.Throws<InvalidDataException>(() => new FontFace("cut", file[..(file.Length / 3)])).Message);
        Assert.Throws<InvalidDataException>(() => new FontFace("empty", []));
    }
}
