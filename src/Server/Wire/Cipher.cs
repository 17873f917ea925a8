namespace Server.Wire;

using System.Security.Cryptography;

/// <summary>How requests and replies are encrypted: each part by itself, from the same start.</summary>
internal static class Cipher
{
    public static byte[] start { get; } = Convert.FromHexString("2f73e1f1f696a667af5364324be5ed1d");

    public static Aes? Create(byte[]? key)
    {
        if (key == null)
            return null;
        var aes = Aes.Create();
        aes.Key = key;
        return aes;
    }
}
