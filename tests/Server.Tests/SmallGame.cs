/*
 * Plays the game's side of the protocol, with nothing but the server card and a function that
 * delivers bytes. Register fetches temporary keys, creates a player with them and calls Join,
 * which gets the keys that Ask uses from then on. Each call runs through Pack, which encrypts the
 * request, and Send, which decrypts the reply and checks its lengths and proofs by assertion. So a
 * test that reads a Reply can rely on its form and look at the content.
 */
namespace Server.Tests;

using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Xunit;

/// <summary>Speaks with a server as the game does, over any way there is, and believes nothing that is not proven.</summary>
internal sealed class SmallGame(ServerCard card, Func<string, byte[], ServerReply> post)
{
    /// <summary>
    /// The start vector of AES-CBC, the same for each part in both directions; server and game must
    /// agree on it.
    /// </summary>
    private static readonly byte[] s_start = Convert.FromHexString("2f73e1f1f696a667af5364324be5ed1d");

    /// <summary>
    /// The card holds the first byte lowered by 0x5D. The cast keeps the low eight bits: 0xB0 gives
    /// 0x10D and so 0x0D.
    /// </summary>
    private readonly byte[] m_hashKey = [(byte)(card.hashKey[0] + 0x5D), .. card.hashKey[1..]];
    /// <summary>
    /// The temporary pair serves the calls before a game is known, the own pair those after Join.
    /// </summary>
    private (byte[] access, byte[] encrypt) m_temporary, m_own;

    /// <summary>A game inside which the server runs.</summary>
    public SmallGame(GameServer server) : this(server.card, (path, body) => server.Answer(path, body, "")) { }

    public string version { get; init; } = "1.0.0";
    public string device { get; set; } = Guid.NewGuid().ToString("N");
    public string playerKey { get; set; } = "";
    public string supportId { get; private set; } = "";

    public sealed record Reply(int code, JsonNode fields, byte[]? binary)
    {
        /// <summary>
        /// A missing field gives null here, whereas Flag, Number and Numbers throw.
        /// </summary>
        public string Text(string field) => (string)fields["m_" + field]!;
        public bool Flag(string field) => (bool)fields["m_" + field]!;
        public long Number(string field) => (long)fields["m_" + field]!;
        public long[] Numbers(string field) => [.. fields["m_" + field]!.AsArray().Select(static one => (long)one!)];
    }

    /// <summary>First start: keys, then a player.</summary>
    public SmallGame Register(int terms = 0)
    {
        FetchTemporaryKey();
        var reply = AskEarly(1003, "/register-player", new { m_DeviceUUID = device, m_DeviceType = 2, m_DeviceModel = "desktop", m_AgreedTermsVersion = terms });
        (playerKey, supportId) = (reply.Text("PlayerKey"), reply.Text("SupportId"));
        return Join();
    }

    /// <summary>Later starts.</summary>
    public SmallGame Join()
    {
        // A later Join keeps the temporary keys, so a test can change playerKey and join again as
        // that player.
        if (m_temporary.access == null)
            FetchTemporaryKey();
        var reply = AskEarly(2, "/request-api-key", new { m_PlayerKey = playerKey, m_DeviceUUID = device });
        // After a refusal there are no keys, and a following Ask would throw in Pack, where access
        // is null.
        m_own = reply.code == 0 ? (Convert.FromBase64String(reply.Text("ApiAccessKeyStr")), Convert.FromBase64String(reply.Text("ApiEncryptKeyStr"))) : default;
        return this;
    }

    public void FetchTemporaryKey()
    {
        using var rsa = CreateRSA();
        var first = RandomNumberGenerator.GetBytes(16);
        // No key is shared yet, so this request travels without AES. In the place of the access
        // key goes a fresh AES key that the holder of the private RSA key can open, and the reply
        // is decrypted with it.
        var reply = Send(1, "/request-temp-key", Pack(1, rsa.Encrypt(first, RSAEncryptionPadding.Pkcs1), null, new { }, null), first);
        m_temporary = (Convert.FromBase64String(reply.Text("TempAccessKeyStr")), Convert.FromBase64String(reply.Text("TempEncryptKeyStr")));
    }

    public Reply AskEarly(int call, string path, object fields) => Send(call, path, Pack(call, m_temporary.access, m_temporary.encrypt, fields, null), m_temporary.encrypt);
    public Reply Ask(int call, string path, object? fields = null, byte[]? binary = null) => Send(call, path, PackOwn(call, fields ?? new { }, binary), m_own.encrypt);
    public byte[] PackOwn(int call, object fields, byte[]? binary = null) => Pack(call, m_own.access, m_own.encrypt, fields, binary);

    public Reply Backup(string id, byte[] image)
    {
        var reply = Ask(2001, "/register-backup", new { m_BackupId = id });
        // The image is sent once the id has been accepted; otherwise the caller gets the first
        // reply, with the reason in its code or flag.
        return reply.code == 0 && reply.Flag("Registered") ? Ask(2003, "/post-backup-data", new { m_BackupAppVer = 2 }, image) : reply;
    }

    /// <summary>
    /// Each reading asks the server anew, so it needs a game that has joined.
    /// </summary>
    public string backupKey => Ask(2002, "/get-backup-summary").Text("BackupKey");

    public Reply StartTransfer(string id, string key, int version = 2) =>
        Ask(3001, "/start-migration", new { m_BackupId = id, m_BackupKey = key, m_BackupAppVer = version, m_DeviceUUID = device });

    public int CompleteTransfer(string id, string key) =>
        Ask(3002, "/post-migration-complete", new { m_BackupId = id, m_BackupKey = key, m_DeviceUUID = device, m_DeviceType = 2, m_DeviceModel = "desktop" }).code;

    public Reply Send(int call, string path, byte[] request, byte[] key)
    {
        var reply = post("/prd/kelvo" + path, request);
        Assert.Equal(200, reply.status);
        var envelope = JsonNode.Parse(reply.body)!;
        var (code, proofs) = (int.Parse((string)envelope["a"]!), new[] { (string)envelope["e"]!, (string)envelope["f"]! });
        var parts = new[] { "b", "c", "d" }.Select(name => (string?)envelope[name] is { } part ? Convert.FromBase64String(part) : null).ToArray();
        // Refusals come unencrypted, so they can be read even without a common key.
        if (code == 0)
        {
            using var aes = CreateAes(key);
            parts = [.. parts.Select(part => part == null ? null : aes.DecryptCbc(part, s_start))];
        }

        // Three little-endian numbers: the length of the JSON and that of the binary part, both
        // XORed with the third. With the mask 7 a JSON of 2 bytes is written as 5, and 5 ^ 7 gives
        // 2 again.
        var words = Enumerable.Range(0, 3).Select(i => BinaryPrimitives.ReadInt32LittleEndian(parts[0].AsSpan(i * 4))).ToArray();
        Assert.Equal([parts[1]!.Length, parts[2]?.Length ?? 0], [words[0] ^ words[2], words[1] ^ words[2]]);
        // The proofs cover the decrypted parts. A successful first call is signed with RSA; the
        // others, and refusals, carry an HMAC.
        for (var i = 0; i < 2; i++)
            Assert.True(IsProven(parts[i + 1], proofs[i], isSigned: call == 1 && code == 0), $"The reply to call {call} is not proven.");
        return new(code, JsonNode.Parse(parts[1])!, parts[2]);
    }

    public byte[] Pack(int call, byte[] access, byte[]? key, object fields, byte[]? binary)
    {
        var json = Encoding.UTF8.GetBytes(JsonSerializer.Serialize(fields));
        // The request's header has plain lengths, and the second one is there just when a binary
        // part follows.
        var header = new byte[binary == null ? 4 : 8];
        BinaryPrimitives.WriteInt32LittleEndian(header, json.Length);
        if (binary != null)
            BinaryPrimitives.WriteInt32LittleEndian(header.AsSpan(4), binary.Length);
        using var aes = key == null ? null : CreateAes(key);
        var envelope = new { a = version, b = Convert.ToBase64String(access), c = Close(header), d = Close(json), e = binary == null ? "" : Close(binary), f = call };
        return JsonSerializer.SerializeToUtf8Bytes(envelope);

        // Padding is added even to short parts, so a header of 4 bytes becomes a block of 16.
        string Close(byte[] part) => Convert.ToBase64String(aes?.EncryptCbc(part, s_start) ?? part);
    }

    private bool IsProven(byte[]? part, string proof, bool isSigned)
    {
        // A part that is absent must not come with a proof either.
        if (part == null)
            return proof == "";
        using var rsa = CreateRSA();
        return isSigned
            ? rsa.VerifyData(part, Convert.FromBase64String(proof), HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1)
            : HMACSHA256.HashData(m_hashKey, part).AsSpan().SequenceEqual(Convert.FromBase64String(proof));
    }

    private RSA CreateRSA() => RSA.Create(new RSAParameters { Modulus = card.modulus, Exponent = card.exponent });

    private static Aes CreateAes(byte[] key)
    {
        var aes = Aes.Create();
        aes.Key = key;
        return aes;
    }
}
