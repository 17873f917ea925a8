namespace ServerProgram;

using System.Net;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Server.Records;

/// <summary>The certificate that a server makes itself. Games know it by the card, so it has to stay the same.</summary>
internal static class OwnCertificate
{
    public static X509Certificate2 Load(string path)
    {
        if (Find(path) is { } known)
            return known;
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest($"CN={Dns.GetHostName()}", key, HashAlgorithmName.SHA256);
        var now = TimeProvider.System.GetUtcNow();
        using var made = request.CreateSelfSigned(now.AddDays(-1), now.AddYears(50));
        WholeFile.Write(path, made.Export(X509ContentType.Pkcs12));
        return Find(path) ?? throw new InvalidDataException($"{path} has been written, but cannot be read again.");
    }

    private static X509Certificate2? Find(string path)
    {
        try
        {
            return File.Exists(path) ? X509CertificateLoader.LoadPkcs12FromFile(path, null) : null;
        }
        catch (CryptographicException)
        {
            return null;
        }
    }
}
