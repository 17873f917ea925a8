/*
 * Pins down the form of the messages exchanged with the server, by comparing them with fixed
 * texts. The constructor sets the version, the parameters and the keys to fixed values before any
 * message is built or read, because the expected letters depend on them. The session begun for
 * each test is ended in Dispose.
 */
namespace Kelvo.Tests.Online;

using System.Text;
using Xunit;
using static Kelvo.Network.API.ApiBase;

/// <summary>Messages as they were agreed on with the server, letter for letter.</summary>
public sealed class EnvelopeTests : IDisposable
{
    private const string REPLY = """{"a":"0","b":"TRXd5xMyOx8GhXfr/G0cbQ==","c":"fRdX7QwArOOxtxcC3F7TK773Yx6jltz5MkwEWv83UCY=","e":"haCawuzrmIsWW4N+2pdbfMRDg2B8eT7w6KiK700Xhfg=","f":""}""";
    private const string REFUSAL = """{"a":"5","b":"AwIDBAECAwQBAgME","c":"e30=","e":"Wh+eJ/anllqhaCBBnO/kJGxpFE6xGCMFoO+Z9zUOLvk=","f":""}""";

    private readonly Session m_session = Session.Begin();

    public EnvelopeTests()
    {
        Device.info = Device.info with { version = "1.0.0" };
        var parameters = new byte[4096];
        Convert.FromHexString("2f73e1f1f696a667af5364324be5ed1d").CopyTo(parameters, 2148);
        EncryptionUtil.Initialize(parameters);
        // Simple counted bytes serve as keys: what matters is that they are the same in each run.
        EncryptionUtil.SetServerKeys([], [], [.. Enumerable.Range(0, 32).Select(static i => (byte)i)]);
        EncryptionUtil.SetupAsApiKeyRequest(Encoding.ASCII.GetBytes("access"), [.. Enumerable.Range(0x40, 16).Select(static i => (byte)i)]);
    }

    public void Dispose() => m_session.Dispose();

    [Fact]
    public void RequestIsWrittenAsAgreed() => Assert.Equal(
        """{"a":"1.0.0","b":"YWNjZXNz","c":"LusgvC9fv+3MnYi3n/WIpg==","d":"i8+kynsc7plRjq6c6rSq2Q==","e":"","f":6002}""",
        PlainJson.Write(new RequestBuilder<GetCurrentServerTimeApi.Request>(new())));

    /// <summary>
    /// Each row may exchange one piece of a good message before it is read. The first two rows
    /// leave the messages alone and show that both are accepted as they stand, so the errors below
    /// come from the exchange.
    /// </summary>
    [Theory]
    [InlineData(REPLY, "", "", ResponseCode.SUCCESS)]
    [InlineData(REFUSAL, "", "", ResponseCode.VERSION_ERROR)]
    [InlineData(REPLY, "haCawu", "haCawv", ResponseCode.VERIFY_ERROR)] // another proof
    [InlineData(REFUSAL, "AwIDBA", "BAIDBA", ResponseCode.VERIFY_ERROR)] // another length
    [InlineData(REFUSAL, "\"f\"", "\"d\":\"e30=\",\"f\"", ResponseCode.VERIFY_ERROR)] // a part that nothing proves
    public void OnlyWhatIsProvenIsBelieved(string reply, string from, string to, ResponseCode expected)
    {
        var read = PlainJson.Read<ResponseBuilder<GetCurrentServerTimeApi.Response>>(from == "" ? reply : reply.Replace(from, to)).GetParsedParam(true, false);
        // The server's time may be filled in after a success and has to stay 0 otherwise, so
        // nothing from a rejected message reaches the caller.
        Assert.Equal((expected, expected == ResponseCode.SUCCESS), (read.GetResponseCode(), read.m_ServerTime != 0));
    }

    [Fact]
    public void RecordsAreWrittenWithoutGaps()
    {
        // Missing values are written as empty ones, not as null.
        Assert.Equal("""{"m_BirthYYYYMM":0,"m_ClientYYYYMM":0,"m_RegisterLocation":"","m_RegisterLocationCoppa":false}""", new RegisterCoppaSettingApi.Request(null).GetJson());
        Assert.Equal("""{"m_CheckedIds":[]}""", new PostCheckedAnnouncementsApi.Request(null!).GetJson());

        var withImage = new PostBackupDataApi.Request([1, 2, 3]);
        // Two lengths of four bytes, lowest byte first: the JSON's, then the image's, here 3. The
        // cast holds as long as the JSON is shorter than 256 bytes.
        Assert.Equal([(byte)withImage.GetJson().Length, 0, 0, 0, 3, 0, 0, 0], withImage.GetHeader());
    }
}
