namespace Server;

using System.Security.Cryptography;
using Server.Keys;
using Server.Records;

/// <summary>
/// Keeps copies of games, carries them to other machines and hands out gifts and news: a function from request to reply.
/// Everything it remembers lies in one folder.
/// </summary>
public sealed class GameServer
{
    /// <summary>The address of a server inside the game. It exists nowhere else.</summary>
    public const string EMBEDDED_ADDRESS = "https://game.invalid";

    private readonly RSA m_rsa;

    public GameServer(string folder, ServerSettings settings, TimeProvider clock)
    {
        var files = new RecordFolder(folder);
        var keys = ServerKeys.Load(files);
        m_rsa = keys.CreateRSA();
        var publicKey = m_rsa.ExportParameters(includePrivateParameters: false);
        card = new(EMBEDDED_ADDRESS, publicKey.Modulus!, publicKey.Exponent!, keys.hashKey, "");
    }

    public ServerCard card { get; }

    /// <summary>Can be called on any thread; requests are answered one at a time.</summary>
    /// <param name="path">All behind the address.</param>
    /// <param name="caller">The address of the sender; "" for the game itself, which has no limits.</param>
    public ServerReply Answer(string path, byte[] body, string caller) => new(404, []);
}
