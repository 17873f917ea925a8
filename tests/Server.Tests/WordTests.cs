/*
 * Checks the two web services for names and country that the server answers beside the game's own
 * calls. Forms go in through an HttpClient over ServerConnection or straight into Answer, and JSON
 * comes back.
 */
namespace Server.Tests;

using System.Text;
using System.Text.Json.Nodes;
using Xunit;

public sealed class WordTests
{
    /// <summary>
    /// A plain word has to match the whole text, and stars let it stand inside a longer one. A lone
    /// star means the character itself, or Nitty would be rejected by c1.
    /// </summary>
    private static readonly ServerSettings s_settings = new() { country = "FR", wordLists = new Dictionary<string, IReadOnlyList<string>> { ["g1"] = ["nit", "*grümpf*"], ["c1"] = ["*"] } };

    [Theory]
    [InlineData("Nit", "g1")]
    [InlineData("Nitty", "")]
    [InlineData("Mr GRÜMPFEL", "g1")]
    [InlineData("*", "c1")]
    [InlineData("a&b=c +\"é\\", "")]
    public async Task NamesAreCheckedAndComeBackAsTheyWere(string text, string expected)
    {
        using var at = new ServerFixture(s_settings);
        using var http = new HttpClient(new ServerConnection(() => at.server));
        using var form = new FormUrlEncodedContent([new("text", "fine"), new("text", text), new("wordlist", "g1,c1"), new("key", "")]);
        var reply = await http.PostAsync(GameServer.EMBEDDED_ADDRESS + "/api/badword/v1/check_word", form);
        // The answers keep the order of the texts, so index 1 belongs to the one under test.
        var result = JsonNode.Parse(await reply.Content.ReadAsStringAsync())!["results"]![1]!;
        Assert.Equal((text, expected), ((string)result["text"]!, (string)result["rejectedBy"]!));
    }

    /// <summary>
    /// In the second row a broken escape stays as it is, a name without a value counts as an empty
    /// text, and the unknown list g7 rejects nothing.
    /// </summary>
    [Theory]
    [InlineData("/api/location/v1/estimate_country", "key=", 200, """{"country":"FR"}""")]
    [InlineData("/api/badword/v1/check_word", "text=%&&=&text&wordlist=g7", 200, """{"results":[{"rejectedBy":"","text":"%"},{"rejectedBy":"","text":""}]}""")]
    [InlineData("/api/badword/v1/check_word", "text=&text=&text=&text=&text=&text=&text=&text=&text=&text=&text=&text=&text=&text=&text=&text=&text=&text=&text=&text=&text=", 400, "")]
    public void FormsAreAnswered(string path, string form, int status, string expected)
    {
        using var at = new ServerFixture(s_settings);
        var reply = at.server.Answer(path, Encoding.UTF8.GetBytes(form), "");
        Assert.Equal((status, expected), (reply.status, Encoding.UTF8.GetString(reply.body)));
    }
}
