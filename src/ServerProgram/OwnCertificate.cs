namespace ServerProgram;

using System.Net;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Engine.Platform;

/// <summary>The certificate that a server makes itself. Games know it by the card, so it has to stay the same.</summary>
internal static class OwnCertificate
{
    /// <exception cref="InvalidDataException">It is there, but can't be used. To make a new one is for the operator to decide.</exception>
    public static X509Certificate2 Load(string path)
    {
        if (!File.Exists(path))
            WholeFile.Write(path, Create());
        try
        {
            var certificate = X509CertificateLoader.LoadPkcs12FromFile(path, null);
            return certificate.HasPrivateKey ? certificate : throw new InvalidDataException($"{path} holds a certificate without its private key. Export both into that file, without a password.");
        }
        catch (CryptographicException error)
        {
            throw new InvalidDataException($"{path} cannot be read, and games know this server by it: {error.Message}\nIf it is lost, delete it. A new one is made then, and players need the new server-card.json.", error);
        }
    }

    private static byte[] Create()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest($"CN={Dns.GetHostName()}", key, HashAlgorithmName.SHA256);
        var now = TimeProvider.System.GetUtcNow();
        using var certificate = request.CreateSelfSigned(now.AddDays(-1), now.AddYears(50));
        return certificate.Export(X509ContentType.Pkcs12);
    }
}
