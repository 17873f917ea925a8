namespace Server.Keys;

using System.Security.Cryptography;
using Server.Records;

/// <summary>What makes a server this server. Made at its first start.</summary>
/// <param name="privateKey">An RSA key of 2048 bits.</param>
/// <param name="hashKey">Known to all games of this server.</param>
/// <param name="secret">Known to nobody else.</param>
internal sealed record ServerKeys(byte[] privateKey, byte[] hashKey, byte[] secret) : IRecord
{
    private const string FILE = "server.json";

    /// <summary>Where nothing can be read or written, they last for this run.</summary>
    public static ServerKeys Load(RecordFolder files)
    {
        try
        {
            if (files.Find<ServerKeys>(FILE) is { } stored)
                return stored;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or TimeoutException)
        {
            return Create();
        }
        var keys = Create();
        files.TryWrite(FILE, keys);
        return keys;
    }

    private static ServerKeys Create()
    {
        using var rsa = RSA.Create(2048);
        return new(rsa.ExportRSAPrivateKey(), RandomNumberGenerator.GetBytes(32), RandomNumberGenerator.GetBytes(32));
    }

    public ServerCard CreateCard(string address)
    {
        using var rsa = CreateRSA();
        var open = rsa.ExportParameters(includePrivateParameters: false);
        return new(address, open.Modulus!, open.Exponent!, hashKey, "");
    }

    public RSA CreateRSA()
    {
        var rsa = RSA.Create();
        rsa.ImportRSAPrivateKey(privateKey, out _);
        return rsa;
    }

    public bool IsSound()
    {
        if (hashKey.Length != 32 || secret.Length != 32)
            return false;
        try
        {
            using var rsa = CreateRSA();
            return rsa.KeySize == 2048;
        }
        catch (CryptographicException)
        {
            return false;
        }
    }
}
