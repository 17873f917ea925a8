/*
 * Checks that the fonts loaded for a language can draw what the game will show in it: its own
 * messages, and player names in foreign scripts. Both tests get their MessageManager from Open,
 * which builds the managers by hand and drives the loading of the language to its end.
 */
namespace Kelvo.Tests.Ui;

using Xunit;

public sealed class TextTests
{
    /// <summary>
    /// Taken from the enum, so a newly added language is tested without a change here.
    /// </summary>
    public static TheoryData<Language> languages => [.. Enum.GetValues<Language>().Where(language => language != Language.Null)];

    [Theory] // The fonts are cut to size, so a new word can bring a letter that they lack: it would show as a box.
    [MemberData(nameof(languages))]
    public void EveryLetterCanBeDrawn(Language language)
    {
        var messages = Open(language);
        var faces = messages.GetFontFormCache(language)!.faces;

        // One face that has the letter is enough. Control characters, the soft hyphen and the
        // zero-width space draw nothing and are left out.
        var missing =
            from file in Enum.GetValues<DataPath>()
            where file != DataPath.LANGUAGE_SELECT // each language's own name, in its own font
            from label in Enumerable.Range(0, messages.LoadData(file)!.numStrings)
            from letter in messages.GetMessage(file, (Label)label)
            where !char.IsControl(letter) && letter is not ('\u00AD' or '\u200B') && !faces.Any(face => face.Has(letter))
            select $"{letter} in {file} #{label}";
        Assert.Empty(missing);
    }

    [Theory]
    [InlineData(Language.English)]
    [InlineData(Language.Korea)]
    public void NamesOfAllLanguagesCanBeDrawn(Language language)
    {
        var messages = Open(language);
        foreach (var name in (string[])["Łukasz", "Gül", "Zoë", "Nguyễn", "Иван", "민수", "ゆき", "小龙", "小龍"])
            Assert.True(messages.CanShow(name), name);
    }

    private static MessageManager Open(Language language)
    {
        Session.Begin();
        new SceneObject("ResourceManager").Add<ResourceManager>();
        var messages = new SceneObject("MessageManager").Add<MessageManager>();
        messages.Initialize();
        var steps = StepRunner.Start(messages.SetLanguageCoroutine(language));
        // The coroutine moves on only with the loop, so each turn lets background work finish and
        // then steps one frame.
        while (!steps.isDone)
        {
            Background.WaitForAll();
            GameLoop.Step(1 / 60f);
        }
        return messages;
    }
}
