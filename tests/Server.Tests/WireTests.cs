/*
 * Pins the format of messages by comparing them with fixed texts, so that server and game cannot
 * drift apart unnoticed. Request.Read and Open take a request apart, and ReplyWriter builds a
 * reply and a refusal. Key, hash key and mask are fixed, since the texts could not be compared
 * otherwise.
 */
namespace Server.Tests;

using System.Security.Cryptography;
using System.Text;
using Server.Calls;
using Server.Wire;
using Xunit;

/// <summary>Messages as they were agreed on with the game, letter for letter.</summary>
public sealed class WireTests
{
    private const string REQUEST = """{"a":"1.0.0","b":"YWNjZXNz","c":"LusgvC9fv+3MnYi3n/WIpg==","d":"i8+kynsc7plRjq6c6rSq2Q==","e":"","f":6002}""";
    private const string REPLY = """{"a":"0","b":"TRXd5xMyOx8GhXfr/G0cbQ==","c":"fRdX7QwArOOxtxcC3F7TK773Yx6jltz5MkwEWv83UCY=","e":"haCawuzrmIsWW4N+2pdbfMRDg2B8eT7w6KiK700Xhfg=","f":""}""";
    private const string REFUSAL = """{"a":"5","b":"AwIDBAECAwQBAgME","c":"e30=","e":"Wh+eJ/anllqhaCBBnO/kJGxpFE6xGCMFoO+Z9zUOLvk=","f":""}""";
    /// <summary>
    /// Hides the lengths in a reply's header by XOR: a length of 2 becomes 0x04030203.
    /// </summary>
    private const uint MASK = 0x04030201;

    private static readonly byte[] s_key = [.. Enumerable.Range(0x40, 16).Select(static i => (byte)i)];

    [Fact]
    public void RequestIsReadAsAgreed()
    {
        var request = Request.Read(Encoding.UTF8.GetBytes(REQUEST));
        var (json, binary) = request.Open(s_key);
        Assert.Equal(("1.0.0", "access", "{}", null, 6002), (request.a, Encoding.ASCII.GetString(request.accessKey), Encoding.UTF8.GetString(json), binary, request.f));
    }

    [Fact]
    public void RepliesAreWrittenAsAgreed()
    {
        // A new RSA key each time does no harm here, because isSigned is false and the proofs come
        // from the hash key.
        using var rsa = RSA.Create(2048);
        var writer = new ReplyWriter(rsa, [.. Enumerable.Range(0, 32).Select(static i => (byte)i)]);
        Assert.Equal(REPLY, Encoding.UTF8.GetString(writer.Write(Result.Done(new NewsCalls.Now(1)), s_key, isSigned: false, MASK)));
        Assert.Equal(REFUSAL, Encoding.UTF8.GetString(writer.Write(Code.GameTooOld, s_key, isSigned: false, MASK)));
    }
}
