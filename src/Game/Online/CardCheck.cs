namespace Kelvo.Network;

using System.Net.Http;
using System.Net.Security;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Server;

/// <summary>The way to the server of a card. It notices when another one answers there, since then only a new card helps.</summary>
internal sealed class CardCheck : DelegatingHandler
{
    private readonly ServerCard m_card;

    public CardCheck(ServerCard card)
    {
        m_card = card;
        InnerHandler = new SocketsHttpHandler { UseCookies = false, AllowAutoRedirect = false, SslOptions = { RemoteCertificateValidationCallback = (_, certificate, _, errors) => MayConnect(certificate, errors) } };
    }

    public bool isRightServer { get; private set; } = true;

    /// <summary>A server that has made its certificate itself is known by exactly that one. What is wrong with an ordinary one is not the card.</summary>
    private bool MayConnect(X509Certificate? certificate, SslPolicyErrors errors) => m_card.certificate == ""
        ? errors == SslPolicyErrors.None
        : isRightServer = m_card.certificate.Equals(certificate?.GetCertHashString(HashAlgorithmName.SHA256), StringComparison.OrdinalIgnoreCase);

    /// <summary>A proxy shows the same certificate whoever stands behind it, so each reply names the server's keys.</summary>
    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
    {
        isRightServer = true; // whoever can't be reached is no other one
        var reply = await base.SendAsync(request, cancellationToken);
        if (reply.Headers.TryGetValues(ServerCard.KEY_HEADER, out var names))
            isRightServer = names.Contains(m_card.keyName);
        return reply;
    }
}
