/*
 * Checks how operators' settings are read: faulty ones are refused with a message that names the
 * faults, and sparse or oddly stored ones are accepted. Most of it calls ServerSettings.Read on
 * JSON bytes; a ServerFixture is needed just for a real card.
 */
namespace Server.Tests;

using System.Text;
using Xunit;

public sealed class SettingsTests
{
    /// <summary>
    /// Where two faults are listed, a single exception has to name both. In the last case the
    /// spaced, lower-case id is fine, and the one with 15 digits is named.
    /// </summary>
    [Theory]
    [InlineData("""{ "gift": [] }""", "gift")]
    [InlineData("""{ "terms": { "version": 1, "url": "terms.html" } }""", "terms")]
    [InlineData("""{ "minimumGameVersion": "new" }""", "'new'")]
    [InlineData("""{ "announcements": [{ "id": 1, "url": "http://a", "languages": ["english"] }, { "id": 1, "url": "http://b" }] }""", "'english'", "2 have this id")]
    [InlineData("""{ "gifts": [{ "id": 1, "item": { "category": 9 } }], "country": "France" }""", "gift 1", "'France'")]
    [InlineData("""{ "gifts": [{ "id": 1, "item": { "category": 1 }, "supportIds": ["0123 4567 89ab cdef", "0123456789ABCDE"] }] }""", "gift 1: '0123456789ABCDE'")]
    public void FaultsAreNamedTogether(string json, params string[] faults)
    {
        var error = Assert.Throws<InvalidDataException>(() => ServerSettings.Read(Encoding.UTF8.GetBytes(json)));
        Assert.All(faults, fault => Assert.Contains(fault, error.Message));
    }

    [Fact]
    public void WhatIsLeftOutStaysEmpty()
    {
        var settings = ServerSettings.Read("""{ "gifts": [{ "id": 1, "item": { "category": 1, "count": 3 } }], "announcements": [{ "id": 1, "url": "https://a", "createdAt": "2027-01-31T12:00:00Z" }], /* none */ }"""u8);
        // The comma at the end and the comment must not disturb reading. Writing, reading and
        // writing again has to give the same text, so nothing is lost on the way.
        Assert.Equal(settings.Write(), ServerSettings.Read(settings.Write()).Write());
        Assert.Equal((3, null), (settings.gifts[0].item.count, settings.hoursBetweenTransfers));
    }

    [Fact] // Some editors put a mark before the text.
    public void WhatAnEditorHasStoredCanBeRead()
    {
        // The three bytes are the UTF-8 byte order mark, which settings and cards both have to
        // tolerate.
        using var at = new ServerFixture();
        Assert.Equal("FR", ServerSettings.Read([0xEF, 0xBB, 0xBF, .. """{ "country": "FR" }"""u8]).country);
        Assert.Equal(at.server.card.keyName, ServerCard.Read([0xEF, 0xBB, 0xBF, .. at.server.card.Write()]).keyName);
    }

    [Fact]
    public void TheExampleForOperatorsCanBeRead() => Assert.Equal(5, ServerSettings.Read(Encoding.UTF8.GetBytes(ServerProgram.Options.EXAMPLE)).gifts[0].item.count);
}
