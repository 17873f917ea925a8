namespace Kelvo.Save;

using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;

/// <summary>
/// The content of a save file: an encrypted length, the encrypted save of that length, zeros. Every file has the same size,
/// so a save never grows beyond the room that the first one took.
/// </summary>
internal static class SaveImage
{
    private const int HEAD = 16;

    /// <summary>Fills all of the file and tells how much of it the save takes up. What does not fit is an error.</summary>
    public static int Encrypt(ReadOnlySpan<byte> plain, string key, ReadOnlySpan<byte> iv, Span<byte> file)
    {
        using var aes = CreateCipher(key);
        var length = aes.GetCiphertextLengthCbc(plain.Length);
        if (length > file.Length - HEAD)
            throw new InvalidOperationException($"The save takes up {length} bytes, a file has room for {file.Length - HEAD}.");

        Span<byte> head = stackalloc byte[4];
        BinaryPrimitives.WriteInt32LittleEndian(head, length);
        aes.EncryptCbc(head, iv, file[..HEAD]);
        aes.EncryptCbc(plain, iv, file.Slice(HEAD, length));
        file[(HEAD + length)..].Clear();
        return length;
    }

    public static byte[] Decrypt(ReadOnlySpan<byte> file, string key, ReadOnlySpan<byte> iv)
    {
        using var aes = CreateCipher(key);
        var length = BinaryPrimitives.ReadInt32LittleEndian(aes.DecryptCbc(file[..HEAD], iv));
        if (length < 0 || length > file.Length - HEAD)
            throw new InvalidDataException($"The save is said to take up {length} bytes, the file holds {file.Length - HEAD}.");
        return aes.DecryptCbc(file.Slice(HEAD, length), iv);
    }

    private static Aes CreateCipher(string key)
    {
        if (key == "")
            throw new CryptographicException("The key store has given no key.");
        var aes = Aes.Create();
        aes.Key = Encoding.UTF8.GetBytes(key);
        return aes;
    }
}
