namespace Kelvo.Save;

using System.Security.Cryptography;
using System.Text;

/// <summary>The keys of saves and of messages to the game server, and what is done with them.</summary>
public static class EncryptionUtil
{
    private const string BUNDLE = "bytes_sp_addition";
    private const string SAVE_KEY = StoneLimits.StonePrefix + "ve"; // its name in the key store
    private const byte HASH_KEY_ADDEND = 0x5D; // the game server uses the same one

    private sealed class State
    {
        public byte[]? AccessKey;
        public byte[]? EncryptKey;
        public byte[] InitialiVector = [];
        public byte[] PublicKeyModulus = [];
        public byte[] PublicKeyExponent = [];
        public byte[] HashKey = [];
        public Background.Job<string>? keyRequest;
        public string integrityKey = "";
    }

    private static State state => Session.Get<State>();

    /// <summary>
    /// The text that signs saves and backups. It guards against damage, not against people: it is the same for all players.
    /// </summary>
    internal static string integrityKey { get => state.integrityKey; private set => state.integrityKey = value; }

    /// <summary>Reads the parameters. To be called before any save is read.</summary>
    public static void Initialize() => Initialize(resources.LoadAssetBundle<TextAsset>(BUNDLE, "parameters")?.bytes
        ?? throw new InvalidDataException($"The bundle {BUNDLE} lacks the asset 'parameters'. Build the content again."));

    internal static void Initialize(byte[] parameters)
    {
        integrityKey = Encoding.ASCII.GetString(parameters, 32, 14);
        state.PublicKeyModulus = parameters[256..513];
        state.PublicKeyExponent = parameters[641..644];
        state.HashKey = parameters[1284..1316];
        state.InitialiVector = parameters[2148..2164];
    }

    /// <summary>For a game server that runs on this machine: it makes its keys itself, so no file that is given away holds them.</summary>
    internal static void SetServerKeys(byte[] publicKeyModulus, byte[] publicKeyExponent, byte[] hashKey) =>
        (state.PublicKeyModulus, state.PublicKeyExponent, state.HashKey) = (publicKeyModulus, publicKeyExponent, hashKey);

    /// <summary>Each part becomes a message of its own; null stays null.</summary>
    public static byte[]?[] Encrypt(byte[]?[] parts, byte[]? key, byte[] iv) => Transform(parts, key, aes => part => aes.EncryptCbc(part, iv));

    public static byte[]?[] Decrypt(byte[]?[] parts, byte[]? key, byte[] iv) => Transform(parts, key, aes => part => aes.DecryptCbc(part, iv));

    public static byte[]?[] Encrypt(byte[]?[] parts) => Encrypt(parts, state.EncryptKey, state.InitialiVector);
    public static byte[]?[] Decrypt(byte[]?[] parts) => Decrypt(parts, state.EncryptKey, state.InitialiVector);

    // There is one key for all saves, so nobody looks at the identifier.

    /// <summary>The key of the saves, at once.</summary>
    public static string VerifyKey(string identifier) => Device.keys.GetKey(SAVE_KEY);

    /// <summary>Fetches the key of the saves beside the game.</summary>
    public static void RequestVerifyKey(string identifier) => state.keyRequest = Background.Run(() => Device.keys.GetKey(SAVE_KEY));

    internal static bool isKeyAwaited => state.keyRequest is { isDone: false };

    /// <summary>The requested key; empty while it is not there.</summary>
    public static string GetVerifiedKey(string identifier) => state.keyRequest is { isDone: true } request ? request.result ?? "" : "";

    /// <summary>For a key of the saves that opens none of them: if a copy of it does, that takes its place.</summary>
    internal static void MendKey(Func<string, bool> opens) => Device.keys.MendKey(SAVE_KEY, opens);

    /// <summary>For a key that has opened a save: a copy of it that differs is put right.</summary>
    internal static void ConfirmKey(string key) => Device.keys.ConfirmKey(SAVE_KEY, key);

    /// <summary>The next save gets a new key; those of the old one can only be read with what the key store keeps of it.</summary>
    public static void RemoveVerifiedKey() => Device.keys.RemoveKey(SAVE_KEY);

    public static void SetupAsFirstRequest(byte[] responseEncryptKey) => (state.AccessKey, state.EncryptKey) = (responseEncryptKey, responseEncryptKey);
    public static void SetupAsTempKeyRequest(byte[] tempAccessKey, byte[] tempEncryptKey) => (state.AccessKey, state.EncryptKey) = (tempAccessKey, tempEncryptKey);
    public static void SetupAsApiKeyRequest(byte[] apiAccessKey, byte[] encryptKey) => (state.AccessKey, state.EncryptKey) = (apiAccessKey, encryptKey);

    public static byte[]? GetAccessKey() => state.AccessKey;
    public static byte[]? GetEncryptKey() => state.EncryptKey;
    public static byte[] GetInitialVector() => state.InitialiVector;

    public static byte[] EncryptWithRSA(byte[] raw)
    {
        using var rsa = CreateServerKey();
        return rsa.Encrypt(raw, RSAEncryptionPadding.Pkcs1);
    }

    /// <summary>Whether the server has signed the data. A part of a reply that is absent together with its signature passes.</summary>
    public static bool VerifyWithRSASignature(byte[]? data, string? signature)
    {
        if (data == null || string.IsNullOrEmpty(signature))
            return data == null && string.IsNullOrEmpty(signature);
        using var rsa = CreateServerKey();
        return TryDecode(signature, out var bytes) && rsa.VerifyData(data, bytes, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
    }

    /// <summary>As <see cref="VerifyWithRSASignature"/>, with the hash that only the server and the game can make.</summary>
    public static bool VerifyWithHashSHA256(byte[]? data, string? hash)
    {
        if (data == null || string.IsNullOrEmpty(hash))
            return data == null && string.IsNullOrEmpty(hash);
        return TryDecode(hash, out var bytes) && CryptographicOperations.FixedTimeEquals(HashReply(data, state.HashKey), bytes);
    }

    internal static byte[] HashReply(byte[] data, byte[] hashKey)
    {
        var key = (byte[])hashKey.Clone();
        key[0] += HASH_KEY_ADDEND;
        return HMACSHA256.HashData(key, data);
    }

    private static byte[]?[] Transform(byte[]?[] parts, byte[]? key, Func<Aes, Func<byte[], byte[]>> choose)
    {
        using var aes = Aes.Create();
        aes.Key = key ?? throw new CryptographicException("No key has been set for this message.");
        var transform = choose(aes);
        return [.. parts.Select(part => part == null ? null : transform(part))];
    }

    private static RSA CreateServerKey() => RSA.Create(new RSAParameters
    {
        // A number this large begins with a zero so that it is not taken for a negative one.
        Modulus = state.PublicKeyModulus.AsSpan().TrimStart((byte)0).ToArray(),
        Exponent = state.PublicKeyExponent,
    });

    private static bool TryDecode(string text, out byte[] bytes)
    {
        bytes = new byte[text.Length];
        var isValid = Convert.TryFromBase64String(text, bytes, out var length);
        Array.Resize(ref bytes, length);
        return isValid;
    }
}
